#include "battle/hud/battle_control.h"

#include "battle/dungeon_run.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/coin_counter.h"
#include "battle/hud/countdown.h"
#include "battle/hud/skill_panel.h"
#include "battle/hud/switch.h"
#include "data/tables.h"
#include "engine/prefs.h"
#include "engine/tween.h"
#include "ui/window_manager.h"

using Common::eMapType;
using Common::eSide;

namespace {
constexpr int hudCamera = 6;

constexpr auto talkWindow = "CNGUIQuestDirect";

DUNGEON_TYPE guildService() { return dungeonRun().DungeonGuildRaid; }

bool isOn(const char* setting) { return Prefs::get(setting, 0) != 0; }
void toggle(const char* setting) { Prefs::set(setting, isOn(setting) ? 0 : 1); }

const char* topBar() {
    return battle().is(eMapType::Hell) || battle().isSiege() ? "CGUIBattle_Top" : "CGUIBattle_Top1";
}

std::string title() {
    constexpr int guildHunt = 12, guildRaid = 13;
    if (guildService() != DUNGEON_TYPE::none)
        return CStringManager::GetInst().GetHollinString(guildService() == DUNGEON_TYPE::guild ? guildHunt : guildRaid);
    if (const auto* frame = IFrameBattle::current(); frame && !frame->mode().title.empty()) return frame->mode().title;
    const auto* stage = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
    return stage ? std::string(stage->DungeonName.localized()) : "";
}

// Returns "Wave 2/3  Turn 4". A single wave is left out, and so is the turn before the first one.
std::string progress() {
    constexpr int wave = 95700, turn = 95701;
    const int waves = IFrameBattle::current() ? IFrameBattle::current()->mode().waves : 1;
    auto text = waves > 1 ? fmt::format("{} {}/{}  ", GetString(wave), std::max(battle().MemNowWave, 1), waves) : "";
    return battle().MemNowTurn > 0 ? fmt::format("{}{} {}", text, GetString(turn), battle().MemNowTurn) : text;
}

bool onlyArenaSpeed() {
    return battle().is(eMapType::Guild) || battle().is(eMapType::Warfare) || battle().is(eMapType::Raid);
}

// The arena, sieges, raids, battles of guilds and the first battle bring no gold.
bool countsGold() {
    return !battle().is(eMapType::Arena) && !onlyArenaSpeed() && guildService() == DUNGEON_TYPE::none &&
           !battle().firstBattle;
}
}

struct CGUIBattleControl::Corners {
    struct : Piece {
        Ref<Label> MemMapName = at("TopBar/dungeonname");
        Ref<Label> progress = at("TopBar/progress");
    } left;
    Piece right;
    Switch MemAutoBtn, MemSpeedBtn, MemAutoDun;
    CoinCounter gold, eventCoins;
    bool fast = false;

    Corners() {
        left.put(INGUIWinMgr::GetAnchorObject("battle_topleft", hudCamera, eSide::TopLeft));
        right.put(INGUIWinMgr::GetAnchorObject("battle_topright", hudCamera, eSide::TopRight));
        MemAutoBtn.put(right.at("Grid/1Auto"));
        MemSpeedBtn.put(right.at("Grid/2ToFast"));
        MemAutoDun.put(right.at("Grid/3re"));
        gold.put(right.at("gold"));
        eventCoins.put(right.at("Event"));
    }

    void runFast(bool on) {
        MemSpeedBtn.set(fast = on);
        battle().setSpeed(on ? battle().MAX_SPEED : battle().NORMAL_SPEED);
    }
};

CGUIBattleControl::CGUIBattleControl() = default;
CGUIBattleControl::~CGUIBattleControl() = default;

void CGUIBattleControl::Start() {
    allHidden = decided = reported = false;
    windows().Create(talkWindow, "QuestNPCTalk", 1, eSide::Center, Common::eWinType::Popup, false);
    if (!battle().is(eMapType::Raid)) windows().OpenWindow(topBar());  // a raid shows the time in the boss's panel
    corners = std::make_unique<Corners>();
    corners->left.MemMapName->text(title());
    corners->left.at("TopBar")->show(!battle().firstBattle);  // the first battle has its "Skip" button there
    corners->gold.show(countsGold());
    corners->eventCoins.show(IFrameBattle::current() && IFrameBattle::current()->mode().eventCoins);
    bindButtons();

    MemBattleBtmRit = std::make_unique<CGUIBattleBottomRight>();
    MemBattleBtmRit->MemWin = INGUIWinMgr::GetAnchorObject("Battle_BottomRight", hudCamera, eSide::BottomRight);
    MemBattleBtmRit->Init();
    updateVisibility();
}

