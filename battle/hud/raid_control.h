#pragma once
#include "engine/singleton.h"
#include "engine/widgets.h"
#include "ui/tool_tip.h"

// What a raid has beside the interface that it shares with other battles: the beast in the top left corner, and below
// it the auras that help the player's team.
class CGUIRaidControl : public CSingleton<CGUIRaidControl>, Holder {
public:
    void Start(Object& corner);
    void Update(int damage);  // that the team has done so far

    Ref<Object> MemMapObj;  // "RaidObj", which a cut-in hides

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
