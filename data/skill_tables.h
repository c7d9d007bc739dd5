#pragma once
#include "data/store.h"

namespace Common {
enum class eTarget { My, Team, Enemy };
// When a passive skill of a soldier takes effect.
enum class eActivationCondition {
    Battle,           // at the start of the battle
    Battleaura,       // as long as the soldier lives, for a whole side
    EnemyDead,        // when an enemy falls
    Healed,           // when the soldier is healed
    HpLow,            // when the soldier has few hit points left
    NormalAtt,        // when the soldier's attack hits
    ConterBuff,       // when the soldier is hit; the attacker gets the buff
    NormalAttDamage,  // when the soldier's attack or skill does damage
    TargetHpHeal,     // when the soldier's attack hits; it heals the soldier's side
    NormalAddAtt      // when the soldier attacks; adds damage of the kind in BuffCode
};
enum class eSkillType { eAttak, eDefance, eHeal, eResist, eCurse, eMax };
enum class eSkillEnployCondition { None, Resurrection, Heal, DebuffDispel, BuffDispel };
enum class eTargetCondition {
    None,
    Low_MaxHp_Enemy,
    Low_MaxHp_Ally,
    Low_Hp_Enemy,
    Low_Hp_Ally,
    Low_Def_Enemy,
    Low_Def_Ally,
    High_Def_Enemy,
    High_Def_Ally,
    High_Atk_Enemy,
    Low_Atk_Enemy,
    Front_Enemy,
    Front_Ally,
    Back_Enemy,
    Back_Ally,
    HighSpeed_Enemy,
    HighSpeed_Ally,
    Debuff_Ally,
    Buff_Enemy,
    Team_Ally,
    My,
    Front_Center_Enemy,
    High_Hp_Enemy,
    Map_Center
};
enum class eRangeType { Only, Horizon, Vertical, Cross, Pierce, Rectangle, All };
enum class eEffectState {
    None,
    Att,
    Def,
    Hp,
    Defpierce,
    Damage,
    HpPercent,
    CoolUp,
    CoolDown,
    Critical,
    Defpierce2,
    All
};
enum class AcRankTarget { eNone, eMy, eTarget };
enum class eBuffType { buff, Debuff };
enum class eBuffApplication { Dote, Instant };
enum class eBuffEffectType { ePas, eAct, eLoop, eAll };
enum class eDistance {
    Short,
    Long,
    Dash,
    Only,
    All,
    Front_Short,
    Front_Long,
    Center_Short,
    Center_Long,
    Vertical,
    Horizon
};
}

// A passive skill. It has up to two effects, each with a target, a condition, a chance and a buff.
struct CPasSkillData {
    std::uint32_t SkillCode = 0;
    std::int32_t OverlapType = 0;  // not used
    Common::eTarget Target{}, Target2{};
    Common::eActivationCondition ActivationCondition{}, ActivationCondition2{};
    std::int32_t ActivationNumber = 0, ActivationNumber2 = 0;  // for HpLow: the share of hit points, in ten-thousandths
    std::int32_t InvokePercent = 0, InvokePercent2 = 0;        // chance in ten-thousandths
    std::int32_t BuffCode = 0, BuffCode2 = 0;
    std::uint32_t BuffTime = 0, BuffTime2 = 0;  // turns
    std::int32_t BuffValue = 0, BuffValue2 = 0;
    std::int32_t SkillIcon = 0;
    Common::eSkillType SkillType{};
    std::int32_t ApplyCnt = 0;   // how often each of the buffs can be given in a battle; 0: any number
    std::int32_t ApplyCnt2 = 0;  // not used
    std::string_view IconEffectName, HitEffectName;
    Localized<std::string_view> SkillName, SkillInfo;
};
void columns(Columns& c, const CPasSkillData& r);

// An active skill, which a soldier uses on its turn.
struct CActSkillData {
    std::uint32_t Code = 0;
    std::uint32_t SkillIndex = 0;  // the skill's rows in the table "AcRank", which have its effects
    Common::eDistance Distance{};
    Common::eSkillEnployCondition SkillEmployCondition{};
    Common::eTargetCondition TargetCondition{};
    Common::eRangeType RangeType{};
    std::int32_t SkillCooldownTime = 0;  // turns
    std::int32_t AutoCondition = 0;      // raises the weight of the skill when the next action is chosen
    // For a healing skill in an automatic battle: the highest share of hit points (in ten-thousandths) at which an ally
    // is healed
    std::int32_t AutoCoefficient = 0;
    std::int32_t SkillIcon = 0;
    std::int32_t DashSkillFps = 0;  // not used
    std::string_view HitColor;
    std::string_view Prefab_Name;
    glm::vec3 Prefab_Pos{}, Prefab_Scale{};
    Localized<std::string_view> SkillName, SkillInfo, SkillTalk;
    std::int32_t Skill_Voidce = 0;
    std::int32_t Talk_Voice = 0;
    std::int32_t SkillType = 0;  // not in any table
};
void columns(Columns& c, const CActSkillData& r);

// The effects of an active skill for soldiers of one rank. Coefficients, values and chances are in ten-thousandths.
struct CAcRank {
    std::string_view SkillName;
    std::uint32_t SkillIndex = 0;
    std::int32_t MercenaryRank = 0;
    std::int32_t BaseEffect = 0;  // 0 if the skill neither does damage nor heals
    Common::eEffectState EffectState1{};
    std::int32_t Coefficient1 = 0;
    Common::eEffectState EffectState2{};
    std::int32_t Coefficient2 = 0;
    std::uint32_t TotalBuffTime = 0, TotalBuffTime2 = 0;              // turns
    Common::AcRankTarget Target1{}, Target2{};                        // not used
    std::int32_t BuffValue1 = 0, BuffValue1_2 = 0, BuffPercent1 = 0;  // the first buff's two values, and its chance
    std::uint32_t BuffBase1 = 0;
    std::int32_t BuffValue2 = 0, BuffValue2_2 = 0, BuffPercent2 = 0;
    std::uint32_t BuffBase2 = 0;
};
void columns(Columns& c, const CAcRank& r);

