#include "data/tables.h"

#include "data/effect_data_manager.h"
#include "engine/log.h"

COtherXMLParser::COtherXMLParser() = default;
COtherXMLParser::~COtherXMLParser() = default;

std::vector<COtherXMLParser::Table> COtherXMLParser::tables() {
    auto& effects = CEffectDataManager::GetInstance();
    return {
        // Skills and sounds. The first table determines the data version.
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
        {"xlsdata", "FriendBase", MemMerCenaryBaseData, {.afterLoad = [this] { FindTownUnits(); }}},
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
        {"xlsdata", "ItemData", MemItemDictionary, {.append = true}},
        {"xlsdata", "ItemOpData", MemItemOptionDictionary, {.append = true}},
        {"xlsdata", "itemmakedata", MemItemMakeDictionary},
        {"xlsdata", "itemequipundo", MemItemEquipUndoList},

        // Navigation, help and collections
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
        {"xlsdata", "DungeonBase", MemDungeonBaseData},
        {"xlsdata", "PartMapData", MemPartMapData},
        {"xlsdata", "hellpartmapdata", MemHellPartMapData},
        {"xlsdata", "WorldData", MemWorldData},
        {"xlsdata", "ServerDungeon", MemServerDungeonData},
        {"xlsdata", "dungeonjoindialogue", MemDungeonDialogueData[0]},
        {"xlsdata", "dungeonbosswavedialogue", MemDungeonDialogueData[1]},
        {"xlsdata", "dungeonitemrewardinfo", MemDungeonItemRewardInfo},
        {"xlsdata", "npctalkpos", MemNpcTalkData, {.since = 5}},
        {"xlsdata", "webtoontext", MemWebToonData},
        {"xlsdata", "stardata", MemStarData},

        // Guild, town and siege
        {"xlsdata", "GuildLevel", MemGuildLevelData},
        {"xlsdata", "GuildAgitUpgrade", MemGuildUpgradeData},
        {"xlsdata", "GuildAddAttedanceReward", MemGuildAttendData},
        {"xlsdata", "GuildAddGallon", MemGuildBonusGallonData},
        {"xlsdata", "GuildCastle", MemGuildMaxMemberData},
        {"xlsdata", "GuildSkillLevel", MemGuildSkillData},
        {"xlsdata", "GuildMarket", MemGuildMarketData},
        {"xlsdata", "PuzzleReward", MemGuildPuzzleData},
        {"xlsdata", "GuildImage", MemGuildBullingData},
        {"xlsdata", "siegeinfo", MemSiegeInfoData},
        {"xlsdata", "siegetime", MemSiegeTimeData},
        {"xlsdata", "RatingPoint", MemSiegeRating_PointList},
        {"xlsdata", "RankDegred", MemSiegeRank_DegredList},
        {"xlsdata", "RankList", MemRankList},
        {"xlsdata", "towerracipedata", MemTowerRacipe},

        // Quests and tutorials
        {"xlsdata", "dungeonquest", MemDungeonQuestData},
        {"xlsdata", "townquest", MemTownQuestData},
        {"xlsdata", "dailyquest", MemDailyQuestData},
        {"xlsdata", "specialquest", MemSpecialQuestData},
        {"xlsdata", "specialquestgroup", MemSpecialQuestGroup},
        {"xlsdata", "questcomplete", MemQuestCompleteData},
        {"xlsdata", "queststory", MemQuestTalkDirect},
        {"xlsdata", "tutorialdata", MemTutorialData},
        {"xlsdata", "tutorialdialogue", MemTutorialDialogue},
        {"xlsdata", "tutorialquestlist", MemTutorialQuestList, {.afterLoad = [this] { NumberTutorialBelongings(); }}},

        // Shop, VIP, mail and lobby
        {"xlsdata", "MainShopItemData", MemMainShopData},
        {"xlsdata", "premium", MemShopPremiumData},
        {"xlsdata", "CaratAccrue", MemCaratAccrueData},
        {"xlsdata", "CaratPack", MemCaratPackData},
        {"xlsdata", "GrowPackage", MemGrowPackageData},
        {"xlsdata", "ShopBanner", MemShopBanner, {.append = true}},
        {"xlsdata", "LobbyBanner", MemLobbyBanner, {.append = true}},
        {"xlsdata", "LobbyPopupMenu", MemLobbyPopupMenu, {.append = true}},
        {"xlsdata", "playerexp", MemPlayerExpData},
        {"xlsdata", "contantslevel", MemContantsLevelData},
        {"xlsdata", "vipdata", MemVipData, {.append = true}},
        {"xlsdata", "vipexpdata", MemVipExpData},
        {"xlsdata", "mailrewarddata", MemMailRewared},
        {"xlsdata", "mailtitledata", MemMailTitle},

        // Battle modes
        {"xlsdata", "dailydungeondata", MemDailyDungeon},
        {"xlsdata", "burningcrusade", MemBurningCrusadeList, {.since = 5}},
        {"xlsdata", "bchpaurelcount", MemBCHPAurelCountList, {.since = 5}},
        {"xlsdata", "Raid_RaidBase", MemRaidBaseData},
        {"xlsdata", "Raid_RaidReward", MemRaidRewardData},
        {"xlsdata", "Raid_ChanceLimit", MemRaidChanceLimitData},
        {"xlsdata", "VevuveBase", MemVevuveBase},
        {"xlsdata", "VevuveReward", MemVevuveReward},
        {"xlsdata", "arenadata", MemArenaData},

        // Achievements, attendance and events
        {"xlsdata", "Achievement", MemAchievementData},
        {"xlsdata", "StarAchievement", MemStarAchievementData},
        {"xlsdata", "attendance", MemAttendanceData},
        {"xlsdata", "7attendance", Mem7AttendanceData},
        {"xlsdata", "attendanceinfo", MemAttendanceVipinfo},
        {"xlsdata", "GiftBoxEvent", MemEventType1},
        {"xlsdata", "LevelUpEvent", MemEventType2},
        {"xlsdata", "RouletteEvent", MemRouletteRewardData},
        {"xlsdata", "RouletteInfo", MemRouletteInfo, {.append = true}},
        {"xlsdata", "PlayEventAttendance", MemPlayEventAttendanceData},
        {"xlsdata", "eventdata", MemEventDataList},
        {"xlsdata", "accesstime", MemAccessTimeRewardData},
        {"xlsdata", "keyreward", MemKeyRewardData},

        // Effects
        {"xlsdata", "EffectData", effects.MemEffectData},
        {"xlsdata", "MissileData", effects.MemEfcMissileData, {.continuesFile = true}},
        {"xlsdata", "CharEfc", effects.MemCharEffectData},
        {"xlsdata", "EffectPos", effects.MemEffectPosData},

        // Windows and errors
        {"xlsui", "UIManager", MemUIXLSList},
        {"xlsui", "UILabelString", MemUIXLSLableStr},
        {"server_err", "server_err", MemServerErrorData},
    };
}

