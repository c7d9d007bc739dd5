#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/engine/report.h"
#include "battle/hud/battle_control.h"
#include "battle/rules/buffs.h"
#include "battle/rules/turn_order.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/guild_battle/requests.h"
#include "net/notice.h"
#include "ui/frame_load.h"
#include "ui/window_manager.h"

namespace {
// The debuff on the attackers in each zone; 0: there is none. Values are in hundredths of a percent.
struct ZoneBuff {
    std::uint32_t buff = 0;
    std::array<int, 2> values{};
};
constexpr std::uint32_t bleeding = 1, poison = 2, binding = 4, fear = 6, burning = 7, blindness = 9;
constexpr ZoneBuff zoneBuffs[GuildBattle::zones] = {
    {}, {Buff::frost}, {poison}, {binding}, {blindness, {1000}}, {}, {burning}, {fear, {2000, 2000}}, {bleeding}, {}};

// The player's team fights for a zone. Its defenders keep their wounds from earlier fights.
class CFrameGuildBattle : public IFrameBattle {
    Mode choose() override {
        const auto& defence = guildBattle().MemDefenceInfo;
        const auto* stage = CGuildBattleManager::stageOf(guildBattle().MemMapIdx);
        guildBattle().MemACKPacket = false;
        dungeonRun().SelectFriend.reset();
        return {.type = Common::eMapType::Guild,
                .slot = Common::eFormationSlot::GuildBattleAtt,
                .hud = &CGUIBattleControl::GetInst(),
                .music = "1_GongSeongJeon_L1",
                .turnBar = false,
                .disconnectPolicy = DisconnectPolicy::askPlayer,
                .title = std::string(stage ? stage->DungeonName.localized() : ""),
                .opponent = {defence.Soldier, defence.board_type, defence.board_Level}};
    }

    // The defenders already stand in the zone instead of walking in.
    void setUp() override {
        LoadBattle();
        LoadOpponent(mode().opponent.soldiers, true);
    }

    // Shows the attackers' battle cry before they walk in. It closes when the battle is paused, since it would cover
    // the pause window.
    Routine opening() override {
        constexpr auto battleCry = "CNGUIMonologueWin";
        windows().OpenWindow(battleCry, 0);
        co_await until{[time = 0.f]() mutable {
            const bool gone = !windows().waiting(battleCry) && !windows().isOpen(battleCry);
            return (time += Clock::realDt()) > 3 || gone || Clock::speed() == 0;
        }};
        windows().SingletonWindowClear(battleCry);
    }

    bool fightBegins() override {
        const auto& zoneBuff = zoneBuffs[guildBattle().MemMapIdx];
        if (zoneBuff.buff) CBuffManager::SetGuildBattleBuff(battle(), zoneBuff.buff, zoneBuff.values);
        return true;
    }
    void turnBegins() override {
        CBuffManager::StartTurnBuff_GuildBattle(battle(), CTurnManager::GetNowTurnType(battle()));
    }

    void report(Occupy type, std::vector<std::int32_t> hp) {
        SendGuildBattleOccupy(guildBattle().MemMapIdx, type, std::move(hp));
        markResultSent();
    }

    Routine win() override {
        report(Occupy::won, {});
        co_return;
    }

    Routine lose() override {
        std::vector<std::int32_t> hpLeft;
        for (const auto key : guildBattle().MemDefenceInfo.order)
            if (const auto* one = battle().find(key)) hpLeft.push_back(Report::percentLeft(*one));
        report(Occupy::lost, std::move(hpLeft));
        hud().hide();
        uncoverBattle();
        co_return;
    }

    void StartBattleReward() override {
        const bool won = outcome == Outcome::won;
        answered = true;
        battle().setSpeed(1);
        if (battle().MemVibration) Device::vibrate();
        if (!won) FModManager::GetInst().PlaySoundUI(6003);
        windows().OpenWindow(won ? "CGuildBattleVictory" : "CGuildBattleLose");
    }

    void leaveWithoutResult() override {
        CPopupManager::GetInst().ClosePopup();  // the refusal's popup, which would stay open in the next scene
        giveUp(false).go();
    }
    BattleExit giveUp(bool) override { return {.town = Common::eReturnTown::GuildBattle}; }
    bool resumed(bool) override { return true; }  // no pause: the guild battle goes on

    void Update() override {
        IFrameBattle::Update();
        // hasJustEnded() may have returned true in the town already, while the team was setting out.
        dayIsOver |= guildBattle().hasJustEnded() || guildBattle().endWasAnnounced();
        if (dayIsOver && !CPopupManager::GetInst().popup() && !frames().ChangingScene()) sendToTown();
    }

    // Ends a fight when the day's guild battle is over. The fight is not reported. If a reconnect closes the notice, it
    // is shown again.
    void sendToTown() {
        answered = true;
        if (!IsEndGame()) outcome = Outcome::lost;
        battle().halt(CBattleManager::pause, true);
        fatalNotice(1446, 2624, 1448, [] {
            CPopupManager::GetInst().ClosePopup();
            frames().ChangeSceneClass<CFrameLoad_Town>(Common::eSceneID::Frame_Load);
        });
    }

    bool dayIsOver = false;
};

const FrameClass<CFrameGuildBattle> known{Common::eSceneID::Frame_GuildBattle};
}
