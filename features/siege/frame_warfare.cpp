#include "features/siege/frame_warfare.h"

#include "app/scene_loading_manager.h"
#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/effects/trigger_manager.h"
#include "battle/effects/warfare_formation.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/report.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "battle/hud/warfare_control.h"
#include "battle/loading.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/literal.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "features/dungeon/requests.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "player/game_setting_mgr.h"
#include "player/town_unit_manager.h"
#include "ui/window_manager.h"

using enum Common::eSceneEffectType;

namespace {
const CMatchDataAll& opponent() { return sieges().GetDefensePlayerData(); }

Object* placePart(const std::string& part) {
    const auto* resource =
        Assets::builtin<Object>(fmt::format("warfare/{}/{}", opponent().defends ? "DEF" : "ATK", part));
    if (!resource) return nullptr;
    auto& object = resource->copy(World::root());
    object.name(part + "(Clone)");
    object.turn(resource->turn());
    object.scale(resource->scale());
    return &object;
}

// Creates the town. This must happen before the battle starts, since the battle then looks up the fighters' places in
// it. With few effects (setting 2), a plain background replaces the sky, and the ornaments are hidden.
void buildTown() {
    auto* sky = placePart("Sky Dome");
    auto* wall = placePart("SiegeWall");
    placePart("FormationSetting_1");
    if (wall) applyMapLight(*wall);
    CGUIWarfareControl::GetInst() = {};
    CGUIWarfareControl::GetInst().MemWarWall = wall;
    CGUIWarfareControl::GetInst().MemWarSky = sky;
    auto* plain = World::find("UI Root/Background");
    if (!sky || !wall || !plain) return;
    // The plain background, which close-ups show too, is drawn by day. It gets the sky and land of this siege, since
    // the player's own town is besieged by night.
    for (const auto& [part, model] : {std::pair("Sky", sky), std::pair("Ground", wall)})
        plain->child(part)->get<Picture>()->name(model->child(part)->get<Picture>()->name());
    if (CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eEffect) != 2) return;
    sky->destroy();  // if only hidden, a cut-in would show it again
    plain->show();
    for (auto* ornament : {"Weather", "yfx_siege@smoke1", "hfx-3021p", "Ch"})
        if (auto* one = wall->child(ornament)) one->show(false);
}

void placeEngine(SiegeRules::Side side, std::uint32_t code, std::int64_t key, int slot, int enchant) {
    auto& factory = CCharMngr::GetInst();
    side == SiegeRules::Side::Siege ? factory.CreateSiege(code, key, slot, enchant)
                                    : factory.CreateGarrison(code, key, slot, enchant);
}

void placeEngines() {
    using enum SiegeRules::Side;
    // In a battle, each fighter needs a key. These are higher than those of any soldier.
    constexpr auto last = std::numeric_limits<std::int64_t>::max();
    constexpr std::int64_t ownKeys = last - 50000, otherKeys = last - 100000;
    const bool defends = opponent().defends;
    const auto own = defends ? Garrison : Siege, others = defends ? Siege : Garrison;
    auto& town = CTownUnitManager::GetInst();
    for (int slot = 0; const int number : town.slots(own)) {
        const auto engine = town.unit(own, number);
        if (engine.UnitID) placeEngine(own, engine.UnitID, ownKeys + slot, slot, engine.Enchant);
        ++slot;
    }
    for (int i = 0; auto& engine : defends ? opponent().ATK_DuelUserUnit : opponent().DEF_DuelUserUnit) {
        if (engine.UnitCode > 0)
            placeEngine(others, engine.UnitCode, otherKeys + i, engine.FormationNum, engine.Enchant);
        ++i;
    }
}

const FrameClass<CFrameWarfare> known{Common::eSceneID::Frame_Warfare};
}

IFrameBattle::Mode CFrameWarfare::choose() {
    dungeonRun().SelectFriend.reset();
    buildTown();
    const auto& other = opponent().DuelUserData;
    return {.type = Common::eMapType::Warfare,
            .slot = Common::eFormationSlot::TownAtt,
            .hud = &CGUIBattleControl::GetInst(),
            .music = "1_GongSeongJeon_L1",
            .allowsManualPlay = false,
            .waitsForHits = false,
            .pausesAtEnd = false,
            .pausesWhenAway = false,
            .disconnectPolicy = DisconnectPolicy::returnToLobby,
            .besiegers = opponent().defends ? Common::Enemy : Common::Ally,
            .title = "vs " + literal(other.PlayerName),
            .opponent = {other.DuelUserSoldier, other.FormationTap, other.FormationLevel}};
}

