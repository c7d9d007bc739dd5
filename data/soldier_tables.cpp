#include "data/soldier_tables.h"

#include "engine/log.h"

SoldierTables::SoldierTables() = default;

Common::eWeaponType Common::StringWeaponType(std::string_view name) {
    static constexpr std::string_view names[] = {"Mercenary", "Wall",   "Castle",    "Weapon", "Balance",
                                                 "Dealer",    "Tanker", "Supporter", "null"};
    if (name == "Null" || name == "NULL") return eWeaponType::NoTarget;
    const auto at = std::ranges::find(names, name);
    return at == std::end(names) ? eWeaponType::Mercenary : static_cast<eWeaponType>(at - names);
}

void Common::parseList(std::string_view names, std::vector<eWeaponType>& list) {
    std::vector<std::string_view> parts;
    ::parseList(trimmed(names), parts);
    for (auto name : parts) {
        if (name.empty() || name == "0") return;
        list.push_back(StringWeaponType(name));
    }
}

void columns(Columns& c, const MercenaryBase& r) {
    c("code", r.MemCode);
    c("rank", r.MemRank);
    c("maxRank", r.MemMaxRank);
    c("next", r.MemNextCode);
    c("variation", r.MemVariation);
    c("type", r.MemType);
    c("textureName", r.MemTextureName);
    c("texture", r.MemTexture);
    c("model", r.MemEName);
    c("invenScale", r.MemInvenScale);
    c("battleReadyScale", r.MemBattleReadyScale);
    c("collectionScale", r.MemCollectionScale);
    c.list("target", r.MemTarget);
    c("hp", r.MemHp);
    c("attack", r.MemAttack);
    c("defence", r.MemDefence);
    c("quick", r.MemQuick);
    c("evasion", r.MemEvasion);
    c("hit", r.MemHit);
    c("countAttack", r.MemCountAttack);
    c("criticalPercent", r.MemCriticalPercent);
    c("critical", r.MemCritical);
    c("weakPercent", r.MemWeakPercent);
    c("weakDamage", r.MemWeakDamage);
    c("attackSpeed", r.MemAttackSpeed);
    c("protect", r.MemProtect);
    c("attackType", r.MemAttackType);
    c("resistance", r.MemResistance);
    c("portrait", r.MemPortrait);
    c("activeSkill", r.MemActiveSkill);
    c("passiveSkill", r.MemPassiveSkill);
    c("isMaterial", r.MemIsMatetial);
    c("cameraNormal", r.MemCameraNormal);
    c("cameraCritical", r.MemCameraCritical);
    c("cameraSkill0", r.MemCameraSkill0);
    c("cameraSkill1", r.MemCameraSkill1);
    c("cameraCombo", r.MemCameraCombo);
    c("cameraName1", r.MemCameraName1);
    c("cameraName2", r.MemCameraName2);
    c("cameraName3", r.MemCameraName3);
    c("cameraName4", r.MemCameraName4);
    c("cameraNameNormal1", r.MemCameraName_Normal1);
    c("cameraNameNormal2", r.MemCameraName_Normal2);
    c("faceImage", r.MemFaceImgName);
    c("soldierType", r.MemSoldierType);
    c("enchantMax", r.MemEnchantMax);
    c("materialValue", r.MemMaterialValue);
    c("cameraShake", r.MemCameraShake);
    c("cameraRotate", r.MemCameraRotate);
    c("rotY", r.MemRotY);
    c("tooltipType", r.MemToolTipType);
    c("backFrame", r.MemBackFrame);
    c("hitCounter", r.MemHitCounter);
    c("turnAction", r.MemTurn_Action);
    c("attackAction", r.MemAttack_Action);
    c("skill0Action", r.MemSkill0_Action);
    c("skill1Action", r.MemSkill1_Action);
    c("gachaPos", r.Gacha_Pos);
    c("gachaRot", r.Gacha_Rot);
    c("gachaSize", r.Gacha_Size);
    c("gacha3DPos", r.Gacha_3D_Pos);
    c("gacha3DRot", r.Gacha_3D_Rot);
    c("gacha3DSize", r.Gacha_3D_Size);
    c("reward3DPos", r.Reward_3D_Pos);
    c("reward3DRot", r.Reward_3D_Rot);
    c("reward3DSize", r.Reward_3D_Size);
    c("title", r.MemTitle);
    c("name", r.MemName);
    c("story", r.MemStory);
    c("boardNum", r.MemBoardNum);
    c("awakeMaterial", r.MemAwakeMatCode);
    for (std::size_t i = 0; i < r.MemTalk.size(); ++i) {
        c.since(4, "talk" + std::to_string(i + 1), r.MemTalk[i]);
        c.since(4, "voice" + std::to_string(i + 1), r.MemVoice[i]);
    }
    c.since(4, "invenHeight", r.MemInvenHeight);
    c.since(5, "aurelLight", r.MemAurelLight);
    c("gachaVoice", r.Gacha_Voice);
    c("characterVoice", r.Character_Voice);
    c("talkSecond", r.Talk_Second);
}

