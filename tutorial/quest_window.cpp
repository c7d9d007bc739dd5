#include "tutorial/quest_window.h"

#include "data/tables.h"
#include "tutorial/quests.h"
#include "tutorial/requests.h"
#include "ui/open_window.h"

namespace {
constexpr auto className = "CGUITutorial_Quest";
const WindowClass<CGUITutorial_Quest> known{className};
constexpr int unrewardedTab = 0;
}

void CGUITutorial_Quest_Bar::SetData(const CTutorialList& quest) {
    const auto state = CTutorialMngr::stateOf(quest);
    const bool done = state == CTutorialMngr::done, rewarded = state == CTutorialMngr::rewarded;
    MemTitleTxt->showText(quest.Title);
    MemInfoTxt->text(GetString(quest.Explain));
    MemLVTxt->text("Lv.", quest.Level);
    MemIcon->cell(quest.IconCode);
    MemItemTxt->text(GetString(quest.RewardString));

    MemBtnTxt->showText(done ? 4898 : 4897);  // "Take it", "Begin"
    MemBtn->get<Picture>()->name(done ? "button_gold" : "button_blue");
    const auto startOrCollect = [&quest, done] {
        done ? SendTutorialComplete(quest.Index) : void(CTutorialMngr::GetInst().Open(quest));
    };
    MemBtn->onClick(startOrCollect);
    MemCoverBtn->onClick(startOrCollect);
    MemCover->show(rewarded || std::cmp_less(player().Level, quest.Level));
    for (auto* part : {&MemCoverTxt, &MemCoverBtn}) (*part)->show(rewarded);
}

void CGUITutorial_Quest::Init() {
    closeOn(at("Body/Btn_X"));
    MemScroll.Init(0, [this](CGUITutorial_Quest_Bar& row, int i) { row.SetData(*MemTutorialList[i]); });
}

void CGUITutorial_Quest::LanguageSetting() {
    const int tab = MemTaps.chosen();
    MemTaps.Init({97254, 97255}, [this](int chosen) { ChangeTap(chosen); });
    MemTaps.choose(tab);
}

// Scrolls to the first reward that can be collected.
void CGUITutorial_Quest::ChangeTap(int tab) {
    MemTaps.choose(tab);
    MemTutorialList.clear();
    for (auto& quest : tables().MemTutorialQuestList)
        if (CTutorialMngr::listed(quest) &&
            (CTutorialMngr::stateOf(quest) == CTutorialMngr::rewarded) == (tab != unrewardedTab))
            MemTutorialList.push_back(&quest);
    MemScroll.ReSelectData(static_cast<int>(MemTutorialList.size()));
    const auto isDone = [](auto* quest) { return CTutorialMngr::stateOf(*quest) == CTutorialMngr::done; };
    const auto reward = std::ranges::find_if(MemTutorialList, isDone);
    if (reward != MemTutorialList.end()) MemScroll.show(static_cast<int>(reward - MemTutorialList.begin()));
    MemEmpty->showText(tab == unrewardedTab ? 4904 : 4040);
}

void CGUITutorial_Quest::UpdateScroll() {
    if (auto* window = findOpenWindow<CGUITutorial_Quest>(className)) window->ChangeTap(window->MemTaps.chosen());
}
