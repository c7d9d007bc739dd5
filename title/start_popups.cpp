#include "engine/world.h"
#include "title/frame_title.h"
#include "title/version.h"
#include "ui/window_manager.h"

namespace {
// The rules of the game, to be agreed to before it begins.
class CGame_Rule_UI_Maintitle : public INGUIWin {
    void Init() override {
        at("Body/Button")->onClick([this] {
            windows().ClouseWindow(MemClassName);
            CFrameTitle::Agreed();
        });
        at("Body/Close")->onClick([] { World::quit(); });
    }
};
const WindowClass<CGame_Rule_UI_Maintitle> rulesToAgreeTo{"CGame_Rule_UI_Maintitle"};

// The same, to be read again.
class CGame_Rule_UI_Lobby : public INGUIWin {
    void Init() override {
        closeOn(at("Body/Button"));
        closeOn(at("Body/Close"));
    }
};
const WindowClass<CGame_Rule_UI_Lobby> rules{"CGame_Rule_UI_Lobby"};

// Tells how much there is to fetch, and asks whether it may begin.
class CStart_Popup_UI_Download : public INGUIWin {
    Ref<Label> MemSize = at("Body/Size");

    void Init() override {
        at("Body/Button")->onClick([this] {
            if (auto* title = CFrameTitle::now()) title->DownLoadChackPopup = true;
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

// Says what the game uses of the device. Whoever opens it closes it.
class CStart_Popup_UI_Authority : public INGUIWin {};
const WindowClass<CStart_Popup_UI_Authority> authority{"CStart_Popup_UI_Authority"};
}
