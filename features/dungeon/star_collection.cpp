#include "features/dungeon/star_collection.h"

#include "data/tables.h"
#include "features/dungeon/requests.h"
#include "features/lobby/running_lesson.h"
#include "features/quest/star_data_manager.h"
#include "features/special/requests.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using Common::eStarType;

void GoalGauge::set(const CStarData& goal, int count, bool due) {
    MemStarValue->text(count, "/", goal.MaxValue);
    MemBar->fill(count < goal.MaxValue ? static_cast<float>(count) / static_cast<float>(goal.MaxValue) : 1);
    MemRewardIcon->cell(goal.IconNumber);
    MemTitle->text(goal.Text.localized());
    MemCoverBtn->show(!due);
}

void CGUIStarCollection::Init(eStarType type) {
    MemType = type;
    MemEffectObj = at("star_line");
    at("Btn_Help")->onClick([this] { HelpBtnDelegate(); });
    at("Btn_Reward")->onClick([this] { return RewardBtnDelegate(); });
}

void CGUIStarCollection::DataUpdate() {
    MemStarData = tables().GetStarData(stars().GetNowID(MemType));
    show(MemStarData && !runningLesson.inLesson());
    if (!shown()) return;
    const bool due = stars().rewardIsDue(MemType);
    set(*MemStarData, stars().GetStarCnt(MemType), due);
    if (MemEffectObj) MemEffectObj->show(due);
}

void CGUIStarCollection::TextSetting() {
    if (MemStarData) MemTitle->text(MemStarData->Text.localized());
}

void CGUIStarCollection::HelpBtnDelegate() const {
    windows().OpenWindow(MemType == eStarType::Dungeon  ? "CGUIStarCollectionPopup"
                         : MemType == eStarType::Vevuve ? "CGUIVevuveStarCollectionPopup"
                                                        : "CGUIStarCollectionPopup2",
                         MemType);
}

Click CGUIStarCollection::RewardBtnDelegate() const {
    if (MemType == eStarType::Warfare) navi().QuestNaviClear();
    if (!stars().rewardIsDue(MemType)) return Click::Ignored;
    const auto send = MemType == eStarType::Vevuve ? SendVevuveStarReward : SendStarReward;
    send(static_cast<int>(stars().GetNowID(MemType)));
    return Click::Done;
}

void CGUIStarCollectionBar::SetData(const CStarData& goal) {
    MemTex->cell(goal.IconNumber);
    MemTitle->text(goal.Title.localized());
    MemReward->text(goal.Text.localized());
    MemBlock->show(stars().rewardIsTaken(goal.ID));
}

bool Common::CStarDataSort_PopupSort(const CStarData* a, const CStarData* b) {
    return std::pair(stars().rewardIsTaken(a->ID), a->ID) < std::pair(stars().rewardIsTaken(b->ID), b->ID);
}
