#pragma once
#include "features/social/chat_manager.h"
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// A line of the chat. If it is about a gain, a tap on the soldier or item shows its details.
class CGUIChatItemList : public Row {
public:
    void SetData(const CChatData& line);

private:
    Ref<Label> MemName = at("name");
    Ref<Label> MemOther1 = at("1");
    Ref<Label> MemGain = at("gain");
    Ref<Object> MemStar = at("star");
    Ref<Label> MemRank = at("rank");
    Ref<Label> MemOther2 = at("2");

    void showGain(const CChatData& line);
};

// The chat window, with tabs for the channel, the guild, and what other players gain. The title screen opens it with 1:
// from then on it receives lines, even while it is closed.
class CGUIChatting : public INGUIWin {
public:
    static CGUIChatting* findListening();  // null before the title screen has opened it
    bool isopen() const { return MemOpen && !MemIsUpdate; }

    void RenderChat(const CChatManager::Lines& chatdatas_, bool reset_);  // reset_: replaces the tab's lines
    void SetChannelTitle();                                               // adds a line that names the channel
    void ClearChatList();
    void GuildChatDataClear();

private:
    TabRow MemTabs = at("Body/Tabs");
    Ref<Label> MemNChannelBtnTxt = at("Body/Tabs/NChannel/Label");
    Ref<TextInput> MemChannelInput = at("Body/Tabs/NChannel/Input");
    Ref<TextInput> MemInputbtn = at("Body/Inputbtn");
    Ref<Picture> MemGround = at("Body/Chatting");
    Ref<Label> MemEmpty = at("Body/Chatting/Empty");
    Rows<CGUIChatItemList> MemScrollView = at("Body/Chatting/ScrollView");

    std::array<CChatManager::Lines, 3> MemChatList;  // by tab
    int MemScrollSelect = CChatManager::normal;      // the tab that is shown
    bool listens = false;
    bool isstart = false;      // the window was shown since the login
    bool MemIsUpdate = false;  // opened, but hidden until there is a channel

    void Init() override;
    void Open() override;
    void Open(const Value& data) override;
    void Update() override;
    void Destroy() override { chat().CloseDisplay(); }
    void Appear(bool on) override;

    void reveal();
    void tabTapped(int tab);
    void showTab(int tab);
    void showRows();
    void showHints();
};
