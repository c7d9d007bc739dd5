#pragma once
#include "features/social/mail_manager.h"
#include "ui/cards.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// A mail with its reward, its sender or occasion, and the time until it expires.
class CNGUIMailBoxBar : public Row {
public:
    void SetData(const Common::SMailData& mail);
    void showTime();
    static std::string GetTimeText(DateTime expiry);

private:
    ItemCard MemitemIcon = at("Item_Icon");
    Ref<Label> MemItemValueText = at("Value_Text");
    Ref<Label> MemMessageText = at("Info_Text");
    Ref<Label> MemTimeText = at("Receive/Time_Text");
    Ref<Object> MemRecieveBtn = at("Receive/Button");

    Common::SMailData MemMailData;

    std::string MessageSetting() const;
    void ItemIconSetting();
    bool CheckItem() const;
};

// The player's mails in four tabs, to be taken one by one or all at once.
class CNGUIMailBoxWin : public INGUIWin {
public:
    enum eTabState { eMoney, eGacha, eKey, eHonor, eMax };

    static void open(eTabState tab);  // `tab` is only selected if there is no mail at all
    static void refresh();            // updates the window if it is open

    void SetBlock(bool on) { MemBlock->show(on); }  // blocks taps until the window closes, at the latest

private:
    TabRow MemTab = at("Body/Tabs");
    Rows<CNGUIMailBoxBar> MemScroll = at("Body/MailList/ScrollView");
    Ref<Object> MemAllReciveBtn = at("Body/Btn_AllReceive");
    Ref<Object> MemGaryBtn = at("Body/Btn_Gray");
    Ref<Object> MemBlock = at("Block");

    std::array<CMailManager::Mails, eMax> MemMailList;
    eTabState MemTabState = eMoney;

    void Init() override;
    void Open() override;
    void Update() override;
    void Close() override;

    void SetScrollData();
    void SetTab();
};
