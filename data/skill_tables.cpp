#include "data/skill_tables.h"

SkillTables::SkillTables() = default;

void columns(Columns& c, const CPasSkillData& r) {
    c("code", r.SkillCode);
    c("overlap", r.OverlapType);
    c("target", r.Target);
    c("target2", r.Target2);
    c("condition", r.ActivationCondition);
    c("condition2", r.ActivationCondition2);
    c("number", r.ActivationNumber);
    c("number2", r.ActivationNumber2);
    c("percent", r.InvokePercent);
    c("percent2", r.InvokePercent2);
    c("buff", r.BuffCode);
    c("buff2", r.BuffCode2);
    c("time", r.BuffTime);
    c("time2", r.BuffTime2);
    c("value", r.BuffValue);
    c("value2", r.BuffValue2);
    c("icon", r.SkillIcon);
    c("type", r.SkillType);
    c("times", r.ApplyCnt);
    c("times2", r.ApplyCnt2);
    c("iconEffect", r.IconEffectName);
    c("hitEffect", r.HitEffectName);
    c("name", r.SkillName);
    c("info", r.SkillInfo);
}

void columns(Columns& c, const CActSkillData& r) {
    c("code", r.Code);
    c("index", r.SkillIndex);
    c("distance", r.Distance);
    c("employ", r.SkillEmployCondition);
    c("target", r.TargetCondition);
    c("range", r.RangeType);
    c("cooldown", r.SkillCooldownTime);
    c("autoCondition", r.AutoCondition);
    c("autoCoefficient", r.AutoCoefficient);
    c("icon", r.SkillIcon);
    c("dashFps", r.DashSkillFps);
    c("hitColor", r.HitColor);
    c("template", r.Prefab_Name);
    c("position", r.Prefab_Pos);
    c("scale", r.Prefab_Scale);
    c("name", r.SkillName);
    c("info", r.SkillInfo);
    c.since(3, "talk", r.SkillTalk);
    c("voice", r.Skill_Voidce);
    c("talkVoice", r.Talk_Voice);
}

void columns(Columns& c, const CAcRank& r) {
    c("name", r.SkillName);
    c("index", r.SkillIndex);
    c("rank", r.MercenaryRank);
    c("base", r.BaseEffect);
    c("state1", r.EffectState1);
    c("coefficient1", r.Coefficient1);
    c("state2", r.EffectState2);
    c("coefficient2", r.Coefficient2);
    c("time", r.TotalBuffTime);
    c("time2", r.TotalBuffTime2);
    c("target1", r.Target1);
    c("target2", r.Target2);
    c("value1", r.BuffValue1);
    c("value1_2", r.BuffValue1_2);
    c("percent1", r.BuffPercent1);
    c("buff1", r.BuffBase1);
    c("value2", r.BuffValue2);
    c("value2_2", r.BuffValue2_2);
    c("percent2", r.BuffPercent2);
    c("buff2", r.BuffBase2);
}

void columns(Columns& c, const CBuffBase& r) {
    c("code", r.BuffCode);
    c("type", r.BuffType);
    c("application", r.BuffApplication);
    c("turns", r.TurnTime);
    c("renew", r.ReiterationCheck);
    c("hitColor", r.HitColor);
    c("color", r.ContiueColor);
    c("effect", r.EffectName);
    c("effectType", r.EffectType);
    c("place", r.CreatePostion);
    c("name", r.BuffRealName);
}

void columns(Columns& c, const CGlobalSkillData& r) {
    c("id", r.ID);
    c("name", r.Name);
    c("pos", r.Pos);
    c("type", r.Type);
    c("code", r.Code);
    c("achievement", r.Achievemanet);
    c("gold", r.UnlockGlod);
}

void columns(Columns& c, const CGlobalSkillTree& r) {
    c("id", r.ID);
    c("pos", r.Pos);
    c("type", r.Type);
    c("passiveType", r.PassiveType);
    c("tier", r.Tier);
    c.list("skills", r.SkillCode);
    c("maxLevel", r.MaxLevel);
    c("name", r.Name);
    c("text", r.Text);
}

void columns(Columns& c, const CBossCameraData& r) {
    c("boss", r.BossCode);
    c("appearance", r.Appearance);
    c("lose", r.MyLose);
    c("win", r.MyWin);
    c("texture", r.TextureName);
}

void columns(Columns& c, const CBossRageData& r) {
    c("boss", r.BossCode);
    c("skill1", r.Skill1);
    c("skill2", r.Skill2);
    c("skill3", r.Skill3);
    c("skill4", r.Skill4);
    c("defenceDown", r.DefenceDown);
    c("buff", r.BuffCode);
    c("turn", r.Turn);
    c("value", r.Value);
}

void columns(Columns& c, const CSoundData& r) {
    c("code", r.SoundCode);
    c("file", r.SoundName);
    c("volume", r.SoundVolume);
    c("type", r.SoundType);
}

void columns(Columns& c, const CHitSoundData& r) {
    c("model", r.ChrName);
    c("skill", r.SkillCode);
    c("sound", r.SoundCode);
}

void columns(Columns& c, const CMissileHitSound& r) {
    c("code", r.Code);
    c("sound", r.SoundID);
    c("volume", r.Vol);
}

CAcRank* SkillTables::GetAcRankData(std::uint32_t skillIndex, std::uint32_t soldierRank) const {
    for (auto row : MemAcRankData.group(skillIndex))
        if (static_cast<std::uint32_t>(row->MercenaryRank) == soldierRank) return row;
    return nullptr;
}

CGlobalSkillData* SkillTables::GetGlobalSkillData(std::uint32_t id) const {
    return MemGlobalSkillData.first([&](auto& row) { return row.ID == id; });
}

std::int32_t SkillTables::GetHitSoundCode(std::string_view model, std::uint32_t skill) const {
    for (auto row : MemHitSoundData.group(model))
        if (row->SkillCode == skill) return row->SoundCode;
    return 0;
}

// Not called by the game

CGlobalSkillData* SkillTables::GetGlobalSkillData(std::int32_t type, std::int32_t pos) const {
    return MemGlobalSkillData.first([&](auto& row) { return row.Type == type && row.Pos == pos; });
}

CGlobalSkillTree* SkillTables::GetGlobalPassiveData(std::uint32_t id) const {
    return MemGlobalSkillTreeData.first([&](auto& row) { return row.ID == id; });
}

CGlobalSkillTree* SkillTables::GetGlobalPassiveData(std::int32_t tab, std::int32_t type, std::int32_t pos) const {
    return MemGlobalSkillTreeData.first(
        [&](auto& row) { return row.Type == tab && row.PassiveType == type && row.Pos == pos; });
}
