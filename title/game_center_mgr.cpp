#include "title/game_center_mgr.h"

#include "app/build_setting.h"
#include "engine/device.h"
#include "engine/platform_account.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "title/frame_title.h"
#include "title/requests.h"

namespace {
constexpr int emailAccount = 2;  // the login's account type for an email address
constexpr int platform = static_cast<int>(Common::eUserType::Google);

void signIn(std::function<void(bool)> then) {
    PlatformAccount::signIn([then = std::move(then)](bool success) {
        if (PlatformAccount::address().empty()) PlatformAccount::signOut();
        then(success && PlatformAccount::signedIn());
    });
}
}

void CGameCenterMgr::Init() {
    const auto address = Device::setting("PLATFORM_ACCOUNT");
    if (!address.empty() && CBuildSettingManger::GetInst().GetBuildType() == Common::eBuildType::Develop)
        PlatformAccount::standIn(address);
}

void CGameCenterMgr::Login() {
    if (PlatformAccount::signedIn()) return;
    signIn([](bool success) {
        auto* title = CFrameTitle::current();
        if (success || !title || title->MemTitleState != Common::eTitleState::GG_EMAIL_LOGIN_WAIT) return;
        title->SignInFailed();
        notice(96511, 96512, 96513);  // "The sign-in has failed."
    });
}

bool CGameCenterMgr::EmailLogin() {
    const auto address = PlatformAccount::address();
    if (!address.empty()) server().Login(address, emailAccount, platform);
    return !address.empty();
}

void CGameCenterMgr::Login_Interlock(std::function<void(bool)> then) { signIn(std::move(then)); }

bool CGameCenterMgr::EmailInterlock() {
    const auto address = PlatformAccount::address();
    if (!address.empty()) SendAccountLink(address, platform);
    return !address.empty();
}

void CGameCenterMgr::showUnavailable() { notice(854, 96510); }

// Not called by the game

void CGameCenterMgr::UnlockAchievement(const std::string& id) { PlatformAccount::reportProgress(id, 100); }

void CGameCenterMgr::ShowAchievementsUI() {
    if (!PlatformAccount::signedIn()) signIn([](bool) {});
}
void CGameCenterMgr::ShowLeaderboardUI() { ShowAchievementsUI(); }
