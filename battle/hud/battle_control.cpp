#include "battle/hud/battle_control.h"

#include "battle/dungeon_run.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/coin_counter.h"
#include "battle/hud/countdown.h"
#include "battle/hud/skill_panel.h"
#include "battle/hud/switch.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/literal.h"
#include "engine/prefs.h"
#include "features/guild/guild_battle_manager.h"
#include "features/guild/hollin_data_manager.h"
#include "features/lobby/lobby_button.h"
#include "features/quest/event_manager.h"
#include "features/special/burning_crusade_manager.h"
#include "net/server_manager.h"
#include "player/soldier_data_manager.h"
#include "tutorial/tutorial_manager.h"
#include "ui/exit_manager.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using Common::eMapType;
using Common::eSide;

namespace {
constexpr int hudCamera = 6;

DUNGEON_TYPE guildService() { return HollinDataManager::GetInst().DungeonGuildRaid; }

bool stored(const char* choice) { return Prefs::get(choice, 0) != 0; }
void toggle(const char* choice) { Prefs::set(choice, stored(choice) ? 0 : 1); }

const char* topBar() { return battle().is(eMapType::Hell) ? "CGUIBattle_Top" : "CGUIBattle_Top1"; }

const DungeonBase* stage() {
    const auto id = battle().is(eMapType::Guild) ? 6000100 + 100 * CGuildBattleManager::GetInst().MemMapIdx
                                                 : static_cast<int>(dungeonRun().SelectDungeon);
    return tables().GetDungeonBaseData(id);
}

std::string title() {
    constexpr int guildHunt = 12, guildRaid = 13;
    if (guildService() != DUNGEON_TYPE::none)
        return CStringManager::GetInst().GetHollinString(guildService() == DUNGEON_TYPE::guild ? guildHunt : guildRaid);
    if (const auto* frame = IFrameBattle::now(); frame && !frame->mode().title.empty()) return frame->mode().title;
    if (battle().is(eMapType::Hell))
        return "VS " + literal(CBurningCrusadeManager::GetInst().MemBCEnemyData.UserData.nickname.value_or(""));
    return stage() ? std::string(stage()->DungeonName.now()) : "";
}

// "Wave 2/3  Turn 4", as far as there is something to tell.
std::string progress() {
    constexpr int wave = 95700, turn = 95701;
    const int waves = IFrameBattle::now() ? IFrameBattle::now()->mode().waves : 1;
    auto told = waves > 1 ? fmt::format("{} {}/{}  ", GetString(wave), std::max(battle().MemNowWave, 1), waves) : "";
    return battle().MemNowTurn > 0 ? fmt::format("{}{} {}", told, GetString(turn), battle().MemNowTurn) : told;
}

bool goldDrops() {
    return !battle().is(eMapType::Arena) && !battle().is(eMapType::Guild) && guildService() == DUNGEON_TYPE::none;
}

bool eventCoinsDrop() {
    return events().MemAncientCoin && CExitManager::GetInst().CheckTutorial() && stage() &&
           stage()->Type == eMapType::Normal;
}

float normalSpeed() {
    using enum Common::eTutorial;
    const auto step = CGUITutorialMgr::GetInst().MemTutorialState;
    const bool brisk =
        battle().is(eMapType::Guild) || step == Battle || step == Battle_FriendSummon || step == Auto_Battle;
    return brisk ? CBattleManager::ARENA_SPEED : CBattleManager::BATTLE_SPEED;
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
        MemSpeedBtn.set(on);
        battle().setSpeed(on ? CBattleManager::MAX_SPEED : battle().NORMAL_SPEED);
    }
};

CGUIBattleControl::CGUIBattleControl() = default;
CGUIBattleControl::~CGUIBattleControl() = default;

