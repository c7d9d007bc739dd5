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
constexpr float durations[] = {0.1f, 1.5f, 1.5f, 1, 0, 120};  // of each state, in seconds
constexpr float endDurationWhenRepeating = 3;
constexpr float levelUpTapDelay = 0.5f;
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
        // A tap right after the level-up window has opened was meant for the board, and must not close that window.
        if (windows().isOpen(levelUpWindow) && MemTime < levelUpTapDelay) return Click::Ignored;
        if (MemRewardState == eRewardState::End || gains.MemLastLevel == gains.MemStartLevel) {
            End();
            return Click::Done;
        }
        showGains(1);
        advanceSoldierExp(1);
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
        row.card.dim(soldier->fallen);  // in the story, each of them costs a star
        row.Lv = -1;
        row.gained = soldier->GapExp();
        row.set(*soldier, highestLevel());
    }
    showGains(0);
    enter(eRewardState::Start);
}

void CBMBattleReward::Update() {
    if (!MemIsPlay) return;
    const auto state = static_cast<int>(MemRewardState);
    if (MemTime >= durations[state])
        return MemRewardState == eRewardState::End ? End() : enter(static_cast<eRewardState>(state + 1));
    MemTime += Clock::dt();
    if (MemRewardState != eRewardState::Increase) return;
    showGains(std::min(MemTime / durations[state], 1.f));
    advanceSoldierExp(MemTime < durations[state] ? Clock::dt() : 1);
}

void CBMBattleReward::enter(eRewardState state) {
    MemRewardState = state;
    MemTime = 0;
    hint->show(state >= eRewardState::Ani);
    if (state == eRewardState::Flash) {
        MemEffect->show(dungeonRun().DungeonGuildRaid == DUNGEON_TYPE::none);
        show();
    } else if (state == eRewardState::End) {
        if (battle().MemMecro) MemTime = durations[static_cast<int>(state)] - endDurationWhenRepeating;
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
void CBMBattleReward::showGains(float fraction) {
    const auto share = [&](int all) {
        return grouped(static_cast<int>(std::ceil(std::max(all, 0) * double{fraction})));
    };
    MemGainExp->text(share(gains.MemGainExp));
    MemGainGold->text(share(gains.MemGainGold));

    const bool levelledUp = gains.MemLastLevel != gains.MemStartLevel;
    MemUserLvEfc->show(levelledUp && fraction >= 0.5f);
    if (!levelledUp)
        showPlayer(gains.MemStartLevel, std::lerp(gains.MemStartExp, gains.MemLastExp, fraction));
    else if (fraction < 0.5f)
        showPlayer(gains.MemStartLevel, std::lerp(gains.MemStartExp, 1.f, 2 * fraction));
    else
        showPlayer(gains.MemLastLevel, gains.MemLastExp * (2 * fraction - 1));
}

void CBMBattleReward::showPlayer(int level, float fraction) {
    fraction = std::clamp(fraction, 0.f, 1.f);
    MemName->text(playerTitle(level, player().Nick));
    MemExp.bar->fill(fraction);
    MemExp.percent->text(static_cast<int>(fraction * 100), "%");
}

// Each soldier's experience counts up within a second.
void CBMBattleReward::advanceSoldierExp(float dt) {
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
    const auto needed = tables().GetMerCenaryLvData(level);
    const auto expInLevel = static_cast<double>(soldier.OldExp) - tables().GetTotalLowMerCenaryExpData_New(level - 1);
    const bool atMaxLevel = level >= soldier.maxLv;
    const auto fraction = atMaxLevel || !needed ? 1 : static_cast<float>(std::clamp(expInLevel / needed, 0., 1.));
    Name->text("Lv.", level, " ", soldier.Name);
    Slider.bar->fill(fraction);
    Slider.percent->text(atMaxLevel ? "MAX" : fmt::format("{}%", std::lround(fraction * 100)));
    if (Lv >= 0 && level > Lv) {
        Efc->show(false);  // so that `show` restarts the effect
        Efc->show();
    }
    Lv = level;
}
