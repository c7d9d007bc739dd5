#pragma once
#include "data/dungeon_tables.h"
#include "ui/rows.h"

// Layout "include star_gauge": the progress towards the next goal, and the button that takes its reward.
class GoalGauge : public Piece {
protected:
    GoalGauge(Ref<Object> panel) { put(std::move(panel)); }
    void set(const CStarData& goal, int count, bool due);  // `due`: the reward can be taken

    Ref<Label> MemTitle = at("Label_Reward");

private:
    Ref<Picture> MemBar = at("Gage_BG01/Bar");
    Ref<Label> MemStarValue = at("Gage_BG01/Text_Value");
    Ref<Picture> MemRewardIcon = at("Icon_Reward");
    Ref<Object> MemCoverBtn = at("Btn_Reward/Cover");
};

// The gauge for one kind of stars.
class CGUIStarCollection : public GoalGauge {
public:
    CGUIStarCollection(Ref<Object> panel) : GoalGauge(std::move(panel)) {}

    void Init(Common::eStarType type);
    void DataUpdate();
    void TextSetting();

private:
    Ref<Object> MemEffectObj;  // surrounds a reward that can be taken; only some layouts have it

    Common::eStarType MemType = Common::eStarType::Dungeon;
    const CStarData* MemStarData = nullptr;  // the current goal

    void HelpBtnDelegate() const;
    Click RewardBtnDelegate() const;
};

// Layout "include star_goal": a goal in a list, covered once its reward has been taken.
struct CGUIStarCollectionBar : Row {
    Ref<Picture> MemTex = at("Texture");
    Ref<Label> MemTitle = at("Label_Name");
    Ref<Label> MemReward = at("Label_Item");
    Ref<Object> MemBlock = at("Sprite");

    void SetData(const CStarData& goal);
};

namespace Common {
// Sorts goals by their codes; those whose reward has been taken come last.
bool CStarDataSort_PopupSort(const CStarData* a, const CStarData* b);
}
