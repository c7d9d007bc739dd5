#include "features/dungeon/result_buttons.h"

#include "battle/engine/battle_manager.h"
#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/reward_kind.h"
#include "features/lobby/running_lesson.h"
#include "net/notice.h"
#include "ui/navi_popup_manager.h"

using enum Common::eReturnLobby;
using Common::eMapType;

namespace {
void leaveTo(Common::eReturnLobby target) {
    BattleExit{.target = target, .fetchesNews = true}.go();
    dungeons().CheckPackeagePoup();
}

void repeatBattle() {
    battle().SetMecro(false);
    if (!dungeons().CheckEventDunCnt()) return void(notice(1843, 2099, 1844));  // today's clears are used up
    const auto kind = BattleExit::dungeonKind();
    if (kind == eMapType::Hell && DungeonDataMgr::HellTriesLeft(dungeonRun().SelectDungeon).value_or(0) <= 0)
        return void(notice(847, 1677));  // today's tries are used up
    leaveTo(kind == eMapType::Dailly ? NowStageWeek : kind == eMapType::Event ? EventDun : NowStage);
}

void backToMap() {
    const auto kind = BattleExit::dungeonKind();
    if (kind == eMapType::Tower) return leaveTo(BattleExit::towerOrGuild());
    if (battle().is(eMapType::Dailly)) return leaveTo(GoWeek);
    dungeons().BattleEnd = dungeons().DungeonClearEffectStart();
    leaveTo(kind == eMapType::Hell ? HellStageSelect : StageSelect);
}

bool inFirstLessons() {
    using enum Common::eTutorial;
    const auto lesson = runningLesson.MemTutorialState;
    return lesson == Battle || (lesson >= SoldierFormation_FriendSummon && lesson <= Battle_SoldierUpGrade);
}
}

void ResultButtons::leave(Common::eReturnLobby target) {
    BattleExit{target}.go();
    dungeons().CheckPackeagePoup();
}

void ResultButtons::Init() {
    MemBtn_ReStart->onClick(repeatBattle);
    MemBtn_Next->onClick([] { leaveTo(NextStage); });
    MemBtn_ToTown->onClick([] { leaveTo(GoLobby); });
    MemBtn_ToLobby->onClick(backToMap);
    MemBtn_GoInven->onClick([this] { leave(itemWon ? GoItemInven : GoSoldierInven); });
    MemBtn_GoSoldierUp->onClick([] { leave(GoSoldierGrow); });
}

void ResultButtons::ButtonHide(const Common::sBattleReward& reward) {
    itemWon = false;
    if (BattleExit::fromEvent()) return ButtonSettingEventDungeon(reward);
    switch (battle().MemBattleType) {
        case eMapType::Tower:
            MemMoveMapBtntext->showText(BattleExit::towerOrGuild() == DestinyTower ? 581 : 1686);  // tower, guild
            return showOnly(map);
        case eMapType::Hell: MemMoveMapBtntext->showText(1890); return showOnly(retry | map | inventory);
        case eMapType::Dailly: MemMoveMapBtntext->showText(582); return showOnly(retry | map | inventory);
        default:
            MemMoveMapBtntext->showText(585);
            showOnly(retry | (DungeonDataMgr::NextOpenStage(dungeonRun().SelectDungeon) ? next : 0) | map | inventory);
    }
}

// After an event stage, a button leads to the screen where the reward is of use.
void ResultButtons::ButtonSettingEventDungeon(const Common::sBattleReward& reward) {
    constexpr int forCombining = 3;
    const auto type = RewardKind::of(reward.MemRewardType).type;
    MemInvenNew->show(type == RewardKind::soldier || type == RewardKind::item);

    if (const auto* soldier = type == RewardKind::soldier ? tables().GetMercenaryData(reward.MemRewardCode) : nullptr) {
        if (soldier->MemToolTipType != forCombining || inFirstLessons()) return showOnly(retry | inventory);
        navi().SoldierState = Common::eSoldierUpgradeState::Combine;
        MemGoSoldierUpTxt->showText(95806);  // the soldier can be combined
        return showOnly(retry | soldierUp);
    }
    itemWon = type == RewardKind::item;
    if (itemWon) return showOnly(retry | inventory);
    const auto* stone = type == RewardKind::material ? tables().GetItemData(reward.MemRewardCode) : nullptr;
    using enum Common::eItemType;
    if (!stone || (stone->Type != eEquipmentstone && stone->Type != eFriendstone)) return showOnly(retry);
    navi().SoldierState = Common::eSoldierUpgradeState::Evolution;
    showOnly(retry | soldierUp);
}

void ResultButtons::showOnly(int buttons) {
    MemBtn_ReStart->show(buttons & retry);
    MemBtn_Next->show(buttons & next);
    MemBtn_ToLobby->show(buttons & map);
    MemBtn_GoInven->show(buttons & inventory);
    MemBtn_GoSoldierUp->show(buttons & soldierUp);
    MemBtnGrid->arrange();
}

// Not called by the game

void ResultButtons::CloseDelegate(Object& sender) {
    if (auto* button = MemBtnGrid->object().child(sender.name())) button->click()(*button);
}
