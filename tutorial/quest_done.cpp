#include <algorithm>

#include "app/sound_manager.h"
#include "data/tables.h"
#include "tutorial/quests.h"
#include "ui/greetings.h"
#include "ui/window_manager.h"

namespace {
// The guide says that a quest is completed, and mentions a reward if there is one to collect. A tap leads to the
// quests.
class CGUITutorialNPCTalk : public INGUIWin {
    Ref<Label> text = at("Text_Bg/Label_Contents");

    void Init() override { at("BG")->onClick(CloseBtn); }
    void Open() override {
        const auto hasReward = [](auto& quest) { return CTutorialMngr::stateOf(quest) == CTutorialMngr::done; };
        text->showText(std::ranges::any_of(tables().MemTutorialQuestList, hasReward)
                           ? nextGreeting({97258, 97340, 97341, 97342, 97343, 97344, 97345, 97346})
                           : 97259);
        FModManager::GetInst().PlaySoundUI(6014);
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
