#include "title/frame_title.h"

#include "app/asset_bundle.h"
#include "app/build_setting.h"
#include "app/sound_manager.h"
#include "battle/engine/battle_manager.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/platform_account.h"
#include "engine/prefs.h"
#include "engine/world.h"
#include "features/lobby/event_stack.h"
#include "features/market/calls.h"
#include "features/market/market.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "title/account_file.h"
#include "title/game_center_mgr.h"
#include "title/login_windows.h"
#include "title/server_list.h"
#include "tutorial/first_battle.h"
#include "tutorial/window_lessons.h"
#include "ui/window_manager.h"

using enum Common::eTitleState;
using Common::eLoginState;
using Common::eSceneID;

static const FrameClass<CFrameTitle> known{eSceneID::Frame_Title};

namespace {
constexpr std::int64_t prologueSeen = 1, firstBattleDone = 2;  // bits of the player's Tutorial

Object* copyLayout(const std::string& resource, Object& parent) {
    if (auto* layout = Assets::builtin<Object>(resource)) return &layout->copy(parent);
    Log::error("there is no layout {}", resource);
    return nullptr;
}
}

CFrameTitle* CFrameTitle::current() { return dynamic_cast<CFrameTitle*>(frames().GetNowScene()); }
Object* CFrameTitle::top() const { return World::root().child("UI Root"); }

void CFrameTitle::Initialize() {
    World::light({});
    showBackground();
    inBackground("/Sprite")->onClick([this] { return LoginDelegate(); });
    Ref<Label>(inBackground("/Anchor-BottomRight/Label"))->text(CBuildSettingManger::GetInst().GetGameVer());
    MemLoginBtn->onClick([this] { LoginWinDelegate(); });
    MemServerBtn->onClick(opens("CSever_Select_UI"));
    MemTitleAniSet->enabled = false;
    offerLogin(false);

    // Recreates the popup on a camera that also covers the prologue.
    windows().SceneWindowClear();
    windows().Create("CPopup", "CGUIPopup", 0, Common::eSide::Center, Common::eWinType::Popup, false);
    battle().MemIntroBattle = false;
    windowLessons().Init();
    ownItems().Init();

    server().MemLoginState = eLoginState::Login_Ready;
    FModManager::GetInst().PlaySoundBgm("Main", 0.7f);
    CSceneLoadingManager::GetInst().CloseRunLoading();
}

void CFrameTitle::showBackground() {
    INGUIWinMgr::GetAnchorObject("loginbg", 5);
    inBackground("/TitleBg")->show(false);
    copyLayout("HollinPrefabs/NewMainBG", *LoginBG);
    const auto logo = inBackground("/TitleAni/logo/logo/logo");
    logo->show(false);
    if (auto* title = copyLayout("HollinPrefabs/MainTitle", *inBackground("/TitleAni/logo/logo")))
        title->place(logo->place());
}

// The next scene may be added to this one instead of replacing it, so the title removes its objects itself.
void CFrameTitle::Release() {
    windows().SceneWindowClear();
    if (auto* root = top()) root->destroy();
    CLoadAssetBundle::GetInstance().DestroyAsset("loginbg");
    CLoadAssetBundle::GetInstance().DestroyAsset("direct_prologue");
}

void CFrameTitle::Destroy() { windows().SceneWindowClear(); }

void CFrameTitle::Update() {
    if (stopped) return;
    if (!MemChkServer) return ServerList();
    if (version.m_VerPopup) return;
    if (DownLoadChackPopup && !MemPathChk) PathUpdate();
    if (MemTitleState == DATA_LOAD) return DataLoading();
    SetText();
    step();
}

void CFrameTitle::ServerList() {
    MemChkServer = ServerList::applyDefault(server().MemSerList);
    if (!MemChkServer) stop(93001);
}

