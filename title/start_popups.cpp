// Not used by the game, whose title asks for agreement with CStart_Popup_UI_Clause instead.
#include "engine/world.h"
#include "title/frame_title.h"
#include "title/version.h"
#include "ui/window_manager.h"

namespace {
// Shows the rules of the game. The player must accept them before playing.
class CGame_Rule_UI_Maintitle : public INGUIWin {
    void Init() override {
        at("Body/Button")->onClick([this] {
            windows().ClouseWindow(MemClassName);
            CFrameTitle::AcceptTerms();
        });
        at("Body/Close")->onClick([] { World::quit(); });
    }
};
const WindowClass<CGame_Rule_UI_Maintitle> rulesToAgreeTo{"CGame_Rule_UI_Maintitle"};

// Shows the rules of the game again.
class CGame_Rule_UI_Lobby : public INGUIWin {
    void Init() override {
        closeOn(at("Body/Button"));
        closeOn(at("Body/Close"));
    }
};
const WindowClass<CGame_Rule_UI_Lobby> rules{"CGame_Rule_UI_Lobby"};

// Shows the size of the download and asks whether to start it.
class CStart_Popup_UI_Download : public INGUIWin {
    Ref<Label> MemSize = at("Body/Size");

    void Init() override {
        at("Body/Button")->onClick([this] {
            if (auto* title = CFrameTitle::current()) title->DownLoadChackPopup = true;
            Appear(false);
        });
        at("Body/Cancel")->onClick([] { World::quit(); });
    }

    void Open() override {
        double bytes = 0;
        for (auto& file : CVersion::GetInst().MemPathFile) bytes += static_cast<double>(file.LByte);
        MemSize->text(fmt::format("{:.2f} MB", bytes / 1048576));
    }
};
const WindowClass<CStart_Popup_UI_Download> download{"CStart_Popup_UI_Download"};

// Tells the player which of the device's functions the game uses. It has no button that closes it.
class CStart_Popup_UI_Authority : public INGUIWin {};
const WindowClass<CStart_Popup_UI_Authority> authority{"CStart_Popup_UI_Authority"};
}
