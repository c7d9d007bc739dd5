#pragma once
#include "app/frame_manager.h"
#include "engine/animator.h"
#include "engine/widgets.h"
#include "net/server_converter.h"
#include "title/patch_download.h"
#include "title/version_check.h"

namespace Common {
enum class eUserType;
enum class eTitleState {
    INIT,
    VER_CHK,
    SDK_LOGIN,
    SERVER_LIST,
    CLAUSE_OPEN,
    CLAUSE_OPEN_WAIT,
    SERVER_CONNECT_WAIT_WAIT,
    NAVER_ExecuteHome,
    SERVER_CONNECT_WAIT,
    SERVER_CONNECT,
    SERVER_ERR,
    SERVER_LOGIN,
    SERVER_LOGIN_TOUCH,
    LOGIN_WAIT,
    GG_EMAIL_LOGIN_WAIT,
    FB_EMAIL_LOGIN_WAIT,
    IOS_EMAIL_LOGIN_WAIT,
    SERVER_LOGIN_WAIT,
    BAZZO_LOGIN_CHECK_START,
    BAZZO_LOGIN_CHECKING,
    BAZZO_LOGIN_CHECK_RESULT,
    DATA_SETTING,
    DATA_LOAD,
    END
};
}

// Takes the player from the title picture into the game: tables, terms, link, login and the player's data.
// The terms and login windows and the link move it on from the states in which it waits.
class CFrameTitle : public IFrameBase, public ILoginFrame, Holder {
public:
    static CFrameTitle* now();  // null in every other scene

    Common::eTitleState MemTitleState = Common::eTitleState::INIT;
    bool MembLogin = false;           // a touch starts the login
    bool TryLogin = false;            // a login is under way
    bool DownLoadChackPopup = false;  // the player has agreed to fetch the patches
    bool MemPathChk = false;          // they are there

    static void Agreed();         // to the terms: this device doesn't ask again, and a title that waited for it goes on
    void ConnectAnew() override;  // another server was chosen

    // For the login windows. Nothing begins unless a touch could log in now.
    bool LogIn(const std::string& account, int type, Common::eUserType accessType);
    void SignIn();  // with the platform's account, and then logs in with it
    void SignInFailed();

    // Asks the item market for the player's account, and offers its login page to one who has none. The way into the
    // game does without it: the market's own buttons ask.
    static void BazzoCheckLogin();

private:
    Object* top() const override;
    std::string holderName() const override { return "CFrameTitle"; }
    Ref<Object> inBackground(const std::string& path) const { return at("Camera_6/Anchor-Center/loginbg" + path); }

    Ref<Label> MemText = at("Camera_5/Anchor-Center/ProgressTxt");  // what is going on
    Ref<Object> LoginBG = inBackground("");
    Ref<Animator> MemTitleAniSet = inBackground("/TitleAni/logo");
    Ref<Object> MemLoginBtn = inBackground("/Anchor-BottomLeft/btn_login");
    Ref<Picture> MemLoginImg = inBackground("/Anchor-BottomLeft/LoginType");
    Ref<Object> MemServerBtn = inBackground("/Anchor-BottomRight/btn_server");
    Ref<Animator> MemPrologue;
    Ref<Object> MemSkip;
    PatchDownload MemLoading = inBackground("/Loading");
    VersionCheck version;

    enum class Load { formations, chat, ask, answer, prologue, prologuePlays, leave };
    Load MemDataLoadIdx = Load::formations;
    bool MemChkServer = false;  // the list's server has been applied
    bool stopped = false;       // there is no way on, and the player has been told
    bool errorShown = false;
    float MemTouchTime = 0, MemDeltatime = 0;  // seconds since the text blinked; since its last dot
    int DotIdx = 0;

    void Initialize() override;
    void Update() override;
    void Release() override;
    void Destroy() override;
    bool cameBack(bool linked) override;
    WithoutLink withoutLink() const override { return WithoutLink::waits; }  // it hears of it, and the player logs in

    void Connected() override;
    void LinkLost() override;
    void LoginFailed() override;
    void MarketChecked(bool again) override;
    void LoggedIn() override;

    void showBackground();
    void ServerList();
    void step();
    void loadTables();
    void PathUpdate();
    void openTerms();
    void tellError();
    void stop(int why);
    void offerLogin(bool on);
    Click LoginDelegate();
    void LoginWinDelegate();

    void DataLoading();
    void playPrologue();
    void leave();

    void SetText();
    void blink();
    void dots();
    bool logoStands() const;
};
