#pragma once
#include "engine/singleton.h"
#include "engine/widgets.h"
#include "ui/tool_tip.h"

// The raid's own part of the HUD: the boss's panel in the top left corner, and below it the auras of the player's team.
class CGUIRaidControl : public CSingleton<CGUIRaidControl>, Holder {
public:
    void Start(Object& corner);
    void Update(int damage);  // `damage`: what the team has done so far

    Ref<Object> MemMapObj;  // "RaidObj", the scenery, which is hidden during close-ups

private:
    Object* top() const override { return panel.get(); }
    void SetAura();

    Ref<Object> panel;
    Ref<Label> Lv = at("Name_Text");
    Ref<Picture> ImgIcon = at("Icon");
    Ref<Picture> HpBar = at("HP/Bar"), FuryBar = at("Fury/Bar");
    Ref<Label> Hptxt = at("HP/Value");
    Ref<Object> FuryEfc = at("Fury/Glow");
    Ref<Label> Dam = at("Damage/Value"), MemRaidTimeTxt = at("Time/Value");
    Ref<Object> MemSkillInfo = at("Auras");
    Pieces<Ref<Picture>, 10> MemPlayerBuff = at("Auras/Skill{}");
    CGUIToolTip MemToolTip = at("");
};
