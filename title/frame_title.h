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

// The title screen. Loads the tables, asks the player to accept the terms, connects, logs in, loads the player's data
// and leads into the game. In the states that wait, a window or the connection sets the next state.
class CFrameTitle : public IFrameBase, public ILoginFrame, Holder {
public:
    static CFrameTitle* current();  // null in every other scene

    Common::eTitleState MemTitleState = Common::eTitleState::INIT;
    bool MembLogin = false;           // a tap on the screen starts the login
    bool TryLogin = false;            // a login is in progress
    bool DownLoadChackPopup = false;  // the player has agreed to download the patches
    bool MemPathChk = false;          // the patches are installed

    static void AcceptTerms();  // the player has accepted the terms: saves this on the device and continues
    void Reconnect() override;  // connects to the server that the player has chosen

    // For the login windows. LogIn() and SignIn() do nothing unless the title is offering its login. `type` is the
    // Account_Type of C2G_ACCOUNT_LOGIN_REQ.
    bool LogIn(const std::string& account, int type, Common::eUserType accessType);
    void SignIn();        // signs in to the platform's account, then logs in with it
    void SignInFailed();  // offers the login again

    // Not called by the game: the login doesn't need the item market, and the market's buttons check the account
    // themselves. This checks it during the login, and offers the market's login page to a player without an account.
    static void BazzoCheckLogin();

private:
    Object* top() const override;
    std::string holderName() const override { return "CFrameTitle"; }
    Ref<Object> inBackground(const std::string& path) const { return at("Camera_6/Anchor-Center/loginbg" + path); }

    Ref<Label> MemText = at("Camera_5/Anchor-Center/ProgressTxt");  // status line at the bottom of the screen
    Ref<Object> LoginBG = inBackground("");
    Ref<Animator> MemTitleAniSet = inBackground("/TitleAni/logo");
    Ref<Object> MemLoginBtn = inBackground("/Anchor-BottomLeft/btn_login");
    Ref<Picture> MemLoginImg = inBackground("/Anchor-BottomLeft/LoginType");
    Ref<Object> MemServerBtn = inBackground("/Anchor-BottomRight/btn_server");
    Ref<Animator> MemPrologue;
    Ref<Object> MemSkip;
    PatchDownload MemLoading = inBackground("/Loading");
    VersionCheck version;

    enum class Load { formations, chat, request, response, prologue, prologueRuns, leave };
    Load MemDataLoadIdx = Load::formations;
    bool MemChkServer = false;  // the default server from the list has been applied
    bool stopped = false;       // the game can't continue, and a popup has said so
    bool errorShown = false;
    float MemTouchTime = 0, MemDeltatime = 0;  // seconds since the status line blinked, and since its last dot
    int DotIdx = 0;

    void Initialize() override;
    void Update() override;
    void Release() override;
    void Destroy() override;
    bool resumed(bool connected) override;
    // LinkLost() handles broken connections.
    DisconnectPolicy disconnectPolicy() const override { return DisconnectPolicy::deferToNextScene; }

    void Connected() override;
    void LinkLost() override;
    void LoginFailed() override;
    void MarketPageClosed(bool checkAgain) override;
    void LoggedIn() override;

    void showBackground();
    void ServerList();
    void step();
    void loadTables();
    void PathUpdate();
    void openTerms();
    void showConnectionError();
    void stop(int text);
    void offerLogin(bool on);
    Click LoginDelegate();
    void LoginWinDelegate();

    void DataLoading();
    void playPrologue();
    void leave();

    void SetText();
    void blink();
    void animateDots();
    bool logoFinished() const;
};