struct CBuffBase {
    std::uint32_t BuffCode = 0;
    Common::eBuffType BuffType{};
    Common::eBuffApplication BuffApplication{};  // not used
    std::int32_t TurnTime = 0;                   // not used: the skill says how long its buff lasts
    std::int32_t ReiterationCheck = 0;           // a second buff replaces the first: 1 if of the same skill, 2 always
    std::string_view HitColor, ContiueColor;     // the second one isn't used
    std::string_view EffectName;
    Common::eBuffEffectType EffectType{};
    std::string_view CreatePostion;  // attachment point of the effect on the character
    Localized<std::string_view> BuffRealName;
};
void columns(Columns& c, const CBuffBase& r);

// A skill that the player learns for all soldiers.
struct CGlobalSkillData {
    std::uint32_t ID = 0;
    std::string_view Name;
    std::int32_t Pos = 0;
    std::int32_t Type = 0;  // the tab
    std::uint32_t Code = 0;
    std::uint32_t Achievemanet = 0;  // the achievement that unlocks it
    std::int32_t UnlockGlod = 0;
    std::int32_t State = 0;  // set by the server
};
void columns(Columns& c, const CGlobalSkillData& r);

// A skill of the player's skill tree. Not used.
struct CGlobalSkillTree {
    std::uint32_t ID = 0;
    std::int32_t Pos = 0;
    std::int32_t Type = 0;  // the tab
    std::int32_t PassiveType = 0;
    std::int32_t Tier = 0;
    std::vector<std::uint32_t> SkillCode;  // one for each level
    std::int32_t MaxLevel = 0;
    Localized<std::string_view> Name, Text;
    std::int32_t level = 0;
};
void columns(Columns& c, const CGlobalSkillTree& r);

// The cameras for a raid boss's entrance and for the end of its battle.
struct CBossCameraData {
    std::int32_t BossCode = 0;  // not a code, but the kind of boss (Raid::kindOf)
    std::string_view Appearance, MyLose, MyWin, TextureName;
};
void columns(Columns& c, const CBossCameraData& r);

// How a raid boss's skills change its rage, and the debuff that it gets after Skill4.
struct CBossRageData {
    std::int32_t BossCode = 0;
    std::int32_t Skill1 = 0, Skill2 = 0, Skill3 = 0, Skill4 = 0;  // percent that each skill adds to the rage gauge
    std::int32_t DefenceDown = 0;                                 // value of the debuff
    std::int32_t BuffCode = 0;                                    // code of the debuff
    std::int32_t Turn = 0;                                        // turns for which the debuff lasts
    std::int32_t Value = 0;                                       // not used
};
void columns(Columns& c, const CBossRageData& r);

struct CSoundData {
    std::uint32_t SoundCode = 0;
    Localized<std::string_view> SoundName;  // file name
    float SoundVolume = 0;
    std::uint32_t SoundType = 0;  // selects the folder of the file
};
void columns(Columns& c, const CSoundData& r);

// The sound of a soldier's blows.
struct CHitSoundData {
    std::string_view ChrName;     // name of the model
    std::uint32_t SkillCode = 0;  // 0 for the normal attack
    std::int32_t SoundCode = 0;
};
void columns(Columns& c, const CHitSoundData& r);

struct CMissileHitSound {
    std::uint32_t Code = 0;
    std::uint32_t SoundID = 0;
    float Vol = 0;
};
void columns(Columns& c, const CMissileHitSound& r);

struct SkillTables {
    SkillTables();
    FirstRow<&CPasSkillData::SkillCode> MemPasSkillData;
    LastRow<&CActSkillData::Code> MemActSkillData;
    Groups<&CAcRank::SkillIndex> MemAcRankData;
    Groups<&CBuffBase::BuffCode> MemBuffBaseData;
    AllRows<CGlobalSkillData> MemGlobalSkillData;
    AllRows<CGlobalSkillTree> MemGlobalSkillTreeData;
    FirstRow<&CBossCameraData::BossCode> MemBossCameraData;
    FirstRow<&CBossRageData::BossCode> MemBossRageData;
    FirstRow<&CSoundData::SoundCode> MemSoundData;
    Groups<&CHitSoundData::ChrName> MemHitSoundData;
    FirstRow<&CMissileHitSound::Code> MemMissileHitSound;

    CPasSkillData* GetPasSkillData(std::uint32_t code) const { return MemPasSkillData.find(code); }
    CActSkillData* GetActSkillData(std::uint32_t code) const { return MemActSkillData.find(code); }
    CAcRank* GetAcRankData(std::uint32_t skillIndex, std::uint32_t soldierRank) const;
    CBuffBase* GetBuffBaseData(std::uint32_t code) const { return MemBuffBaseData.find(code); }
    CGlobalSkillData* GetGlobalSkillData(std::uint32_t id) const;
    std::int32_t GetHitSoundCode(std::string_view model, std::uint32_t skill) const;  // 0 for none
    CMissileHitSound* GetMissileHitSound(std::uint32_t code) const { return MemMissileHitSound.find(code); }

    // Not called by the game:
    CGlobalSkillData* GetGlobalSkillData(std::int32_t type, std::int32_t pos) const;
    CGlobalSkillTree* GetGlobalPassiveData(std::uint32_t id) const;
    CGlobalSkillTree* GetGlobalPassiveData(std::int32_t tab, std::int32_t type, std::int32_t pos) const;
};
