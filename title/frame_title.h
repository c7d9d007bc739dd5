#pragma once
#include "app/frame_manager.h"
#include "net/server_converter.h"

namespace Common {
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
class CFrameTitle : public IFrameBase, public ILoginFrame {
public:
    static CFrameTitle* now();  // null in every other scene

    Common::eTitleState MemTitleState = Common::eTitleState::INIT;
    bool TryLogin = false;  // a login window has sent its request

private:
    void Initialize() override;
    void Connected() override;
    void LinkLost() override;
    void LoginFailed() override;
    void LoggedIn() override;
};
