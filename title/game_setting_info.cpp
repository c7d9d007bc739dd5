#include "title/game_setting_info.h"

#include "app/build_setting.h"
#include "data/tables.h"
#include "engine/device.h"
#include "engine/literal.h"
#include "engine/platform_account.h"
#include "engine/prefs.h"
#include "features/formation/auto_fomation_mgr.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "title/account_file.h"
#include "title/android_manager.h"
#include "title/requests.h"
#include "ui/window_manager.h"

namespace {
bool isGuest() { return server().MemLoginAccessType == static_cast<int>(Common::eUserType::Guest); }

void ask(int title, int body, int yes, OnClick then) {
    CPopupManager::GetInst().OpenPopup({.purpose = CPopupData::Purpose::quit,
                                        .MemTitle = GetString(title),
                                        .MemBody = GetString(body),
                                        .MemOktext = GetString(yes),
                                        .MemCancletext = GetString(842),
                                        .MemOkdelegate = std::move(then)});
}
}

void CGUIGameSetting_Info::Init() {
    at("Grid/02_Bar/btn_nickname")->onClick(opens("CGUINickName_Change_UI"));
    at("Grid/04_Bar/Button")->onClick([] {
        notice(42, 43, 44);  // "Your number has been copied. Keep it to yourself ..."
        Device::clipboard(server().GetAccountID());
    });
    at("Botton/Button_03")->onClick([] { askToLogOut(); });
    MemLinkBtn->onClick(opens("CSet_Interlock_Popup_UI"));
    at("Botton/Button_06")->onClick(opens("NGUILanguageSelect"));
}

// Anyone who knows the account id can log in with it, so only its first three characters are shown.
void CGUIGameSetting_Info::UIRenew() {
    const auto need = tables().GetPlayerExpData(player().Level);
    const auto progress = std::int64_t{player().Exp} + need - tables().GetTotalLowPlayerExpData(player().Level);
    MemContentText[0]->text(CBuildSettingManger::GetInst().GetGameVer());
    MemContentText[1]->text(literal(player().Nick));
    MemContentText[2]->text("[B2764C]", player().Level, " [ECAB76](", progress, "/", need, ")");
    MemContentText[3]->text(literal(server().GetAccountID().substr(0, 3)), "••••••••");
}

void CGUIGameSetting_Info::UpdateAccessType() {
    const std::string icon = AccountFile::iconOf(server().MemLoginAccessType);
    MemLoginType->name(isGuest() ? "" : icon);
    MemLoginType->show(!isGuest() && !icon.empty());
    MemLinkBtn->show(isGuest());
    MemGuestHint->show(isGuest());
    Ref<Grid>(at("Botton"))->arrange();
}

void CGUIGameSetting_Info::askToLogOut() {
    ask(1301, isGuest() ? 1291 : 1302, 1303, [] { Logout(); });
}

void CGUIGameSetting_Info::Logout() {
    server().Logout();
    Prefs::set("SelectServer", -1);
    PlatformAccount::signOut();
    server().SetAccountData("");
    AccountFile::save(AccountFile::Form::loggedOut);
    server().MemSerIP.clear();
    server().MemSerPort = 0;
    server().MemLoginAccessType = 0;
    CAndroidManager::GetInst().CancelAlram();
    CAutoFomationMgr::GetInst().MemSelectIndex = 0;
}

// Not called by the game

void CGUIGameSetting_Info::askToDeleteAccount() {
    ask(42, 2450, 27, [] {
        CPopupManager::GetInst().ClosePopup();
        SendGameLeave();
    });
}
