#include "features/social/friend_window.h"

#include "app/define.h"
#include "app/scene_loading_manager.h"
#include "app/sound_manager.h"
#include "data/text_marks.h"
#include "engine/clock.h"
#include "engine/literal.h"
#include "engine/number.h"
#include "features/social/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

using enum eFriendTapType;

namespace {
const WindowClass<CGUIFriendWindow> known{"CGUIFriendWindow"};
constexpr int title = 854, helpTopic = 41;
constexpr float HONOR_TIME = 0.18f;  // seconds between two friends

bool isPast(DateTime time) { return time <= serverNow(); }

bool anybodyToHonor() {
    return std::ranges::any_of(friends().GetMyFriendList(), isPast, &CMyFriendData::FriendHonorTime);
}

// Returns a handler that asks a question about a player. Their name is put between two texts.
OnClick askAbout(const CMyFriendData& user, int before, int after, int ok, void (*then)(std::int64_t)) {
    return [=] {
        question(title, GetString(before) + literal(user.NicName) + GetString(after), ok, [=] { then(user.key); });
    };
}

void accept(std::int64_t user) {
    if (std::ssize(friends().GetMyFriendList()) < Define::FriendMaxCount)
        FriendAccet(user);
    else
        notice(title, 858);  // the friends' list is full
}

Reward inviteReward(int step) {
    return {parseNumber<int>(GetString(2724 + step)).value_or(-1), GetString(2695 + step)};
}
}

void CGUIFriendWindow::CGUIFriendBar::SetData(const CMyFriendData& user) {
    auto leader = Reward::soldier(user.LeaderCode);
    leader.amount = 0;
    MemLeaderIcon.set(leader);
    MemNicNameTxt->text(playerTitle(user.UserLevel, user.NicName));
    MemTimeTxt->text(GetString(171), COtherConverter::AttTimetoString(user.LogoutTime));
    honorTime = user.FriendHonorTime;
    showHonorTime();
}

void CGUIFriendWindow::CGUIFriendBar::button(int number, int text, std::string_view face, OnClick tapped) {
    const auto path = fmt::format("0{}_Icon", number);
    at(path)->show(text);
    if (!text) return;
    Ref<Picture>(at(path))->name(std::string(face));
    Ref<Label>(at(path + "/Label"))->showText(text);
    at(path)->onClick(std::move(tapped));
}

void CGUIFriendWindow::CGUIFriendBar::showHonorTime() {
    MemHonorBlock->show(!isPast(honorTime));
    if (!isPast(honorTime)) MemHonorResetTimeTxt->text(COtherConverter::WaitTimetoString(honorTime));
}

void CGUIFriendWindow::Init() {
    closeOn(at("Body/Btn_X"));
    at("Body/Btn_Help")->onClick(opens("CGUIHelp", helpTopic));
    MemTapSet.Init({165, 166, 167}, [this](int tab) {
        MemSelectTapNumber = static_cast<eFriendTapType>(tab);
        SelectTap();
        NaviChack();
    });
    MemScroll.Init(0, [this](CGUIFriendBar& row, int i) { fill(row, listed[i]); });
    at("Body/Info_Friend/btn")->onClick([this] { return AllHonorDelegate(); });
    at("Body/Info_Bear/Button")->onClick([] { FriendGetRecommend(); });
    MemSerchFriend->onSubmit([this] { SerchSendEvent(); });
    for (int i = 0; i < MemInviteSteps.size(); ++i) MemInviteSteps[i].onClick([this, i] { RewardDelegate(i + 1); });
}

// The marks are set before the tab is selected, so that this tab keeps its mark until another one is chosen.
void CGUIFriendWindow::Open() {
    NaviChack();
    SelectTap();
    Update();  // the regular call comes a frame later
}

void CGUIFriendWindow::Open(const Value& tab) {
    MemSelectTapNumber = static_cast<eFriendTapType>(std::clamp<std::int64_t>(tab.number().value_or(0), 0, 2));
    MemSendTapType = friends().LastType;
    Open();
}

void CGUIFriendWindow::Update() {
    if (!toHonor.empty()) honorNext();
    MemALLCover->show(!anybodyToHonor());
    for (auto* row : MemScroll.shown()) row->showHonorTime();
}

void CGUIFriendWindow::Close() {
    if (!std::exchange(toHonor, {}).empty()) CSceneLoadingManager::GetInst().CloseRunLoading();
}

void CGUIFriendWindow::NaviChack() {
    MemTapSet.mark(static_cast<int>(GameFriend), friends().MyFriendNavi);
    MemTapSet.mark(static_cast<int>(ChackFriend), friends().ReQuestFriendNavi);
}

void CGUIFriendWindow::SelectTap() {
    const auto tab = friends().FriendLastTap = MemSelectTapNumber;
    if (tab == GameFriend) friends().MyFriendNavi = 0;
    if (tab == ChackFriend) friends().ReQuestFriendNavi = 0;
    MemTapSet.choose(static_cast<int>(tab));
    MemFriendPage->show(tab == GameFriend);
    MemSerchPage->show(tab == SerchFriend);
    MemRequestPage->show(tab == ChackFriend);
    GetFriendList();
    MemScroll.ReSelectData(static_cast<int>(listed.size()));
}