void columns(Columns& c, const CFriendGraphic& r) {
    c("code", r.Index);
    c("invenPos", r.InvenPos);
    c("invenRot", r.InvenRot);
    c("invenSize", r.InvenSize);
    c("shadowPos", r.ShadowPos);
    c("shadowRot", r.ShadowRot);
    c("shadowSize", r.ShadowSize);
    c("texPos", r.TexPos);
    c("texSize", r.TexSize);
    c("lobbyTexName", r.LobbyTexName);
    c("lobbyTexPos", r.LobbyTexPos);
    c("lobbyTexRot", r.LobbyTexRot);
    c("lobbyTexSize", r.LobbyTexSize);
    c("colPos", r.ColPos);
    c("colRot", r.ColRot);
    c("colSize", r.ColSize);
    c("colShadowPos", r.ColShadowPos);
    c("colShadowRot", r.ColShadowRot);
    c("colShadowSize", r.ColShadowSize);
    c("colTexPos", r.ColTexPos);
    c("colTexSize", r.ColTexSize);
}

void columns(Columns& c, const CCharRotation& r) {
    c("model", r.Name);
    c("rotation", r.RotateValue);
}

void columns(Columns& c, const CCharacterSoundData& r) {
    c("model", r.Ename);
    c("clip", r.AniName);
    c("sound", r.SoundCode);
    c("frame", r.FrameNum);
}

bool finishRow(MercenaryBase& r) {
    r.MemEName = lowerCase(r.MemEName);
    const auto isSpoken = [](auto line) { return !line.empty() && line != "null"; };
    r.MemTalkMaxNum = static_cast<int>(std::ranges::count_if(r.MemTalk, isSpoken));
    return true;
}

MercenaryBase* SoldierTables::GetMercenaryData(std::int64_t code) const {
    return std::in_range<std::uint32_t>(code) ? MemMerCenaryBaseData.find(static_cast<std::uint32_t>(code)) : nullptr;
}

MercenaryBase* SoldierTables::GetMercenaryDataByBoardNum(std::int32_t board) const {
    return MemMerCenaryBaseData.first([&](auto& row) { return row.MemBoardNum == board; });
}

void SoldierTables::FindTownUnits() {
    const auto add = [](auto& list, std::uint32_t code) {
        if (std::ranges::find(list, code) == list.end()) list.push_back(code);
    };
    for (auto& row : MemMerCenaryBaseData) {
        if (row.MemType == eMercenaryType::Siege) add(MemAttUnitList, row.MemCode / 10 * 10);
        if (row.MemType == eMercenaryType::Garrison) add(MemDefUnitList, row.MemCode / 10 * 10);
    }
}

// Not called by the game

CCharRotation* SoldierTables::GetCharRotate(std::string_view model) const {
    const auto row = MemCharRotateData.find(model);
    if (!row) Log::note("the table charrotate has no row for the model {}", model);
    return row;
}

int SoldierTables::FindMercenaryNextCode(std::uint32_t code) const {
    const auto soldier = GetMercenaryData(code);
    if (!soldier || !soldier->MemNextCode) return 0;
    const auto next = GetMercenaryData(soldier->MemNextCode);
    return next && next->MemNextCode ? 2 : 1;
}

std::uint32_t SoldierTables::FindMercenaryBeforeCode(std::uint32_t code) const {
    const auto soldier = GetMercenaryData(code);
    if (!soldier) return 0;
    const auto before = MemMerCenaryBaseData.first(
        [&](auto& row) { return row.MemNextCode == code && row.MemName.localized() == soldier->MemName.localized(); });
    return before ? before->MemCode : 0;
}
