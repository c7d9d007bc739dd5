#include "data/tables.h"

#include "engine/log.h"

std::vector<COtherXMLParser::Table> COtherXMLParser::tables() {
    return {
        // Skills and sounds. The first table tells the data version.
        {"xlsdata", "PasSkillData", MemPasSkillData},
        {"xlsdata", "BuffBase", MemBuffBaseData},
        {"xlsdata", "ActSkillData", MemActSkillData},
        {"xlsdata", "AcRank", MemAcRankData},
        {"xlsdata", "globalskilldata", MemGlobalSkillData},
        {"xlsdata", "globalskilltree", MemGlobalSkillTreeData},
        {"xlsdata", "sounddata", MemSoundData},
        {"xlsdata", "hitsounddata", MemHitSoundData},
        {"xlsdata", "MissileHitSound", MemMissileHitSound},
        {"xlsdata", "BossCamera", MemBossCameraData},
        {"xlsdata", "BossRage", MemBossRageData},

        // Soldiers
        {"xlsdata", "FriendBase", MemMerCenaryBaseData, {.then = [this] { FindTownUnits(); }}},
        {"xlsdata", "charrotate", MemCharRotateData},
        {"xlsdata", "friendgraphic", MemFriendGraphicData, {.since = 5}},

        // Soldier growth and formations
        {"xlsdata", "StatusGrow", MemMerCenaryBonusStatusData},
        {"xlsdata", "StatusGrow2", MemMerCenaryBonusStatusData2},
        {"xlsdata", "FriendEnchantCost", MemMerCenaryEnchantCostData},
        {"xlsdata", "FriendPlusStarCost", MemMerCenaryEvolutionCostData},
        {"xlsdata", "FriendLv", MemMerCenaryLvData},
        {"xlsdata", "FriendEXP", MemMerCenaryExpData},
        {"xlsdata", "FormationV", MemMerCenaryFormationVData},
        {"xlsdata", "FormationH", MemFormationHiddenBonusData},
        {"xlsdata", "friendevolvdata", MemFriendEvolvData},
        {"xlsdata", "soldierselldata", MemSoldierSellData},
        {"xlsdata", "soldiertransdata", MemSoldierTransData},
        {"xlsdata", "weapondata", MemWeaponData},

        // Items
        {"xlsdata", "ItemData", MemItemDictionary, {.onTop = true}},
        {"xlsdata", "ItemOpData", MemItemOptionDictionary, {.onTop = true}},
        {"xlsdata", "itemmakedata", MemItemMakeDictionary},
        {"xlsdata", "itemequipundo", MemItemEquipUndoList},

        // Navigation, help and the collection book
        {"xlsdata", "navidata", MemNaviData},
        {"xlsdata", "naviwindata", MemNaviWinData},
        {"xlsdata", "naviindex", MemNaviIndex},
        {"xlsdata", "helptext", MemHelpTextData},
        {"xlsdata", "bannedword", MemBannedWord},
        {"xlsdata", "CollectionSoilderData", MemCollectionSoilderData2},
        {"xlsdata", "collectionitem", MemCollectionItemData},
        {"xlsdata", "CollectionSkillBookData", MemCollectionSkillBookData},
        {"xlsdata", "collectionsoldiertitle", MemCollectionSoldierTitleData, {.since = 5}},
        {"xlsdata", "collectionitemtitle", MemCollectionItemTitleData, {.since = 5}},

        // Dungeons, worlds and stages

        // Guild, town and siege

        // Quests and tutorials

        // Shop, VIP, mail and lobby

        // Battle modes

        // Achievements, attendance and events

        // Windows and errors
        {"xlsui", "UIManager", MemUIXLSList},
        {"xlsui", "UILabelString", MemUIXLSLableStr},
        {"server_err", "server_err", MemServerErrorData},
    };
}

bool COtherXMLParser::load(const Table& table, std::string bytes) {
    if (table.special.since > MemXMLVer) return false;
    for (auto& fault : table.store.load(std::move(bytes), table.special.onTop))
        Log::error("table {}, row {}: {}", table.name, fault.row, fault.what);
    if (table.name == "PasSkillData") MemXMLVer = table.store.version();
    if (table.special.then) table.special.then();
    return true;
}

void COtherXMLParser::AllDataClear() {
    for (Store* store : std::initializer_list<Store*>{
             &MemPasSkillData,
             &MemBuffBaseData,
             &MemActSkillData,
             &MemAcRankData,
             &MemMerCenaryBaseData,
             &MemMerCenaryBonusStatusData,
             &MemMerCenaryEnchantCostData,
             &MemMerCenaryEvolutionCostData,
             &MemSoundData,
             &MemCollectionSoilderData2,
             &MemCollectionSkillBookData,
         })
        store->clear();
}

void COtherXMLParser::DestroyInst() {
    AllDataClear();
    CSingleton::DestroyInst();
}
