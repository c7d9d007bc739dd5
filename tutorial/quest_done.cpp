#include "app/sound_manager.h"
#include "ui/window_manager.h"

namespace {
// The guide says that a quest is done. A touch leads to its reward.
class CGUITutorialNPCTalk : public INGUIWin {
    Ref<Label> said = at("Text_Bg/Label_Contents");

    void Init() override { at("BG")->onClick(CloseBtn); }
    void Open() override { FModManager::GetInst().PlaySoundUI(6014); }
    void Open(const Value& text) override {
        said->say(text.get(0));
        Open();
    }

    static void CloseBtn() {
        for (auto* open : {"CGUITutorialNPCTalk", "CGUILobby_Menu_Partner_Popup_UI", "CGUILobby_Menu_Event_Popup_UI",
                           "CGUILobby_Menu_Equip_Popup_UI"})
            windows().ClouseWindow(open);
        windows().OpenWindow("CGUITutorial_Quest");
    }
};
const WindowClass<CGUITutorialNPCTalk> known{"CGUITutorialNPCTalk"};
}
