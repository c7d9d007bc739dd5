// The windows for logging in with an account other than the one stored on this device. The stored account is kept, in
// the file and in memory, until the server has accepted the other one.
#include "title/login_windows.h"
#include "data/text_marks.h"
#include "engine/clock.h"
#include "net/server_manager.h"
#include "title/account_file.h"
#include "title/frame_title.h"
#include "title/game_center_mgr.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

using Common::eUserType;

namespace {
constexpr int platformChoice = 1, numberChoice = 4;

void signInWithPlatform() {
    if (auto* title = CFrameTitle::current()) title->SignIn();
}

void signInWith(int choice) {
    if (choice == platformChoice) return signInWithPlatform();
    if (choice != numberChoice) return CGameCenterMgr::showUnavailable();
    closeLoginWindows();
    windows().OpenWindow("CNGUILogin");
}

// Lets the player log in with another account: that of the platform, or one whose id they know.
class CLogin_JP : public INGUIWin {
    void Init() override {
        closeOn(at("Body/Close"));
        at("Body/Platform")->onClick([] { LoginWinDelegate(platformChoice); });
        at("Body/Number")->onClick([] { LoginWinDelegate(numberChoice); });
        at("Body/Social")->onClick([] { CGameCenterMgr::showUnavailable(); });
    }

    static void LoginWinDelegate(int choice) {
        if (server().MemLoginAccessType != static_cast<int>(eUserType::Guest)) return signInWith(choice);
        windows().OpenWindow("CLogin_JP_Info_Popup", choice);
    }
};
const WindowClass<CLogin_JP> choice{"CLogin_JP"};

// Warns guests that they lose their progress if they log in with another account.
class CLogin_JP_Info_Popup : public INGUIWin {
    int MemType = platformChoice;

    void Init() override {
        at("Body/Button")->onClick([this] { OpenDelegate(); });
        at("Body/Cancel")->onClick([] { closeLoginWindows(); });
    }

    void Open(const Value& button) override { MemType = button.get<int>(platformChoice); }

    void OpenDelegate() { signInWith(MemType); }
};
const WindowClass<CLogin_JP_Info_Popup> warning{"CLogin_JP_Info_Popup"};

// Offers the ways to log in that the server list has enabled.
class CLogin_New : public INGUIWin {
    Ref<Grid> MemGrid = at("Body/Grid");
    Ref<Object> MemPlatform = at("Body/Grid/Platform");
    Ref<Object> MemSocial = at("Body/Grid/Social");
    Ref<Object> MemGuest = at("Body/Grid/Guest");

    void Init() override {
        closeOn(at("Body/Close"));
        MemPlatform->onClick([] { signInWithPlatform(); });
        MemSocial->onClick([] { CGameCenterMgr::showUnavailable(); });
        MemGuest->onClick([] {
            if (auto* title = CFrameTitle::current(); title && title->LogIn("", 0, eUserType::Guest))
                closeLoginWindows();
        });
    }

    void Open() override {
        MemPlatform->show(server().MemGoogleLogin);
        MemSocial->show(server().MemFaceBookLogin);
        MemGuest->show(server().MemGuestLogin);
        MemGrid->arrange();
    }
};
const WindowClass<CLogin_New> services{"CLogin_New"};

// The login of the partner publisher, for its members and guests. The service isn't available, and both buttons say so.
class CNGUIQarvoLogin : public INGUIWin {
    Ref<Grid> MemGrid = at("Body/Grid");
    Ref<Object> MemLoginBtn = at("Body/Grid/LoginBtn");
    Ref<Object> MemGuestLoginBtn = at("Body/Grid/GuestLoginBtn");

    void Init() override {
        closeOn(at("Body/Close"));
        for (auto& button : {MemLoginBtn, MemGuestLoginBtn}) button->onClick([] { CGameCenterMgr::showUnavailable(); });
    }

    void Open() override { showButtons(eQarvoLoginButtonType::Both); }
    void Open(const Value& type) override { showButtons(type.get(eQarvoLoginButtonType::Both)); }

    void showButtons(eQarvoLoginButtonType type) {
        MemLoginBtn->show(type != eQarvoLoginButtonType::JustGuestLogin);
        MemGuestLoginBtn->show(type != eQarvoLoginButtonType::JustNormalLogin);
        MemGrid->arrange();
    }
};
const WindowClass<CNGUIQarvoLogin> partner{"CNGUIQarvoLogin"};

const WindowClass<CNGUILogin> byId{"CNGUILogin"};
}

void closeLoginWindows() {
    for (auto* name : {"CLogin_JP_Info_Popup", "CLogin_JP", "CLogin_New", "CNGUIQarvoLogin", "CNGUILogin"})
        windows().ClouseWindow(name);
}

void CNGUILogin::Init() {
    closeOn(at("Body/Close"));
    at("Body/LoginBtn")->onClick([this] { LoginBtnDelegate(); });
    at("Body/CheckSave")->onClick([this] { CheckSave(); });
    MemIDInput->onSubmit([this] {
        if (!CPopupManager::GetInst().popup()) LoginBtnDelegate();
    });
}

void CNGUILogin::Open() {
    LoadAccountFile();
    MemCheckIcon->show(IsSave);
    MemHideTime = 0;
}

void CNGUILogin::Update() {
    if (!MemText) return;
    if (!TextActive) return MemText->show(false);
    if ((MemHideTime += Clock::dt()) < 0.5f) return;
    MemText->show(!MemText->shown());
    MemHideTime = 0;
}

bool CNGUILogin::LoadAccountFile() {
    const auto stored = AccountFile::read();
    if (!stored) return false;
    IsSave = stored->remembered;
    MemIDInput->value(IsSave ? stored->id : "");
    return true;
}

// Saves the typed id only if no account is stored yet. A stored account is replaced only after the server has accepted
// the new one.
void CNGUILogin::SaveAccountFile() const {
    if (const auto stored = AccountFile::read(); !stored || stored->id.empty()) AccountFile::save(MemIDInput->value());
}

void CNGUILogin::CheckSave() {
    IsSave = !IsSave;
    MemCheckIcon->show(IsSave);
}

void CNGUILogin::LoginBtnDelegate() {
    auto* title = CFrameTitle::current();
    if (!title || title->TryLogin) return;
    // Removes spaces that were pasted with the id: the player can't see them, since the field shows dots.
    const auto id = filled(MemIDInput->value(), {{" ", ""}, {"　", ""}});
    MemIDInput->value(id);
    if (IsSave) SaveAccountFile();
    if (id.empty())
        title->LogIn(id, 0, eUserType::Guest);
    else if (std::ranges::count(id, '@') == 1)
        title->LogIn(id, 2, eUserType::Google);
    else
        title->LogIn(id, 1, eUserType::NONE);
}
