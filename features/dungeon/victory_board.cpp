#include "features/dungeon/victory_board.h"

#include "battle/dungeon_run.h"
#include "battle/effects/effect_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/clock.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

using Common::eMapType;

namespace {
constexpr float lengths[] = {0.1f, 1.5f, 1.5f, 1, 0, 120};  // duration of each state in seconds
constexpr float lookWhenRepeating = 3;
constexpr float levelUpSeen = 0.5f;
constexpr int camera = 5;  // above the HUD
constexpr auto levelUpWindow = "CGUIPlayerLevelUpWin";

}

void CBMBattleReward::CreateEffect() {
    auto* anchor = INGUIWinMgr::anchor(camera);
    if (*this || !anchor) return;
    MemEffect = spawnEffect("hfx-ui-result01", *anchor);
    MemEffect->show(false);
    put(INGUIWinMgr::GetAnchorObject("battlevictory", camera));
    show(false);
    at("GameObject/Back1")->onClick([this] {
        if (MemRewardState < eRewardState::Ani) return Click::Ignored;
        // Right after the level-up window has opened, a tap was still meant for the board.
        if (windows().isOpen(levelUpWindow) && MemTime < levelUpSeen) return Click::Ignored;
        if (MemRewardState == eRewardState::End || gains.MemLastLevel == gains.MemStartLevel) {
            End();
            return Click::Done;
        }
        count(1);
        countSoldiers(1);
        // Skipping the animation must not skip the message about a new level.
        enter(eRewardState::End);
        return Click::Done;
    });
    at("Ani/Star")
        ->show(!battle().is(eMapType::Dailly) && !battle().is(eMapType::Tower) && !battle().is(eMapType::Hell) &&
               !battle().is(eMapType::Event));
}

void CBMBattleReward::Release() {
    MemEffect->destroy();
    object().destroy();
}

void CBMBattleReward::Play(const Common::sBattleReward& won) {
    if (std::exchange(MemIsPlay, true)) return;
    gains = won;
    MemDungeonName->text(gains.MemDungeonName);
    MemBattleTime->text(gains.MemDungeonTime);
    for (int i = 0; i < MemStar.size(); ++i) MemStar[i].show(i < gains.MemStar);
    for (int i = 0; i < MemSoldierUI.size(); ++i) {
        const auto& soldier = battle().MemSoldierInfo[i];
        auto& row = MemSoldierUI[i];
        row.show(soldier.has_value());
        if (!soldier) continue;
        row.card.set(Reward{.icon = soldier->IconImg, .grade = soldier->Rank});
        row.Lv = -1;
        row.gained = soldier->GapExp();
        row.set(*soldier, highestLevel());
    }
    count(0);
    enter(eRewardState::Start);
}

void CBMBattleReward::Update() {
    if (!MemIsPlay) return;
    const auto state = static_cast<int>(MemRewardState);
    if (MemTime >= lengths[state])
        return MemRewardState == eRewardState::End ? End() : enter(static_cast<eRewardState>(state + 1));
    MemTime += Clock::dt();
    if (MemRewardState != eRewardState::Increase) return;
    count(std::min(MemTime / lengths[state], 1.f));
    countSoldiers(MemTime < lengths[state] ? Clock::dt() : 1);
}

void CBMBattleReward::enter(eRewardState state) {
    MemRewardState = state;
    MemTime = 0;
    hint->show(state >= eRewardState::Ani);
    if (state == eRewardState::Flash) {
        MemEffect->show(dungeonRun().DungeonGuildRaid == DUNGEON_TYPE::none);
        show();
    } else if (state == eRewardState::End) {
        if (battle().MemMecro) MemTime = lengths[static_cast<int>(state)] - lookWhenRepeating;
        if (gains.MemLastLevel != gains.MemStartLevel && dungeonRun().DungeonGuildRaid == DUNGEON_TYPE::none)
            windows().OpenWindow(levelUpWindow);
    }
}

void CBMBattleReward::End() {
    MemIsPlay = false;
    MemEffect->show(false);
    show(false);
    battle().setSpeed(1);
    windows().ClouseWindow(levelUpWindow);
}

// On a level-up, the player's bar fills up in the first half of the time, and starts again from 0 in the second.
void CBMBattleReward::count(float done) {
    const auto share = [&](int all) { return grouped(static_cast<int>(std::ceil(std::max(all, 0) * double{done}))); };
    MemGainExp->text(share(gains.MemGainExp));
    MemGainGold->text(share(gains.MemGainGold));

    const bool rises = gains.MemLastLevel != gains.MemStartLevel;
    MemUserLvEfc->show(rises && done >= 0.5f);
    if (!rises)
        showPlayer(gains.MemStartLevel, std::lerp(gains.MemStartExp, gains.MemLastExp, done));
    else if (done < 0.5f)
        showPlayer(gains.MemStartLevel, std::lerp(gains.MemStartExp, 1.f, 2 * done));
    else
        showPlayer(gains.MemLastLevel, gains.MemLastExp * (2 * done - 1));
}

void CBMBattleReward::showPlayer(int level, float part) {
    part = std::clamp(part, 0.f, 1.f);
    MemName->text(playerTitle(level, player().Nick));
    MemExp.bar->fill(part);
    MemExp.percent->text(static_cast<int>(part * 100), "%");
}

// Each soldier's experience counts up within a second.
void CBMBattleReward::countSoldiers(float dt) {
    for (int i = 0; i < MemSoldierUI.size(); ++i)
        if (auto& soldier = battle().MemSoldierInfo[i]) {
            auto& row = MemSoldierUI[i];
            const auto step = std::max(static_cast<std::int64_t>(double{dt} * row.gained), std::int64_t{1});
            soldier->OldExp =
                static_cast<std::uint32_t>(std::min<std::int64_t>(soldier->OldExp + step, soldier->NewExp));
            row.set(*soldier, highestLevel());
        }
}

int CBMBattleReward::highestLevel() const {
    if (gains.MemLastLevel > 0) return gains.MemLastLevel;
    return gains.MemStartLevel > 0 ? gains.MemStartLevel : static_cast<int>(player().Level);
}

void CBMBattleReward::SoldierUI::set(const CBattleManager::SoldierInfo& soldier, int highest) {
    const int level = std::min(tables().GetNowLvMercenaryData_TotalExp_New(soldier.OldExp) + 1, highest);
    const auto whole = tables().GetMerCenaryLvData(level);
    const auto done = static_cast<double>(soldier.OldExp) - tables().GetTotalLowMerCenaryExpData_New(level - 1);
    const bool grown = level >= soldier.maxLv;
    const auto part = grown || !whole ? 1 : static_cast<float>(std::clamp(done / whole, 0., 1.));
    Name->text("Lv.", level, " ", soldier.Name);
    Slider.bar->fill(part);
    Slider.percent->text(grown ? "MAX" : fmt::format("{}%", std::lround(part * 100)));
    if (Lv >= 0 && level > Lv) {
        Efc->show(false);
        Efc->show();
    }  // restarts the effect
    Lv = level;
}
