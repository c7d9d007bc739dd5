#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/battle_hud.h"
#include "battle/result/battle_exit.h"
#include "player/game_setting_mgr.h"
#include "ui/images_icon.h"
#include "ui/window_manager.h"

using Common::eGameSettingType;

namespace {
// Pauses the battle. The player can continue, switch the close-ups and cut-ins of skills on or off, or give up.
class CGUIBattleStopWin : public INGUIWin {
    Ref<UIImagesIcon> MemOptionBtn = at("Btns/Option_Btn");
    Ref<Label> MemOptionText = at("Btns/Option_Btn/Label");
    Ref<Object> hint = at("Btns/Hint");
    Ref<Label> hintText = at("Btns/Hint/Label");
    bool isLeaving = false;

    void Init() override {
        closeOn(at("Btns/Continue_Btn"));
        at("Btns/Exit_Btn")->onClick([this] { giveUp(); });
        MemOptionBtn->onClick([this] {
            CGameSettingMgr::GameOptionValueSave(eGameSettingType::eCamera, closeUpsAreOn() ? 2 : 1);
            showOption();
        });
    }

    void Open() override {
        battle().halt(CBattleManager::pause, true);
        showHint();
        showOption();
    }

    void Close() override { battle().halt(CBattleManager::pause, false); }
    void Appear(bool on) override { MemWin->show(on || isLeaving); }  // visible until the battle has faded out

    // Repeats the stage's rule. In a raid, warns of what giving up costs.
    void showHint() {
        constexpr int aboutRaids = 96805;
        const auto text = battle().is(Common::eMapType::Raid) ? std::string(GetString(aboutRaids)) : stageRule();
        hint->show(!text.empty());
        hintText->text(text);
    }

    static bool closeUpsAreOn() { return CGameSettingMgr::GetGameSettingValue(eGameSettingType::eCamera) == 1; }

    void showOption() {
        MemOptionText->showText(closeUpsAreOn() ? 1654 : 1655);
        MemOptionBtn->sellectIconNum(closeUpsAreOn());
    }

    // A battle that is decided has already sent its result, so no defeat is reported for it.
    void giveUp() {
        auto* frame = IFrameBattle::current();
        if (frame) frame->giveUp(!frame->IsEndGame() && !frame->MemSendBattleRewardReq).go();
        isLeaving = frames().ChangingScene();
        windows().ClouseWindow(MemClassName);
        dungeonRun().SelectFriend.reset();
    }
};

const WindowClass<CGUIBattleStopWin> known{"CGUIBattleStopWin"};
}

std::string stageRule() {
    const auto* frame = IFrameBattle::current();
    const auto* stage = tables().GetDungeonBaseData(dungeonRun().SelectDungeon);
    if (!frame || !stage || stage->Type != frame->mode().type) return {};
    // In the tower, this text names the prize. The first battle isn't about what the text of its stage says.
    if (stage->Type == Common::eMapType::Tower || battle().firstBattle) return {};
    return std::string(stage->Story.localized());
}

void uncoverBattle() {
    for (auto* window : {"CGUIBattleStopWin", "CGUIHelp", "CGUIChatting", "CChatNamePopup"})
        windows().ClouseWindow(window);
}