void CGUIBattleControl::Start() {
    veiled = decided = reported = false;
    DungeonTalks::prepare();
    windows().OpenWindow(topBar());
    corners = std::make_unique<Corners>();
    corners->left.MemMapName->text(title());
    corners->left.at("TopBar")->show(!battleLesson().runs());  // the way to skip it stands there
    corners->gold.show(goldDrops());
    corners->eventCoins.show(eventCoinsDrop());
    bindButtons();
    if (battle().is(eMapType::Normal) || battle().is(eMapType::Boss) || battle().is(eMapType::Hell)) offerSkip();

    MemBattleBtmRit = std::make_unique<CGUIBattleBottomRight>();
    MemBattleBtmRit->MemWin = INGUIWinMgr::GetAnchorObject("Battle_BottomRight", hudCamera, eSide::BottomRight);
    MemBattleBtmRit->Init();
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
    hud.MemAutoBtn.set(stored("AutoSkill"));
    hud.MemAutoBtn.onClick([&hud] {
        if (battleLesson().TutorialState == Common::BattleTutorial::eAUTO_END) battleLesson().ActionAuto();
        toggle("AutoSkill");
        hud.MemAutoBtn.set(stored("AutoSkill"));
        CSkillManager::GetInst().MemReserveManual.reset();
    });

    battle().NORMAL_SPEED = normalSpeed();
    hud.MemSpeedBtn.show(!battle().is(eMapType::Guild));
    hud.runFast(stored("Speed") && !battle().is(eMapType::Arena));
    hud.MemSpeedBtn.onClick([&hud] {
        toggle("Speed");
        hud.runFast(stored("Speed"));
    });

    hud.right.at("TopBar/Chat")->show(!battleLesson().runs());
    hud.right.at("TopBar/Chat")->onClick(openChat);
    hud.right.at("Grid/0Pause")->onClick([] {
        constexpr auto pauseWindow = "CGUIBattleStopWin";
        if (windows().find(pauseWindow)) battle().halt(CBattleManager::pause, true);  // only that lets it go on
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

// What is hidden for good stays so when a veil lifts.
void CGUIBattleControl::reveal() {
    if (!corners) return;
    for (auto* corner : {&corners->left.object(), &corners->right.object(), &*MemBattleBtmRit->MemWin})
        corner->show(!veiled && !decided);
    for (auto* name : {topBar(), "CGUIBattle_BottomLeft_Turn"})
        if (auto* bar = windows().find(name)) bar->MemWin->show(!veiled && !reported);
}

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

// The lessons

void CGUIBattleControl::TopOptionBtnAtive(bool on) {
    if (corners) corners->MemAutoBtn.show(on);
}

void CGUIBattleControl::TopSpeedBtnAtive(bool on) {
    if (corners) corners->MemSpeedBtn.show(on);
}

// It only looks switched: the lesson stores the choice.
void CGUIBattleControl::Tutorial_2ToFastBtn() {
    if (!corners) return;
    corners->MemAutoBtn.set(!stored("AutoSkill"));
    CSkillManager::GetInst().MemReserveManual.reset();
    MemBattleBtmRit->Tutorial_AutoBtnActiveSetting();
    CGUITutorialMgr::GetInst().AutoBattleProcess(3);
}

void CGUIBattleControl::offerSkip() {
    MemSkipBtn = &Assets::builtin<Object>("Prefab/UIIntroSkip")->copy(*INGUIWinMgr::anchor(0, eSide::TopLeft));
    MemSkipBtn->show(false);
    if (!battleLesson().runs()) return;
    MemSkipBtn->child("SkipBtn")->onClick([this] {
        CPopupManager::GetInst().OpenPopup({.MemTitle = GetString(854),
                                            .MemBody = GetString(4924),  // skip this story?
                                            .MemOktext = GetString(836),
                                            .MemCancletext = GetString(842),
                                            .MemOkdelegate = [this] { SkipOK(); }});
    });
}

// The frame leaves when the server has answered.
void CGUIBattleControl::SkipOK() {
    CPopupManager::GetInst().ClosePopup();
    server().SendTutorial(2);
    roster().SetFormation(Common::eFormationSlot::Dungeon, {Define::FRIEND});
    if (auto* camera = director().MemCamChr.get()) camera->object().place(camera->object().place() + vec3(10000, 0, 0));
    for (auto side : {eSide::Top, eSide::TopLeft, eSide::TopRight}) INGUIWinMgr::anchor(hudCamera, side)->show(false);
}