// Runs the current state for one frame.
void CFrameTitle::step() {
    const auto next = [this](Common::eTitleState state, int text = 0) {
        MemTitleState = state;
        if (text) MemText->showText(text);
    };
    switch (MemTitleState) {
        case INIT: loadTables(); return next(VER_CHK, 1451);
        case VER_CHK:  // the game also starts if the version file is missing or invalid
            if (const float done = version.CheckVer(); done == 1 || (done < 0 && !version.m_VerPopup)) next(SDK_LOGIN);
            return;
        case SDK_LOGIN: return next(SERVER_LIST, 255);
        case SERVER_LIST: MemTitleAniSet->enabled = true; return next(logoFinished() ? CLAUSE_OPEN : SERVER_LIST, 256);
        case CLAUSE_OPEN: return openTerms();
        case SERVER_CONNECT_WAIT_WAIT: return next(NAVER_ExecuteHome);
        case NAVER_ExecuteHome: return next(SERVER_CONNECT_WAIT);
        case SERVER_CONNECT_WAIT: next(SERVER_CONNECT, 256); return server().ConnectServer();
        case SERVER_CONNECT: return MemText->showText(256);
        case SERVER_ERR: return showConnectionError();
        case SERVER_LOGIN:
            CSceneLoadingManager::GetInst().CloseRunLoading();
            offerLogin(true);
            MemDataLoadIdx = Load::formations;
            return next(SERVER_LOGIN_TOUCH, 257);
        case SERVER_LOGIN_TOUCH: blink(); return MemText->showText(497);
        case GG_EMAIL_LOGIN_WAIT:
            if (!CGameCenterMgr::EmailLogin()) return;
            server().m_TryQarvoLogin = false;
            return next(SERVER_LOGIN_WAIT);
        case BAZZO_LOGIN_CHECK_START: return next(DATA_SETTING);
        case DATA_SETTING: return next(DATA_LOAD, 258);
        default: return;  // a window or a response sets the next state
    }
}

// The game can't start without its tables, but it can without the texts of the server's errors.
void CFrameTitle::loadTables() {
    tables().AllDataClear();
    if (CLoadAssetbundle_XLS::Load() < 0) stop(93002);
    CLoadAssetbundle_XLS::ServerErr_Load();
    windows().CreateWindows(eSceneID::Frame_Title);
    windows().CreateWindows(eSceneID::Frame_ALL);
    AccountFile::load();
}

void CFrameTitle::PathUpdate() {
    MemPathChk = MemLoading.PathUpdate();
    MemLoading.show(!MemPathChk);
}

void CFrameTitle::stop(int text) {
    stopped = true;
    fatalNotice(1843, text, 1844, [] { World::quit(); });
}

void CFrameTitle::openTerms() {
    const bool ask = server().MemClause && Prefs::get("GameAgree", 0) == 0;
    if (ask) windows().OpenWindow("CStart_Popup_UI_Clause");
    MemTitleState = ask ? CLAUSE_OPEN_WAIT : NAVER_ExecuteHome;
}

void CFrameTitle::AcceptTerms() {
    Prefs::set("GameAgree", 1);
    if (auto* title = current()) title->MemTitleState = SERVER_CONNECT_WAIT_WAIT;
}

// Connection

void CFrameTitle::Reconnect() {
    server().SocketDisconnect();
    offerLogin(false);
    MemTitleState = SERVER_LIST;
}

void CFrameTitle::Connected() {
    if (MemTitleState < SERVER_CONNECT || MemTitleState == END) return;  // the title hasn't connected yet, or has ended
    TryLogin = errorShown = false;
    MemTitleState = SERVER_LOGIN;
}

// Cancels the login and everything after it. Once the title has connected again, the player starts with a tap.
void CFrameTitle::LinkLost() {
    if (MemTitleState < SERVER_CONNECT || MemTitleState == END) return;
    MemTitleState = SERVER_ERR;
    offerLogin(false);
    server().m_TryQarvoLogin = false;
    closeLoginWindows();
    for (auto* name : {"CNGUICreateNick", "CGUIBazzoPopup", "CGUIBazzoCompletePopup"}) windows().ClouseWindow(name);
    if (MemPrologue) MemPrologue->object().destroy();
    if (MemSkip) MemSkip->destroy();
    LoginBG->show();
}

// Called when the player returns to the game, for example from the login page of the item market.
bool CFrameTitle::resumed(bool) {
    constexpr auto question = "CGUIBazzoCompletePopup";
    if (MemTitleState == BAZZO_LOGIN_CHECK_RESULT && !windows().isOpen(question)) {
        CSceneLoadingManager::GetInst().CloseRunLoading();
        windows().OpenWindowFromPrefabs(question, "BazzoCompletePopup", 5, Common::eSide::Center,
                                        Common::eWinType::Popup, false);
    }
    return true;
}