void CFrameWarfare::setUp() {
    LoadBattle();
    LoadOpponent(opponent().DuelUserData.DuelUserSoldier);
    placeEngines();
}

// In each turn, the engines fire before the soldiers act.
bool CFrameWarfare::beforeActions() {
    if (engines == Engines::loaded) {
        engines = Engines::firing;
        run(fireEngines());
    }
    return engines == Engines::done;
}

Routine CFrameWarfare::fireEngines() {
    const auto ready = [] { return battle().pace.IsState(); };
    for (const auto side : {Common::Ally, Common::Enemy}) {
        battle().StartWeapon(side);
        battle().pace.TargetStart_Warfare(side);
        co_await until{[=] { return ready() && battle().AttackWeapon(side) && !battle().IsAction_Warfare(); }};
        battle().pace.EndActionStart(false, false);
        co_await until{[=] { return ready() && !battle().IsAction(); }};
        co_await seconds(1.5f);
        CWarfareFormation::GetInst().EndWeaponCamera();
        battle().pace.EndATK_Warfare();
    }
    engines = Engines::done;
}

// The end

int CFrameWarfare::stars() const {
    const auto fallen = std::ranges::count_if(battle().MemCharData, [](auto* one) {
        return one->team() == Common::Ally && one->isSoldier() && !one->alive();
    });
    return std::max(3 - static_cast<int>(fallen), 1);
}

void CFrameWarfare::report(bool won) {
    FModManager::GetInst().PlaySoundUI(won ? 6007 : 6003);
    SendWarfareRewardReq(won, 0);
    MemSendBattleRewardReq = true;
    hud().hideBars();
    scoreBefore = static_cast<int>(sieges().MemScore);
}

BattleExit CFrameWarfare::giveUp(bool running) {
    if (running) SendWarfareRewardReq(false, 0);
    return {Common::eReturnLobby::GoLobby};
}

BattleExit CFrameWarfare::giveUpOffline() {
    SendWarfareRewardReq(false, 1);
    return {Common::eReturnLobby::GoLobby};
}

void CFrameWarfare::StartBattleReward(const C2G_SIEGE_ENDBATTLE_ACK& ack) {
    auto before = holdingsBefore(Common::eSceneID::Frame_Warfare);
    result = {.honor = ack.ChangeHonor - before.honor, .score = ack.ChangeScore - scoreBefore, .stars = stars()};
    for (auto& stack : ack.ChangeMaterialItem)
        if (const auto* item = stack.item_pk ? tables().GetBaseItem(stack.item_code) : nullptr)
            result.materials.push_back({item->IconNumber, stack.itemcount - before.stones[stack.item_pk]});
    answered = true;
    battle().setSpeed(1);
    hud().hide();
}

void CFrameWarfare::surrender() {
    if (auto* flags = CGUIWarfareControl::GetInst().MemWarWall->child("Surrender")) flags->show();
    CWarfareFormation::GetInst().playFallCamera();
    overlay().show(false);
}

// Shows the winners after a white flash.
Routine CFrameWarfare::win() {
    battle().setSpeed(1);
    report(true);
    SendDunPlayInfo(Report::siege, 0, Report::deadCount(Common::Enemy));
    const bool conquered = mode().besiegers == Common::Ally;
    if (conquered) surrender();
    co_await until{[this] { return answered; }};
    if (conquered) co_await seconds(1.5f);

    auto& curtain = CSceneLoadingManager::GetInst();
    curtain.FadeOutStart_W(FideInOut, conquered ? 2 : 0);
    co_await until{
        [] { return CSceneLoadingManager::GetInst().GetFadeState() == Common::eFadeID::FI_FadeOutComplate; }};
    celebrate();
    CSceneLoadingManager::GetInst().FadeInStart_W(FideInOut, 1);
    co_await seconds(2);
    windows().OpenWindow("CGUISiegeUI_Win", result);
}

void CFrameWarfare::celebrate() {
    overlay().show(false);
    CWarfareFormation::GetInst().showWinners();
    CTriggerManager::cheer();
}

Routine CFrameWarfare::lose() {
    report(false);
    co_await until{[this] { return answered; }};
    windows().OpenWindow("CGUISiegeUI_Lose", result);
}
