#include "features/social/mail_box_win.h"

#include "app/time_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/social/requests.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/open_window.h"

using namespace Common;
using enum eMailItemType;

namespace {
constexpr auto mailWindow = "CNGUIMailBoxWin";
const WindowClass<CNGUIMailBoxWin> known{mailWindow};
}

void CNGUIMailBoxBar::SetData(const SMailData& mail) {
    MemMailData = mail;
    MemMessageText->text(MessageSetting());
    ItemIconSetting();
    showTime();
    MemRecieveBtn->onClick([this] {
        if (!CheckItem()) return Click::Ignored;
        SendReciveMail(MemMailData.Pk);
        return Click::Done;
    });
}

std::string CNGUIMailBoxBar::MessageSetting() const {
    const auto purpose = MemMailData.reward().PurposeCode;
    if (purpose == static_cast<int>(eMailPurposeType::Friend))
        return "[B4560F]" + literal(MemMailData.UserName) + GetString(1036);  // "... thought of you"
    const auto* title = tables().GetMailTitleData(purpose);
    return title ? std::string(title->Text.localized()) : "";
}

void CNGUIMailBoxBar::ItemIconSetting() {
    const auto& row = MemMailData.reward();
    auto reward = Reward::mail(row.Code);
    const auto counted = [&](int unit) { reward.name = withUnit(row.TypeValue, GetString(unit)); };
    switch (MemMailData.kind()) {
        case Key: counted(626); break;
        case Gold: counted(627); break;
        case Honor: counted(628); break;
        case Cash:
        case BuyCash: counted(629); break;
        case Item:
            reward = Reward::item(row.TypeValue);
            reward.name += " " + filled(GetString(630), "<v>", grouped(row.ItemCount));
            break;
        default: break;
    }
    MemItemValueText->text(reward.name, "[75562F]", GetString(625));  // " for you"
    reward.amount = 0;
    MemitemIcon.set(reward);
}

void CNGUIMailBoxBar::showTime() { MemTimeText->text(GetTimeText(MemMailData.LimteTime)); }

// The time left, in its two largest units.
std::string CNGUIMailBoxBar::GetTimeText(DateTime expiry) {
    if (expiry.ticks <= 0) return "";
    const auto left = std::chrono::floor<std::chrono::minutes>(expiry - serverNow()).count();
    if (left < 60) return GetString(623);  // "Under an hour"
    const auto part = [](auto amount, int unit) { return amount ? std::to_string(amount) + GetString(unit) : ""; };
    const auto days = part(left / (24 * 60), 619), hours = part(left / 60 % 24, 620), minutes = part(left % 60, 621);
    return days + hours + (days.empty() || hours.empty() ? minutes : "");
}

// Returns whether there is room for the result of a summon. If not, the player is told.
bool CNGUIMailBoxBar::CheckItem() const {
    if (MemMailData.kind() == ItemGacha &&
        std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount)) {
        navi().PopupOpen(eNaviPopUpType::itemfull);
        return false;
    }
    if (MemMailData.kind() == SoldierGacha && roster().CheckMaxCount()) {
        navi().NaviPopupOpen(eNaviWinType::eSoldierInven);
        return false;
    }
    return true;
}

void CNGUIMailBoxWin::open(eTabState tab) {
    if (auto* window = windows().find<CNGUIMailBoxWin>(mailWindow)) window->MemTabState = tab;
    windows().OpenWindow(mailWindow);
}

void CNGUIMailBoxWin::refresh() {
    if (auto* window = findOpenWindow<CNGUIMailBoxWin>(mailWindow)) {
        window->SetScrollData();
        window->SetTab();
    }
}

void CNGUIMailBoxWin::Init() {
    at("Body/Btn_X")->onClick([this] {
        windows().ClouseWindow(mailWindow);
        MemTabState = eMoney;
    });
    MemTab.Init({633, 634, 635, 636}, [this](int tab) {
        MemTabState = static_cast<eTabState>(tab);
        SetTab();
    });
    MemAllReciveBtn->onClick([this] { CMailManager::GetInst().AllRecieveMail(MemMailList[MemTab.chosen()]); });
    MemScroll.Init(0, [this](CNGUIMailBoxBar& row, int i) { row.SetData(MemMailList[MemTab.chosen()][i]); });
}

// Selects the first tab with mail. But if the window was last closed without its close button, and isn't opened by
// open(), it selects the very first tab, even if that is empty.
void CNGUIMailBoxWin::Open() {
    SetScrollData();
    const auto withMail = std::ranges::find(MemMailList, false, &CMailManager::Mails::empty);
    if (MemTabState == eMax)
        MemTabState = eMoney;
    else if (withMail != MemMailList.end())
        MemTabState = static_cast<eTabState>(withMail - MemMailList.begin());
    SetTab();
}

void CNGUIMailBoxWin::Update() {
    for (auto* row : MemScroll.shown()) row->showTime();
}

void CNGUIMailBoxWin::Close() {
    MemTabState = eMax;
    SetBlock(false);
}

void CNGUIMailBoxWin::SetScrollData() {
    for (int tab = 0; tab < eMax; ++tab) MemMailList[tab] = CMailManager::GetInst().GetMailList_byType(tab + 1);
}

void CNGUIMailBoxWin::SetTab() {
    const auto& mails = MemMailList[MemTabState];
    MemTab.choose(MemTabState);
    for (int tab = 0; tab < eMax; ++tab) MemTab.mark(tab, !MemMailList[tab].empty());
    MemScroll.ReSelectData(static_cast<int>(mails.size()));
    const bool allAtOnce = !mails.empty() && MemTabState != eGacha;
    MemAllReciveBtn->show(allAtOnce);
    MemGaryBtn->show(!allAtOnce);
}
