#pragma once
#include "features/soldier/combine.h"
#include "features/soldier/evolution.h"
#include "features/soldier/reinforcement.h"
#include "features/soldier/stair_key.h"
#include "features/soldier/transcendence.h"
#include "features/soldier/upgrade_open_type.h"
#include "ui/tab_row.h"
#include "ui/window.h"

class UpgradeScene;

// A soldier in the list of the upgrade window.
struct CNGUISoldierUpgrade_Bar : SoldierCard {
    void SetData(const CSoldierDataBase& soldier, const ISoldierUpgradeLeftWin& panel, OnClick tapped);
    void SetEmptyData();
};

// The window in which soldiers are trained, evolved, combined and transcended: a panel for each on the left, the list
// of soldiers on the right. It is opened with a CSoldierUpgradeOpenType; without one, it shows the tab that is set in
// CGUINaviPopupMgr::SoldierState.
class CGUISoldierUpgrade : public INGUIWin, public StairOwner {
public:
    using Tab = Common::eSoldierUpgradeState;
    static CGUISoldierUpgrade* find();  // null in a scene without it

    Tab MemTabState = Tab::None;
    CGUIReinforcement reinforcement{*this, at("Reinforcement")};
    CGUIEvolution evolution{*this, at("Evolution")};
    CGUICombine combine{*this, at("Combine")};
    CGUITranscendence2 transcendence{*this, at("Transcendence")};
    ISoldierUpgradeLeftWin& panel();  // the panel of the open tab

    void openTab(Tab tab);   // opens the tab with nothing chosen
    void sortList();         // updates the list without scrolling
    void SetUpdateScroll();  // updates the list, and scrolls to its start
    void SetSelectPk_Enchant(std::int64_t pk);

    // Blocks all touches, from a request until it is refused or its result has been shown.
    void SetBluckPanel(bool on);
    bool IsBluckPanel() const { return MemBluckPanel && MemBluckPanel->shown(); }

    // The scene that shows a result
    void ViewClear();                     // creates the scene
    void StartEffect(int code, int suc);  // starts it; code: the soldier's new form, 0: unchanged; suc: 1 for a success
    void StartSucEffect() override;

    // Not called by the game, only by tests: the soldiers in the list.
    const std::vector<std::int64_t>& listed() const { return MemSortItem; }

private:
    void Init() override;
    void LanguageSetting() override;
    void Open() override { Open(Value()); }
    void Open(const Value& data) override;
    void Update() override;
    void HideWindow(bool hidden) override;
    void Close() override;

    void tabTapped(Tab tab);
    void filterTapped();
    void ScrollBarBtn(std::int64_t pk);
    int listSoldiers();  // fills MemSortItem; returns the number of cells in the grid

    std::array<ISoldierUpgradeLeftWin*, 4> MemTabWindows{&reinforcement, &evolution, &combine, &transcendence};
    TabRow MemTaps = at("Tap");
    TabRow MemSortBtn = at("GrowthBG/CharList/type");
    GridRows<CNGUISoldierUpgrade_Bar> MemScrl = at("GrowthBG/CharList/Scrollview");
    Ref<Label> MemEmpty = at("GrowthBG/CharList/Empty");
    Ref<Object> MemBluckPanel = at("Bluck_Panel");
    std::vector<std::int64_t> MemSortItem;  // keys of the listed soldiers
    Ref<UpgradeScene> MemEffectObj;
};
