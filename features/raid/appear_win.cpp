#include "battle/effects/effect_manager.h"
#include "data/tables.h"
#include "engine/animator.h"
#include "features/raid/raid_data_manager.h"
#include "features/raid/requests.h"
#include "ui/exit_manager.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
// Opens when a won stage has woken a beast. The beast appears, then its name, and then the buttons, one of which leads
// to the raids.
class CGUIRaidAppearWin : public INGUIWin {
    Ref<Object> MemModel = at("Model"), MemEffect = at("jfx-appear@raid_name");
    Ref<Label> MemName = at("jfx-appear@raid_name/raid_boss_name/boss_name");
    Ref<Object> MemOKBtn = at("Button_OK"), MemJoinBtn = at("Button_Join");

    void Init() override {
        closeOn(MemOKBtn);
        MemJoinBtn->onClick([this] {
            SendGetRaidBossList();
            windows().ClouseWindow(MemClassName);
        });
    }

    void Open() override {
        for (auto& child : MemModel->children()) child->destroy();
        for (auto* part : {&MemEffect, &MemOKBtn, &MemJoinBtn}) (*part)->show(false);
        const auto* beast = tables().GetMercenaryData(raids().GetRaidBossID);
        MemName->text("Lv.", raids().GetRaidBossLevel, " ", beast ? beast->MemName.localized() : "");
        CExitManager::GetInst().SetCloseFlag(true);
        MemWin->start(StartRaidAppear(beast ? "ui_" + std::string(beast->MemEName) : ""));
    }

    Routine StartRaidAppear(std::string figure) {
        if (!figure.empty()) spawnEffect(figure, *MemModel);
        co_await until{[this] { return isNearlyOver(MemModel); }};
        MemEffect->show();
        co_await until{[this] { return isNearlyOver(MemEffect); }};
        MemOKBtn->show();
        MemJoinBtn->show();
        CExitManager::GetInst().SetCloseFlag(false);
    }

    static bool isNearlyOver(const Ref<Object>& moving) {
        const auto* clips = moving ? moving->find<Animator>() : nullptr;
        return !clips || clips->progress() > 0.9f;
    }

    void Close() override {
        raids().GetRaidBossID = raids().GetRaidBossLevel = 0;
        CExitManager::GetInst().SetCloseFlag(false);
    }
};

const WindowClass<CGUIRaidAppearWin> known{"CGUIRaidAppearWin"};
}
