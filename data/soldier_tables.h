#pragma once
#include "data/skill_tables.h"

namespace Common {
// The targets that a soldier can attack.
enum class eWeaponType { Mercenary, Wall, Castle, Weapon, Balance, Dealer, Tanker, Supporter, NoTarget };
eWeaponType StringWeaponType(std::string_view name);
void parseList(std::string_view names, std::vector<eWeaponType>& list);

}
enum class eMercenaryType { Dealer, Tanker, Supporter, Balance, Siege, Garrison };
enum class eMercenaryBattleType {
    eAdventurer,
    eApAdventurer,
    eAlly,
    eEnemy,
    eSiege,
    eWorldBoss,
    eExpAlly,
    eTranAlly,
    eALL
};

// One of the forms that a soldier evolves through; a row for each rank. Monsters and siege engines have rows too.
struct MercenaryBase {
    std::uint32_t MemCode = 0;
    std::uint32_t MemRank = 0;
    std::uint32_t MemMaxRank = 0;
    std::uint32_t MemNextCode = 0;  // the form it evolves into; 0 for the last
    std::int32_t MemVariation = 0;
    eMercenaryType MemType{};
    std::string_view MemTextureName;
    std::int32_t MemTexture = 0;
    std::string_view MemEName;  // name of the model, in lower case
    float MemInvenScale = 0;
    float MemBattleReadyScale = 0;
    float MemCollectionScale = 0;
    std::vector<Common::eWeaponType> MemTarget;
    std::uint32_t MemHp = 0;
    std::uint32_t MemAttack = 0;
    std::uint32_t MemDefence = 0;
    std::uint32_t MemQuick = 0;
    std::uint32_t MemEvasion = 0;
    std::uint32_t MemHit = 0;
    std::uint32_t MemCountAttack = 0;
    std::uint32_t MemCriticalPercent = 0;
    std::uint32_t MemCritical = 0;
    std::int32_t MemWeakPercent = 0;
    std::int32_t MemWeakDamage = 0;
    std::uint32_t MemAttackSpeed = 0;
    float MemProtect = 0;
    Common::eDistance MemAttackType{};
    std::int32_t MemResistance = 0;
    std::string_view MemPortrait;
    std::array<std::uint32_t, 4> MemActiveSkill{};
    std::uint32_t MemPassiveSkill = 0;
    std::int32_t MemIsMatetial = 0;
    std::string_view MemCameraNormal;
    std::string_view MemCameraCritical;
    std::int32_t MemCameraSkill0 = 0;
    std::int32_t MemCameraSkill1 = 0;
    std::int32_t MemCameraCombo = 0;
    std::string_view MemCameraName1, MemCameraName2, MemCameraName3, MemCameraName4;
    std::string_view MemCameraName_Normal1, MemCameraName_Normal2;
    std::string_view MemFaceImgName;
    eMercenaryBattleType MemSoldierType{};
    std::int32_t MemEnchantMax = 0;
    std::int32_t MemMaterialValue = 0;
    std::int32_t MemCameraShake = 0;
    std::int32_t MemCameraRotate = 0;
    float MemRotY = 0;
    std::int32_t MemToolTipType = 0;
    std::int32_t MemBackFrame = 0;
    // Hits of a normal attack, a critical one, the first and the second skill. The last two numbers aren't used.
    std::array<std::int32_t, 6> MemHitCounter{};
    std::int32_t MemTurn_Action = 0;
    std::int32_t MemAttack_Action = 0;
    std::int32_t MemSkill0_Action = 0;
    std::int32_t MemSkill1_Action = 0;
    glm::vec3 Gacha_Pos{}, Gacha_Rot{}, Gacha_Size{};
    glm::vec3 Gacha_3D_Pos{}, Gacha_3D_Rot{}, Gacha_3D_Size{};
    glm::vec3 Reward_3D_Pos{}, Reward_3D_Rot{}, Reward_3D_Size{};
    Localized<std::string_view> MemTitle, MemName, MemStory;
    std::int32_t MemBoardNum = 0;
    std::uint32_t MemAwakeMatCode = 0;
    std::array<std::string_view, 10> MemTalk, MemVoice;
    int MemTalkMaxNum = 0;
    float MemInvenHeight = 0;
    std::int32_t MemAurelLight = 0;
    std::int32_t Gacha_Voice = 0;
    std::int32_t Character_Voice = 0;
    std::array<float, 10> Talk_Second{};
};
void columns(Columns& c, const MercenaryBase& r);
bool finishRow(MercenaryBase& r);

// Placement of a soldier's figure, shadow and picture in the inventory, the lobby and the collection.
struct CFriendGraphic {
    std::int32_t Index = 0;  // the soldier's code
    glm::vec3 InvenPos{}, InvenRot{}, InvenSize{};
    glm::vec3 ShadowPos{}, ShadowRot{}, ShadowSize{};
    glm::vec3 TexPos{}, TexSize{};
    std::string_view LobbyTexName = {};
    glm::vec3 LobbyTexPos{}, LobbyTexRot{}, LobbyTexSize{};
    glm::vec3 ColPos{}, ColRot{}, ColSize{};
    glm::vec3 ColShadowPos{}, ColShadowRot{}, ColShadowSize{};
    glm::vec3 ColTexPos{}, ColTexSize{};
};
void columns(Columns& c, const CFriendGraphic& r);

// How a model is turned in each of the twelve places. Not used.
struct CCharRotation {
    std::string_view Name;  // name of the model
    std::array<float, 12> RotateValue{};
};
void columns(Columns& c, const CCharRotation& r);

// A sound at a frame of a clip. The game has no such table.
struct CCharacterSoundData {
    std::string_view Ename, AniName;
    std::uint32_t SoundCode = 0, FrameNum = 0;
};
void columns(Columns& c, const CCharacterSoundData& r);

struct SoldierTables {
    SoldierTables();
    Groups<&MercenaryBase::MemCode> MemMerCenaryBaseData;
    LastRow<&CFriendGraphic::Index> MemFriendGraphicData;
    FirstRow<&CCharRotation::Name> MemCharRotateData;
    Groups<&CCharacterSoundData::Ename> MemCharacterSoundData;

    // The codes of the siege engines for attack and defence, without their rank (with 0 as the last digit).
    std::vector<std::uint32_t> MemAttUnitList, MemDefUnitList;
    void FindTownUnits();  // fills these lists

    MercenaryBase* GetMercenaryData(std::int64_t code) const;
    MercenaryBase* GetMercenaryDataByBoardNum(std::int32_t board) const;

    CFriendGraphic* GetFriendGraphicData(std::int32_t code) const { return MemFriendGraphicData.find(code); }

    // Not called by the game:
    CCharRotation* GetCharRotate(std::string_view model) const;
    auto GetCharacterSound(std::string_view model) const { return MemCharacterSoundData.group(model); }
    // Returns how many more forms a soldier can evolve into, at most 2.
    int FindMercenaryNextCode(std::uint32_t code) const;
    // Returns the form of the same name that evolves into this one, or 0.
    std::uint32_t FindMercenaryBeforeCode(std::uint32_t code) const;
};