bool COtherXMLParser::load(const Table& table, std::string bytes) {
    if (table.options.since > MemXMLVer) return false;
    for (auto& fault : table.store.load(std::move(bytes), table.options.append))
        Log::error("table {}{}: {}", table.name, fault.row ? fmt::format(", row {}", fault.row) : "", fault.what);
    if (table.name == "PasSkillData") MemXMLVer = table.store.version();
    if (table.options.afterLoad) table.options.afterLoad();
    return true;
}

Common::sTownUnitStatus COtherXMLParser::GetTownUnitState(std::int64_t code, std::int32_t enchant) const {
    const auto unit = GetMercenaryData(code);
    const auto bonus = unit ? GetMercenaryBonusStatus(unit->MemRank, unit->MemType) : nullptr;
    if (!bonus) {
        Log::error("the table FriendBase has no siege engine {}, or StatusGrow has no row for its rank and type", code);
        return Common::sTownUnitStatus{};
    }
    const auto grown = [&](float base, float percent) {
        return static_cast<std::int32_t>(std::ceil(percent * base * 0.01f * enchant + base));
    };
    return {.UnitHP = grown(unit->MemHp, bonus->MemEnchantHp),
            .UnitDef = grown(unit->MemDefence, bonus->MemEnchantDefence),
            .UnitAtt = grown(unit->MemAttack, bonus->MemEnchantAtatck)};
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
             &MemCharacterSoundData,
             &MemDungeonBaseData,
             &MemDungeonInfoData,
             &MemWorldData,
             &MemPartMapData,
             &MemServerDungeonData,
             &MemCollectionSoilderData2,
             &MemCollectionSkillBookData,
         })
        store->clear();
}

void COtherXMLParser::DestroyInst() {
    AllDataClear();
    CSingleton::DestroyInst();
}