void CGUIBattleControl::bindButtons() {
    auto& hud = *corners;
    hud.MemAutoDun.show(battle().MemMecro && !battle().is(eMapType::Guild));
    hud.MemAutoDun.set(battle().MemMecro);
    hud.MemAutoDun.onClick([&hud] {
        battle().SetMecro(!battle().MemMecro);
        hud.MemAutoDun.set(battle().MemMecro);
    });

    if (battle().MemMecro) Prefs::set("AutoSkill", 1);
    const bool locked = !IFrameBattle::current()->mode().allowsManualPlay;
    hud.right.at("Grid/1Auto/img/Lock")->show(locked);
    hud.MemAutoBtn.set(CBattleManager::automatic());
    hud.MemAutoBtn.onClick([&hud, locked] {
        if (locked) {
            tween(*hud.right.at("Grid/1Auto/img/Lock")).shake({8, 4, 0}, 0.4f).real();
            return Click::Ignored;
        }
        // "Skip" lies over this button in the first battle. A tap too many must not turn on automatic play.
        if (battle().firstBattle && !battle().MemNowTurn) return Click::Ignored;
        toggle("AutoSkill");
        hud.MemAutoBtn.set(isOn("AutoSkill"));
        CSkillManager::GetInst().MemReserveManual.reset();
        return Click::Done;
    });

    const bool arenaSpeed = onlyArenaSpeed();
    battle().NORMAL_SPEED = arenaSpeed ? CBattleManager::ARENA_SPEED : CBattleManager::BATTLE_SPEED;
    hud.MemSpeedBtn.show(!arenaSpeed);
    hud.runFast(isOn("Speed") && !battle().is(eMapType::Arena));
    hud.MemSpeedBtn.onClick([&hud] {
        hud.runFast(!hud.fast);
        Prefs::set("Speed", hud.fast ? 1 : 0);
    });

    hud.right.at("TopBar/Chat")->show(!battle().firstBattle);
    hud.right.at("TopBar/Chat")->onClick(opens("CGUIChatting"));
    hud.right.at("Grid/0Pause")->onClick([] {
        constexpr auto pauseWindow = "CGUIBattleStopWin";
        if (windows().find(pauseWindow)) battle().halt(CBattleManager::pause, true);  // only this window resumes it
        windows().OpenWindow(pauseWindow);
    });
}

void CGUIBattleControl::CreateBattleStopBtn(OnClick click) {
    MemAttackStopBtn = INGUIWinMgr::GetAnchorObject("battlestopbtn", 0);
    if (!MemAttackStopBtn) return;
    MemAttackStopBtn->child("Button")->onClick([this, click = std::move(click)](Object& button) {
        click(button);
        MemAttackStopBtn->show(false);
    });
    MemAttackStopBtn->show(false);
}

void CGUIBattleControl::Update() {
    countDown();
    if (!corners) return;
    MemBattleBtmRit->Update();
    corners->gold.Update();
    corners->eventCoins.Update();
    corners->left.progress->text(progress());
}

void CGUIBattleControl::Release() {
    if (!corners) return;
    MemBattleBtmRit->Destroy();
    MemBattleBtmRit->MemWin->destroy();
    corners->left.object().destroy();
    corners->right.object().destroy();
    MemBattleBtmRit.reset();
    corners.reset();
}

Object& CGUIBattleControl::topLeft() const { return corners->left.object(); }

// Parts that hide() and hideBars() have hidden stay hidden after hideAll(false).
void CGUIBattleControl::updateVisibility() {
    if (!corners) return;
    for (auto* corner : {&corners->left.object(), &corners->right.object()}) corner->show(!allHidden && !decided);
    MemBattleBtmRit->MemWin->show(!allHidden && !decided && !battle().isSiege());  // a siege takes no commands
    for (auto* name : {topBar(), "CGUIBattle_BottomLeft_Turn"})
        if (auto* bar = windows().find(name)) bar->MemWin->show(!allHidden && !reported);
}

bool CGUIBattleControl::IsTalk() const { return !windows().isOpen(talkWindow); }

void CGUIBattleControl::SetSkillData(std::int64_t key) {
    if (MemBattleBtmRit) MemBattleBtmRit->SetSkillData(key);
}

void CGUIBattleControl::OpenGuideAttack(bool on) {
    if (MemBattleBtmRit) MemBattleBtmRit->OpenGuideAttack(on);
}

void CGUIBattleControl::GoBattleFriend() {
    if (MemBattleBtmRit) MemBattleBtmRit->MemFriendBtn->show(false);
}

void CGUIBattleControl::SetMoney(vec3 from, int amount) {
    if (corners) corners->gold.collect(from, amount);
}

void CGUIBattleControl::SetEventCoin(vec3 from, int amount) {
    if (corners) corners->eventCoins.collect(from, amount);
}

void CGUIBattleControl::AddEventNum() {
    if (corners) corners->eventCoins.add(1);
}