// Shows the error. The next attempt starts when the player has closed it.
void CFrameTitle::showConnectionError() {
    if (!std::exchange(errorShown, true)) {
        server().SocketDisconnect();
        CSceneLoadingManager::GetInst().CloseRunLoading();
        MemText->text("");
        notice(1843, 1887, 1844, {}, CPopupData::Purpose::error);
    } else if (!CPopupManager::GetInst().popup()) {
        errorShown = false;
        MemTitleState = SERVER_LIST;
    }
}

// Login

// Shows or hides the login and its buttons. They are hidden during a login, since a tap would interrupt it.
void CFrameTitle::offerLogin(bool on) {
    const std::string icon = AccountFile::iconOf(server().MemLoginAccessType);
    MembLogin = on;
    MemText->show();
    MemLoginBtn->show(on);
    MemLoginImg->show(on && !icon.empty());
    MemLoginImg->name(icon);

    // Only developers can choose a server: the device stores one account, and the other servers don't know it.
    const bool develop = CBuildSettingManger::GetInst().GetBuildType() == Common::eBuildType::Develop;
    MemServerBtn->show(on && develop && ServerList::offered(server().MemSerList).size() > 1);
    Ref<Label>(inBackground("/Anchor-BottomRight/btn_server/Label"))->text(server().MemSerName);
}

Click CFrameTitle::LoginDelegate() {
    const auto id = server().GetAccountID();
    const bool sent = id.empty() ? LogIn(id, 0, Common::eUserType::Guest) : LogIn(id, 1, Common::eUserType::NONE);
    return sent ? Click::Done : Click::Ignored;
}

bool CFrameTitle::LogIn(const std::string& account, int type, Common::eUserType accessType) {
    if (!MembLogin) return false;
    server().Login(account, type, static_cast<int>(accessType));
    TryLogin = true;
    MemTitleState = SERVER_LOGIN_WAIT;
    offerLogin(false);
    return true;
}

void CFrameTitle::SignIn() {
    if (!MembLogin) return;
    closeLoginWindows();
    offerLogin(false);
    MemTitleState = GG_EMAIL_LOGIN_WAIT;
    server().m_TryQarvoLogin = true;
    PlatformAccount::signOut();  // lets the player choose another account
    CGameCenterMgr::Login();
}

void CFrameTitle::SignInFailed() {
    server().m_TryQarvoLogin = false;
    MemTitleState = SERVER_LOGIN_TOUCH;
    offerLogin(true);
}

void CFrameTitle::LoginWinDelegate() {
    windows().OpenWindow("CLogin_JP");
    MemTitleState = LOGIN_WAIT;
}

void CFrameTitle::LoginFailed() {
    if (MemTitleState <= SERVER_ERR || MemTitleState == END) return;
    TryLogin = false;
    MemTitleState = SERVER_LOGIN;
}

void CFrameTitle::MarketPageClosed(bool checkAgain) {
    MemTitleState = checkAgain ? Common::eTitleState::BAZZO_LOGIN_CHECK_START : Common::eTitleState::DATA_SETTING;
}

static Routine retrySavingAccount(std::string account) {
    do co_await realSeconds(2);
    while (server().GetAccountID() == account && !AccountFile::save());
}

void CFrameTitle::LoggedIn() {
    if (MemTitleState <= SERVER_ERR || MemTitleState >= DATA_SETTING) return;
    closeLoginWindows();
    if (!AccountFile::save()) {
        notice(1843, 93003, 1844, {}, CPopupData::Purpose::error);
        World::find("Main")->start(retrySavingAccount(server().GetAccountID()));
    }
    offerLogin(false);
    MemTitleState = server().m_bazzoCheckFlag == 1 ? BAZZO_LOGIN_CHECK_START : DATA_SETTING;
}

// Loading the player's data, one step per frame

