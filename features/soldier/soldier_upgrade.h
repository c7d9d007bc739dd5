#pragma once
#include "features/soldier/combine.h"
#include "features/soldier/evolution.h"
#include "features/soldier/reinforcement.h"
#include "features/soldier/stair_key.h"
#include "features/soldier/transcendence.h"
#include "features/soldier/upgrade_open_type.h"
#include "ui/tab_row.h"
#include "ui/window.h"

class UpgradeStage;

// A soldier in the list of the upgrade window.
struct CNGUISoldierUpgrade_Bar : SoldierCard {
    void SetData(const CSoldierDataBase& soldier, const ISoldierUpgradeLeftWin& panel, OnClick tapped);
    void SetEmptyData();
};

// Where soldiers are enchanted, evolved, combined and transcended: a panel for each on the left, the roster on the
// right. It is opened with a CSoldierUpgradeOpenType, or without data on the tab of DungeonDataMgr::SoldierState.
class CGUISoldierUpgrade : public INGUIWin, public StairOwner {
public:
    using Tab = Common::eSoldierUpgradeState;
    static CGUISoldierUpgrade* find();  // null in a scene without it

    Tab MemTabState = Tab::None;
    CGUIReinforcement reinforcement{*this, at("Reinforcement")};
    CGUIEvolution evolution{*this, at("Evolution")};
    CGUICombine combine{*this, at("Combine")};
    CGUITranscendence2 transcendence{*this, at("Transcendence")};
    ISoldierUpgradeLeftWin& panel();  // of the open tab

    void openTab(Tab tab);   // anew, with nobody chosen
    void sortList();         // lists the soldiers again, and stays where it was scrolled to
    void SetUpdateScroll();  // the same, from the top
    void SetSelectPk_Enchant(std::int64_t pk);
    const std::vector<std::int64_t>& listed() const { return MemSortItem; }

    // No touch gets through from a request until its refusal, or until its result has been seen.
    void SetBluckPanel(bool on);
    bool IsBluckPanel() const { return MemBluckPanel && MemBluckPanel->shown(); }

    // The scene of a result
    void ViewClear();
    void StartEffect(int code, int suc);
    void StartSucEffect() override;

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
    int listSoldiers();  // tells how many places the grid has: those of the roster

    std::array<ISoldierUpgradeLeftWin*, 4> MemTabWindows{&reinforcement, &evolution, &combine, &transcendence};
    TabRow MemTaps = at("Tap");
    TabRow MemSortBtn = at("GrowthBG/CharList/type");
    GridRows<CNGUISoldierUpgrade_Bar> MemScrl = at("GrowthBG/CharList/Scrollview");
    Ref<Label> MemEmpty = at("GrowthBG/CharList/Empty");
    Ref<Object> MemBluckPanel = at("Bluck_Panel");
    std::vector<std::int64_t> MemSortItem;  // who is listed
    Ref<UpgradeStage> MemEffectObj;
};
