#include "features/dungeon/battle_ready_fr_popup.h"

#include "app/define.h"
#include "battle/dungeon_run.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/clock.h"
#include "features/formation/role_text.h"
#include "features/social/friend_manager.h"

void CGUIBattleReadyFrPopup::Init(std::function<void()> chosen, std::function<void()> move) {
    chosen_ = std::move(chosen);
    MemCloseBtn->onClick([this] { ClosePopup(); });
    MemBtn->onClick([=, this] {
        ClosePopup();
        move();
    });
    MemScroll.Init(0, [this](CGUIBattlereadyFrBar& row, int index) {
        row.SetData(MemScrollList[index]);
        row.MemBtn->onClick([=, this] { SelectFr(MemScrollList[index], !MemScrollList[index].MemUse); });
    });
}

void CGUIBattleReadyFrPopup::OpenPopup() {
    const auto& selected = dungeonRun().SelectFriend;
    const auto add = [&](const CFriendData& user) {
        MemScrollList.push_back({user, selected && selected->FriendUserPK == user.FriendUserPK});
    };
    MemScrollList.clear();
    if (const auto& manager = CAutoFomationMgr::GetInst(); !manager.MemSampleFriendUse)
        add(manager.MemSampleFriend.Memdata);
    const DateTime now = std::chrono::time_point_cast<DateTime::Ticks>(Clock::date());
    for (auto& user : friends().GetMyFriendList())
        if (user.FriendRent <= now) add(user);

    show();
    MemScroll.ReSelectData(std::ssize(MemScrollList));
    MemFrCntText->text(GetString(276), " ", GetString(277), MemScrollList.size(), "/", Define::FriendMaxCount,
                       GetString(278));
}

void CGUIBattleReadyFrPopup::SelectFr(const CBattleFriendData& data, bool select) {
    dungeonRun().SelectFriend = select ? std::optional(data.Memdata) : std::nullopt;
    chosen_();
    ClosePopup();
}

void CGUIBattleReadyFrPopup::CGUIBattlereadyFrBar::SetData(const CBattleFriendData& data) {
    const auto& user = data.Memdata;
    const auto* row = tables().GetMercenaryData(user.LeaderCode);
    const auto& leader = row ? *row : CSoldierDataBase::none;
    MemIcon->cell(leader.MemTexture);
    MemIconLevel->text(user.LeaderLevel ? fmt::format("+{}", user.LeaderLevel) : "");
    MemUserNameText->text(playerTitle(user.UserLevel, user.NicName.empty() ? GetString(469) : user.NicName));
    MemSoldierNameText->text(leader.MemName.localized());
    showRole(*MemSoldierTypeText, *MemSoldierNameText, leader.MemType, 281);
    MemBtn->sellectIconNum(data.MemUse);
    MemBtnText->showText(data.MemUse ? 280 : 279);  // "Chosen", "Choose"
}
