#pragma once
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

struct CTutorialList;

// A quest: what it teaches, what it pays, and a button for what is to be done with it.
struct CGUITutorial_Quest_Bar : Row {
    void SetData(const CTutorialList& quest);

private:
    Ref<Label> MemTitleTxt = at("Label_Name"), MemLVTxt = at("Label_Level"), MemInfoTxt = at("Info_Text2");
    Ref<Picture> MemIcon = at("Receive/Icon_Item");
    Ref<Label> MemItemTxt = at("Receive/Label");
    Ref<Object> MemBtn = at("Receive/Btn_1");
    Ref<Label> MemBtnTxt = at("Receive/Btn_1/Label");
    Ref<Object> MemCover = at("Cover"), MemCoverTxt = at("Cover/Label"), MemCoverBtn = at("Cover/Btn_2");
};

// The guide's quests: those that still pay, and those that have paid.
class CGUITutorial_Quest : public INGUIWin {
public:
    static void UpdateScroll();  // the open window shows what has changed

private:
    Rows<CGUITutorial_Quest_Bar> MemScroll = at("TutorialList/Scroll");
    TabRow MemTaps = at("Body/Tabs");
    Ref<Label> MemEmpty = at("TutorialList/Empty");
    std::vector<const CTutorialList*> MemTutorialList;

    void Init() override;
    void Open() override { ChangeTap(0); }
    void LanguageSetting() override;
    void ChangeTap(int tab);
};
