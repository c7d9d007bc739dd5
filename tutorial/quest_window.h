#pragma once
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

struct CTutorialList;

// A quest in the list: what it teaches, its reward, and a button that starts it or collects the reward.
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

// Lists the guide's quests. One tab has those that are already rewarded, the other one the rest.
class CGUITutorial_Quest : public INGUIWin {
public:
    static void UpdateScroll();  // refreshes the window if it is open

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