void CFrameTitle::DataLoading() {
    const auto& player = CPlayerManager::GetInst();
    switch (MemDataLoadIdx) {
        case Load::formations:
            CFormationData::GetInst().SetFormation();
            MemText->showText(254);
            MemDataLoadIdx = Load::chat;
            return;
        case Load::chat:
            windows().OpenWindow("CGUIChatting", 1);  // 1: starts the chat without showing it
            MemDataLoadIdx = Load::request;
            return;
        case Load::request:
            if (player.MemAskUserData) return;
            server().SendUserDataReq();
            MemDataLoadIdx = Load::response;
            return;
        case Load::response:
            if (!player.MemSetEndUserData || !player.MemSetAttendanceData) return animateDots();
            MemDataLoadIdx = Load::prologue;
            return;
        case Load::prologue:
            MemDataLoadIdx = Load::leave;
            if (!(player.MemPlayerData.Tutorial & prologueSeen)) playPrologue();
            return;
        case Load::prologueRuns:
            if (!MemPrologue || MemPrologue->progress() >= 1) MemDataLoadIdx = Load::leave;
            return;
        case Load::leave: return leave();
    }
}

void CFrameTitle::playPrologue() {
    MemPrologue = Ref<Object>(INGUIWinMgr::GetAnchorObject("direct_prologue", 0));
    if (!MemPrologue) return;
    for (int line = 0; line < 18; ++line)
        Ref<Label>(MemPrologue->at(fmt::format("direct_prologue_text/label/Label_{:02}", line + 1)))
            ->showText(2342 + line);
    MemSkip = copyLayout("Prefab/UIIntroSkip", *at("Camera_1/Anchor-TopLeft"));
    at("Camera_1/Anchor-TopLeft/UIIntroSkip/SkipBtn")->onClick([this](Object& button) {
        button.show(false);
        MemDataLoadIdx = Load::leave;
    });
    MemDataLoadIdx = Load::prologueRuns;
    server().SendTutorial(prologueSeen);
    LoginBG->show(false);
}

void CFrameTitle::leave() {
    roster().LoadFormationData();
    INGUIEventStack::GetInst().FristPowerON = true;
    if (CPlayerManager::GetInst().MemPlayerData.Tutorial & firstBattleDone)
        frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load, true);
    else
        frames().ChangeSceneClass<CFrameLoad_FirstBattle>(eSceneID::Frame_Load);
    MemTitleState = END;
}

// Status line

// Shows the state of the connection. step() may replace this text in the same frame.
void CFrameTitle::SetText() {
    const auto login = server().MemLoginState;
    if (login == eLoginState::Login_ing || (login == eLoginState::Login_End && server().isConnected())) {
        MemText->show();
        MemText->showText(login == eLoginState::Login_ing ? 498 : 496);
    } else if (login == eLoginState::Login_Ready && server().isConnected()) {
        if (!logoFinished()) return MemText->text("");
        blink();
        MemText->showText(497);
    }
}

void CFrameTitle::blink() {
    if (MemTouchTime > 0.85f) {
        MemText->show(!MemText->shown());
        MemTouchTime = MemText->shown() ? 0 : 0.1f;
    }
    MemTouchTime += Clock::dt();
}

void CFrameTitle::animateDots() {
    if ((MemDeltatime += Clock::dt()) < 0.5f) return;
    auto text = GetString(254);
    for (int i = 0; i < DotIdx; ++i) text += "  .";
    MemText->text(text);
    MemDeltatime = 0;
    DotIdx = (DotIdx + 1) % 3;
}

bool CFrameTitle::logoFinished() const { return !MemTitleAniSet || MemTitleAniSet->progress() >= 0.99f; }

// Not called by the game

void CFrameTitle::BazzoCheckLogin() {
    Market::BazzoCheckLogin([](bool hasAccount, const std::string& code) {
        auto* title = current();
        if (!title) return;
        if (hasAccount) {
            title->MembLogin = true;
            title->MemTitleState = DATA_SETTING;
        } else if (!code.empty()) {
            CSceneLoadingManager::GetInst().CloseRunLoading();
            Market::offerLogin(code, [](bool opened) {
                if (current()) current()->MemTitleState = opened ? BAZZO_LOGIN_CHECK_RESULT : DATA_SETTING;
            });
        }
    });
}
