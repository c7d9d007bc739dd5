#pragma once
#include "features/quest/achievement_mgr.h"
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// An achievement with its progress, its reward and the button for its state.
class CNGUIAchievementBar : public Row {
public:
    void SetData(const AchievementData& data);

private:
    Ref<Picture> MemIcon = at("Icon");
    Ref<Label> MemTitle = at("Info_Text");
    Ref<Label> MemCommnet = at("Info_Text2");
    Ref<Picture> MemBar = at("Receive/Progress Bar/Bar");
    Ref<Label> MemAchieveValue = at("Receive/Progress Bar/Label");
    Ref<Picture> MemResultIcon = at("Receive/Icon_Item");
    Ref<Label> MemResultValue = at("Receive/Label");
    Ref<Object> m_VPIcon = at("Receive/Icon_VP");
    Ref<Label> m_VPLabel = at("Receive/Icon_VP/Label_VP");
    Ref<Object> MemRecieveBtn = at("Receive/Button_1");
    Ref<Object> MemDirectBtn = at("Receive/Button");
    Ref<Object> MemGrayBtn = at("Receive/GrayBtn");
    Ref<Label> MemGrayBtnText = at("Receive/GrayBtn/Label");
};

// Shows the daily, the weekly and the lasting achievements.
class CNGUIAchievement : public INGUIWin {
public:
    static CNGUIAchievement* opened();  // null while it is closed

    void ScrollSetting();   // shows the chosen tab from its start
    void updateProgress();  // updates the list, which keeps its position
    void SetVP();

private:
    using eTabs = AchievementMgr::eTabs;

    TabRow MemTabs = at("Body/Tabs");
    Rows<CNGUIAchievementBar> MemScroll = at("Body/QuestList/ScrollView");
    Ref<Object> MemVPView = at("Body/VP");
    Ref<Label> MemVPText = at("Body/VP/vpTxt");

    eTabs MemTabState = AchievementMgr::Daily;

    void Init() override;
    void Open() override { ScrollSetting(); }
    void HideWindow(bool hidden) override;
    void LanguageSetting() override;

    AchievementMgr::List& list() const { return achievements().listOf(MemTabState); }
    int sortList();  // returns the list's length
    void ScrollUpdate();
    void NewUpDate();
};
