#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/engine/report.h"
#include "battle/result/way_out.h"
#include "features/raid/requests.h"
#include "features/siege/requests.h"
#include "net/server_manager.h"
#include "title/game_setting_mgr.h"
#include "ui/images_icon.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;
using Common::eGameSettingType;
using Common::eMapType;

namespace {
class CGUIBattleStopWin : public INGUIWin {
    Ref<UIImagesIcon> MemOptionBtn = at("Btns/Option_Btn");
    Ref<Label> MemOptionText = at("Btns/Option_Btn/Label");

    void Init() override {
        closeOn(at("Btns/Continue_Btn"));
        at("Btns/Exit_Btn")->onClick([this] { giveUp(); });
        MemOptionBtn->onClick([this] {
            CGameSettingMgr::GameOptionValueSave(eGameSettingType::eCamera, cameraMoves() ? 2 : 1);
            showOption();
        });
    }

    void Open() override {
        battle().halt(CBattleManager::pause, true);
        showOption();
    }

    void Close() override { battle().halt(CBattleManager::pause, false); }

    static bool cameraMoves() { return CGameSettingMgr::GetGameSettingValue(eGameSettingType::eCamera) == 1; }

    void showOption() {
        MemOptionText->say(cameraMoves() ? 1654 : 1655);
        MemOptionBtn->sellectIconNum(cameraMoves());
    }

    // A battle that is decided has made its own report, though the answer may still be on its way.
    void giveUp() {
        auto* frame = IFrameBattle::now();
        const bool running = frame && !frame->IsEndGame() && !frame->MemSendBattleRewardReq;
        if (running && !frame->reportFlight()) report();
        const auto own = frame ? frame->mode().wayBack : std::nullopt;
        const auto way = own ? WayOut{*own} : wayOut(running);
        if (way.toTown) navi().MemReturnTwon = Common::eReturnTown::GuildBattle;
        way.take();
        if (battle().MemBattleType <= eMapType::Hell || battle().is(eMapType::Event))
            dungeons().BattleEnd = dungeons().DungeonClearEffectStart();
        windows().ClouseWindow(MemClassName);
        dungeonRun().SelectFriend.reset();
    }

    static void report() {
        switch (battle().MemBattleType) {
            case eMapType::Guild:
            case eMapType::Hell: return;
            case eMapType::Warfare: return SendWarfareRewardReq(0, 0, 0, 0, 0);
            case eMapType::Raid: return SendRaidBattleEnd(0);
            default:
                if (!battle().is(eMapType::Tower) || WayOut::towerOrGuild() == DestinyTower) Report::defeat();
        }
    }

    static WayOut wayOut(bool running) {
        switch (battle().MemBattleType) {
            case eMapType::Tower: return {WayOut::towerOrGuild()};
            case eMapType::Dailly: return {GoWeek};
            case eMapType::Warfare:
            case eMapType::Raid: return {GoLobby};
            case eMapType::Guild: return {.toTown = true};
            case eMapType::Hell: return {HellNowStage};
            default:
                if (running && WayOut::dungeonKind() == eMapType::Event) return {GoLobby};
                return {running && WayOut::dungeonKind() == eMapType::Hell ? HellNowStage : NowStage};
        }
    }
};

const WindowClass<CGUIBattleStopWin> known{"CGUIBattleStopWin"};
}
