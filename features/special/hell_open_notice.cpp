#include "features/dungeon/dungeon_data_mgr.h"
#include "features/item/growth/growth_effect.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

namespace {
// Announces that a hell stage has opened, and offers to go there. Only HellDungeonOpenEffect opens it, which the game
// doesn't call.
class CGUIHellDungeonOpenEftWin : public INGUIWin {
    Ref<Object> MemEftObj = at("sfx-ui@helldungeon");
    Running announcing;

    void Open() override {
        announcing.stop();
        MemEftObj->show(false);
        announcing = MemWin->start(announce());
    }

    void Close() override { dungeons().MemHellOpen = true; }

    Routine announce() {
        co_await seconds(2);
        co_await playToEnd(*MemEftObj);
        // If another popup is open, the one below would replace it or be refused.
        co_await until{[] { return !CPopupManager::GetInst().popup(); }};
        MemEftObj->show(false);
        CPopupManager::GetInst().OpenPopup({.MemTitle = GetString(854),
                                            .MemBody = GetString(855),
                                            .MemOktext = GetString(856),
                                            .MemCancletext = GetString(842),
                                            .MemOkdelegate = [this] { EnterBtn(); },
                                            .MemCancledelegate = [this] { leave(); }});
    }

    void EnterBtn() {
        windows().OpenWindow("CGUINormalDungoen", dungeons().OpenHellDungeonID, 1);
        leave();
        if (windows().isOpen("CNGUIQuestNotice")) windows().ClouseWindow("CNGUIQuestNotice");
    }

    void leave() {
        CPopupManager::GetInst().ClosePopup();
        windows().ClouseWindow(MemClassName);
    }
};

const WindowClass<CGUIHellDungeonOpenEftWin> known{"CGUIHellDungeonOpenEftWin"};
}
