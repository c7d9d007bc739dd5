#pragma once
#include "features/social/friend_manager.h"
#include "ui/cards.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// Shows the player's friends, players to send requests to, and requests to answer, and the rewards for invitations.
class CGUIFriendWindow : public INGUIWin {
public:
    void refresh();                             // updates the list, which keeps its position
    void showStrangers(eFriendSerchType mode);  // shows the players just found or suggested
    void requestSent();                         // called when a request was sent; restarts a list of search results
    void NaviChack();
    void RewardPopup();  // shows the reward for invitations that was requested

private:
    // Another player, in any of the lists.
    struct CGUIFriendBar : Row {
        ItemCard MemLeaderIcon = at("Char_Icon");
        Ref<Label> MemNicNameTxt = at("Name_Text");
        Ref<Label> MemTimeTxt = at("Time_Text");
        Ref<Object> MemHonorBlock = at("IconBlock");
        Ref<Label> MemHonorResetTimeTxt = at("IconBlock/Time");
        DateTime honorTime;

        void SetData(const CMyFriendData& user);
        void button(int number, int text, std::string_view face = {}, OnClick tapped = {});  // text 0: no button
        void showHonorTime();
    };
    struct InviteStep : Piece {
        ItemCard card = at("Card");
        Ref<Label> needed = at("Label");
    };

    Ref<Label> MemTitle = at("Body/Title/Label");
    TabRow MemTapSet = at("Body/Tabs");
    Ref<Label> MemCountTxt = at("Body/Count_Text");
    Rows<CGUIFriendBar> MemScroll = at("Body/List/Scroll");
    Ref<Label> MemEmpty = at("Body/List/Empty");
    Ref<Object> MemFriendPage = at("Body/Info_Friend"), MemSerchPage = at("Body/Info_Bear"),
                MemRequestPage = at("Body/Info_Wait");
    Ref<Object> MemALLCover = at("Body/Info_Friend/btn/cover");
    Ref<TextInput> MemSerchFriend = at("Body/Info_Bear/Input");
    Ref<Label> MemInviteCount = at("Body/Invite/Count");
    Pieces<InviteStep, Invites::steps> MemInviteSteps = at("Body/Invite/Grid/Step_{}");

    eFriendTapType MemSelectTapNumber = eFriendTapType::GameFriend;
    eFriendSerchType MemSendTapType = eFriendSerchType::Recommend;
    CFriendManager::Users listed;
    std::vector<std::int64_t> toHonor;  // friends who are still to receive honor, the next one last
    float MemALLHonorTime = 0;          // seconds until the next friend receives honor
    int MemRewardIdx = 0;

    void Init() override;
    void Open() override;
    void Open(const Value& tab) override;
    void Update() override;
    void Close() override;

    void SelectTap();
    void GetFriendList();
    void fill(CGUIFriendBar& row, const CMyFriendData& user);
    void showInvitations();
    Click AllHonorDelegate();
    void honorNext();
    void SerchSendEvent();
    void RewardDelegate(int step);
};
