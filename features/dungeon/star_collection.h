#pragma once
#include "data/dungeon_tables.h"
#include "ui/rows.h"

// "include star_gauge": how far it is to the next goal, and the button that takes its reward.
class GoalGauge : public Piece {
protected:
    GoalGauge(Ref<Object> panel) { put(std::move(panel)); }
    void set(const CStarData& goal, int count, bool due);

    Ref<Label> MemTitle = at("Label_Reward");

private:
    Ref<Picture> MemBar = at("Gage_BG01/Bar");
    Ref<Label> MemStarValue = at("Gage_BG01/Text_Value");
    Ref<Picture> MemRewardIcon = at("Icon_Reward");
    Ref<Object> MemCoverBtn = at("Btn_Reward/Cover");
};

// That of one kind of stars.
class CGUIStarCollection : public GoalGauge {
public:
    CGUIStarCollection(Ref<Object> panel) : GoalGauge(std::move(panel)) {}

    void Init(Common::eStarType type);
    void DataUpdate();
    void TextSetting();

private:
    Ref<Object> MemEffectObj;  // around a reward that is due, where the layout has one

    Common::eStarType MemType = Common::eStarType::Dungeon;
    const CStarData* MemStarData = nullptr;  // the goal

    void HelpBtnDelegate() const;
    Click RewardBtnDelegate() const;
};

// "include star_goal": a goal in a list, covered once its reward is taken.
struct CGUIStarCollectionBar : Row {
    Ref<Picture> MemTex = at("Texture");
    Ref<Label> MemTitle = at("Label_Name");
    Ref<Label> MemReward = at("Label_Item");
    Ref<Object> MemBlock = at("Sprite");

    void SetData(const CStarData& goal);
};

namespace Common {
// Goals by their codes; those whose reward is taken come last.
bool CStarDataSort_PopupSort(const CStarData* a, const CStarData* b);
}
