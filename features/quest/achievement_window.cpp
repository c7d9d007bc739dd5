#include "features/quest/achievement_window.h"

#include "features/market/market.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/open_window.h"
#include "ui/window_manager.h"

using Kind = Common::eAchievementResultType;

namespace {
constexpr const char* achievementWindow = "CNGUIAchievement";
const WindowClass<CNGUIAchievement> known{achievementWindow};

bool marketIsOn() { return server().m_bazzoCheckFlag == 1; }
bool isLasting(const AchievementData& row) { return row.MemTabType == Common::eAchievementType::Normal; }

// With each crystal, a lasting achievement also pays a point (VP) for the item market.
int pointsOf(const AchievementData& row) {
    return isLasting(row) && row.MemResultType == Kind::Cash ? static_cast<int>(row.MemResultValue) : 0;
}

// Returns whether the reward can be taken. Full barracks prevent that for a soldier; a full bag only causes a warning.
bool CheckResult(const AchievementData& row) {
    if (row.MemResultType == Kind::SkillBook && std::ssize(ownItems().MemItemDataList) >= ownItems().ItemInvenCount)
        navi().PopupOpen(Common::eNaviPopUpType::itemfull);
    if (row.MemResultType != Kind::Card || std::ssize(roster().MemSoldierData) < roster().MemMaxSoldierCount)
        return true;
    navi().NaviPopupOpen(Common::eNaviWinType::eSoldierInven);
    return false;
}

void BtnDelegate(const AchievementData& row) {
    if (!CheckResult(row) || !AchievementMgr::isComplete(row)) return;
    const auto request = [code = row.MemCode, points = pointsOf(row)] {
        achievements().m_RewardVP = points;
        achievements().RequestResult(code);
    };
    isLasting(row) ? Market::reportAchievement(row.MemCode, request) : request();
}

void DirectDelegate(const AchievementData& row) {
    AchievementMgr::DirectNavi(row.MemCriterionType);
    windows().ClouseWindow(achievementWindow);
}
}

void CNGUIAchievementBar::SetData(const AchievementData& data) {
    const bool lasting = isLasting(data), due = achievements().isDue(data), taken = achievements().isTaken(data);
    // Despite its name, MemStartTime is the number of an icon.
    lasting ? MemIcon->name("achievement") : MemIcon->cell(static_cast<int>(data.MemStartTime));
    MemTitle->text("[FFDCA5]", data.MemTitle.localized(), MemName_NotCode ? "" : fmt::format("({})", data.MemCode));
    MemCommnet->text(data.MemText.localized());
    const auto done = std::min(data.MemNowValue, data.MemMaxValue);
    MemAchieveValue->text(done, "/", data.MemMaxValue);
    MemBar->fill(data.MemMaxValue ? static_cast<float>(done) / static_cast<float>(data.MemMaxValue) : 1);

    MemResultIcon->cell(data.MemIconCode);
    MemResultValue->showText(data.MemRewardString);
    MemResultValue->fontSize(18);
    m_VPIcon->show(pointsOf(data) != 0 && marketIsOn());
    m_VPLabel->text("x", pointsOf(data));

    MemRecieveBtn->show(due);
    MemDirectBtn->show(!due && !taken && !lasting);
    MemGrayBtn->show(!due && (taken || lasting));
    MemGrayBtnText->showText(lasting ? 618 : 1701);  // "Take", "Taken"
    MemRecieveBtn->onClick([&data] { BtnDelegate(data); });
    MemDirectBtn->onClick([&data] { DirectDelegate(data); });
}

CNGUIAchievement* CNGUIAchievement::opened() { return findOpenWindow<CNGUIAchievement>(achievementWindow); }

void CNGUIAchievement::Init() {
    MemTabs.Init({617, 614, 615}, [this](int tab) {
        MemTabState = static_cast<eTabs>(tab);
        ScrollSetting();
    });
    MemScroll.Init(0, [this](CNGUIAchievementBar& row, int i) { row.SetData(*list().at(i)); });
    at("Body/VP/Btn_VP")->onClick(Market::handInPoints);
    at("Body/Btn_AllReceive")->onClick([this] { achievements().AllReciveSetting(MemTabState); });
    at("Body/Btn_X")->onClick([this] {
        MemTabState = AchievementMgr::Daily;
        windows().ClouseWindow(achievementWindow);
    });
}

void CNGUIAchievement::HideWindow(bool hidden) {
    if (!hidden) ScrollUpdate();
}

void CNGUIAchievement::LanguageSetting() {
    if (MemWin && MemWin->visible()) ScrollUpdate();
}

int CNGUIAchievement::sortList() {
    std::ranges::sort(list(),
                      MemTabState == AchievementMgr::Normal ? Common::AchievementSort : Common::AchievementSort2);
    return static_cast<int>(list().size());
}

void CNGUIAchievement::ScrollSetting() {
    MemTabs.choose(MemTabState);
    MemVPView->show(MemTabState == AchievementMgr::Normal && marketIsOn());
    MemScroll.ReSelectData(sortList());
    NewUpDate();
    SetVP();
}

// The list keeps its position: this is also called right after a reward was taken, when the next achievement of the
// series gets its real count.
void CNGUIAchievement::updateProgress() {
    MemScroll.ReSelectDataSavePos2(sortList());
    NewUpDate();
}

void CNGUIAchievement::ScrollUpdate() {
    std::ranges::sort(list(), Common::AchievementSort);
    MemScroll.ReSelectDataSavePos2(static_cast<int>(list().size()));
}

void CNGUIAchievement::NewUpDate() {
    const auto isClaimable = [](auto* row) { return achievements().isDue(*row) && !row->MemGetResult; };
    for (const auto tab : {AchievementMgr::Daily, AchievementMgr::Week, AchievementMgr::Normal})
        MemTabs.mark(tab, std::ranges::any_of(achievements().listOf(tab), isClaimable));
}

void CNGUIAchievement::SetVP() { MemVPText->text("x", CPlayerManager::GetInst().MemVP); }