void CGUIFriendWindow::refresh() {
    GetFriendList();
    MemScroll.ReSelectDataSavePos2(static_cast<int>(listed.size()));
}

void CGUIFriendWindow::showStrangers(eFriendSerchType mode) {
    friends().LastType = MemSendTapType = mode;
    SelectTap();
}

void CGUIFriendWindow::requestSent() {
    if (MemSendTapType == eFriendSerchType::Serch)
        SelectTap();
    else
        refresh();
}

void CGUIFriendWindow::GetFriendList() {
    const bool searched = MemSendTapType == eFriendSerchType::Serch;
    const struct {
        const CFriendManager::Users& list;
        int title, empty, counted = 0;  // texts; `counted` is the one before the number of friends, 0: no number
    } tabs[] = {{friends().GetMyFriendList(), 162, 96301, 160},
                {searched ? friends().GetSerchFriendList() : friends().GetReCommendFriendList(), 163, 96302},
                {friends().GetRequestFriendList(), 164, 96303, 170}};
    const auto& tab = tabs[static_cast<int>(MemSelectTapNumber)];
    listed = tab.list;
    MemTitle->showText(tab.title);
    MemEmpty->showText(tab.empty);
    MemCountTxt->text(
        tab.counted ? fmt::format("{} [FFD34E]{}/{}", GetString(tab.counted), listed.size(), Define::FriendMaxCount)
                    : "");
    showInvitations();
}

void CGUIFriendWindow::fill(CGUIFriendBar& row, const CMyFriendData& user) {
    const auto pk = user.key;
    row.SetData(user);
    row.button(2, 178, "button_plain", [tab = MemSelectTapNumber, pk] {
        friends().SaveInfoUser(tab, pk);
        FriendInfoData(pk);
    });
    switch (MemSelectTapNumber) {
        case GameFriend:
            row.button(1, 181, "button_plain",
                       askAbout(user, 991, 996, 997, [](std::int64_t pk) { FriendDelete(pk); }));
            row.button(3, 182, "button_blue", [pk] { FriendHonorSend2(pk); });
            break;
        case SerchFriend:
            row.button(1, 0);
            row.button(3, 180, "button_blue",
                       askAbout(user, 973, 989, 990, [](std::int64_t pk) { FriendRequest(pk); }));
            break;
        default:
            row.button(1, 179, "button_plain",
                       askAbout(user, 991, 992, 993, [](std::int64_t pk) { FriendCancelSend(pk); }));
            row.button(3, 177, "button_blue", askAbout(user, 973, 994, 995, accept));
    }
}

Click CGUIFriendWindow::AllHonorDelegate() {
    if (!toHonor.empty() || !anybodyToHonor()) return Click::Ignored;
    for (auto& one : friends().GetMyFriendList()) toHonor.push_back(one.key);
    MemALLHonorTime = HONOR_TIME;
    CSceneLoadingManager::GetInst().OpenServerLoding();
    return Click::Done;
}

// Sends honor to the next friend. Friends who can't receive any yet are skipped without a pause.
void CGUIFriendWindow::honorNext() {
    if (MemALLHonorTime <= 0) {
        const auto* one = friends().myFriend(toHonor.back());
        toHonor.pop_back();
        if (one && isPast(one->FriendHonorTime)) {
            CSceneLoadingManager::GetInst().CloseRunLoading();  // restarts the wait, so that the screen doesn't darken
            CSceneLoadingManager::GetInst().OpenServerLoding();
            FriendHonorSend_ALL(one->key);
            MemALLHonorTime = HONOR_TIME;
        }
        if (toHonor.empty()) CSceneLoadingManager::GetInst().CloseRunLoading();
    }
    MemALLHonorTime -= Clock::dt();
}

void CGUIFriendWindow::SerchSendEvent() {
    FModManager::GetInst().PlaySoundUI(6022);
    const auto name = MemSerchFriend->value();
    MemSerchFriend->value("");
    if (name.empty()) return;
    const auto contains = [&](auto& list) { return std::ranges::count(list, name, &CMyFriendData::NicName); };
    if (name == player().Nick)
        notice(title, 860);  // the player's own name
    else if (contains(friends().GetMyFriendList()))
        notice(title, 861);  // already a friend
    else if (contains(friends().GetRequestFriendList()))
        notice(title, 862);  // they have sent a request
    else
        FriendSerch(name);
}

void CGUIFriendWindow::showInvitations() {
    const int invited = player().InviteCount;  // at present 0, since no screen shows the player's invitation code
    MemInviteCount->text(invited ? filled(GetString(96305), "<v>", invited) : GetString(96309));
    for (int step = 1; auto& one : MemInviteSteps) {
        one.card.set(inviteReward(step));
        one.card.chosen->show(Invites::claimable(step));
        one.card.check->show(Invites::claimed(step));
        one.card.dim(!Invites::claimable(step));
        one.needed->text(filled(GetString(96306), "<v>", Invites::needed(step++).value_or(0)));
    }
}

void CGUIFriendWindow::RewardDelegate(int step) {
    if (Invites::claimable(step)) SendFriendReferReward(MemRewardIdx = step);
}

void CGUIFriendWindow::RewardPopup() {
    if (MemRewardIdx > 0) CNGUIGetItemPopup::showGift(inviteReward(MemRewardIdx));
    showInvitations();
    NaviChack();
}
