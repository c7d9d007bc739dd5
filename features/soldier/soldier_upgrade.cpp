#include "features/soldier/soldier_upgrade.h"

#include "features/town/frame_town.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
using Tab = CGUISoldierUpgrade::Tab;
constexpr std::optional<eMercenaryType> filters[] = {std::nullopt, eMercenaryType::Balance, eMercenaryType::Dealer,
                                                     eMercenaryType::Tanker, eMercenaryType::Supporter};

// The tab that another screen has asked for. Only Evolution and Combine can be asked for in this way.
Tab requestedTab() {
    const auto tab = navi().SoldierState;
    return tab == Tab::Evolution || tab == Tab::Combine ? tab : Tab::Reinforcement;
}

// Despite its name, TownObjHide(true) shows the town.
void showTown(bool on) {
    if (auto* town = CFrameTown::current()) town->GetBuildBase().TownObjHide(on);
}

// An empty window. No scene creates it, so closing it after an upgrade has no effect.
struct CSoldierUpgradePopup : INGUIWin {};

const WindowClass<CGUISoldierUpgrade> known{"CGUISoldierUpgrade"};
const WindowClass<CSoldierUpgradePopup> popup{"CSoldierUpgradePopup"};
}

CGUISoldierUpgrade* CGUISoldierUpgrade::find() { return windows().find<CGUISoldierUpgrade>("CGUISoldierUpgrade"); }

void CGUISoldierUpgrade::Init() {
    closeOn(at("TopBar/Btn_Close"));
    at("Help_Btn")->onClick(opens("CGUIHelp", Common::eHelpTextType::eSoldierGrow));
    for (auto* one : MemTabWindows) one->Init();
    MemScrl.Init(0, [this](CNGUISoldierUpgrade_Bar& row, int index) {
        const auto pk = index < std::ssize(MemSortItem) ? MemSortItem[index] : 0;
        const auto soldier = roster().FindSoldierPKData(pk);
        soldier ? row.SetData(*soldier, panel(), [=, this] { ScrollBarBtn(pk); }) : row.SetEmptyData();
    });
}

void CGUISoldierUpgrade::LanguageSetting() {
    const int filter = MemSortBtn.chosen();
    MemTaps.Init({91002, 91003, 91004, 91005}, [this](int tab) { tabTapped(static_cast<Tab>(tab)); });
    MemSortBtn.Init({96010, 96011, 96012, 96013, 96014}, [this](int) { filterTapped(); });
    MemTaps.choose(static_cast<int>(MemTabState));
    MemSortBtn.choose(filter);
}

void CGUISoldierUpgrade::Open(const Value& data) {
    auto wanted = data.as<CSoldierUpgradeOpenType>() ? *data.as<CSoldierUpgradeOpenType>()
                                                     : CSoldierUpgradeOpenType{.type = requestedTab()};
    if (wanted.type < Tab::Reinforcement || wanted.type > Tab::Transcendence) wanted.type = Tab::Reinforcement;
    navi().SoldierState = Tab::None;
    SetBluckPanel(false);
    showTown(false);

    MemSortBtn.choose(0);
    openTab(wanted.type);
    if (const auto soldier = roster().FindSoldierPKData(wanted.pk)) {
        panel().preselect(*soldier);
        SetUpdateScroll();
    }
}

void CGUISoldierUpgrade::Update() {
    if (MemTabState != Tab::None) panel().Update();
}

// The window that covered this one may have changed the player's soldiers and gold.
void CGUISoldierUpgrade::HideWindow(bool hidden) {
    if (hidden) return;
    panel().UpdateInfo();
    sortList();
}

void CGUISoldierUpgrade::Close() { showTown(true); }

void CGUISoldierUpgrade::SetBluckPanel(bool on) {
    if (MemBluckPanel) MemBluckPanel->show(on);
}

// Tabs

ISoldierUpgradeLeftWin& CGUISoldierUpgrade::panel() {
    return *MemTabWindows[std::max(0, static_cast<int>(MemTabState))];
}

void CGUISoldierUpgrade::openTab(Tab tab) {
    MemTabState = tab;
    MemTaps.choose(static_cast<int>(tab));
    for (auto* one : MemTabWindows) one->show(one == &panel());
    panel().Open();
    SetUpdateScroll();
}

void CGUISoldierUpgrade::tabTapped(Tab tab) {
    MemSortBtn.choose(0);
    tab == Tab::Evolution || tab != MemTabState ? openTab(tab) : sortList();
}

// A tap on a filter clears the choice in the evolution panel, but in no other.
void CGUISoldierUpgrade::filterTapped() { MemTabState == Tab::Evolution ? openTab(MemTabState) : SetUpdateScroll(); }

void CGUISoldierUpgrade::SetSelectPk_Enchant(std::int64_t pk) {
    if (const auto soldier = roster().FindSoldierPKData(pk)) reinforcement.preselect(*soldier);
    SetUpdateScroll();
}

// The list

void CGUISoldierUpgrade::sortList() { MemScrl.ReSelectDataSavePos(listSoldiers()); }
void CGUISoldierUpgrade::SetUpdateScroll() { MemScrl.ReSelectData(listSoldiers()); }

int CGUISoldierUpgrade::listSoldiers() {
    const auto filter = filters[MemSortBtn.chosen()];
    std::vector<std::pair<std::int64_t, std::int64_t>> listed;
    for (auto& [pk, soldier] : roster().MemSoldierData)
        if (!filter || soldier->MemMercenaryBase->MemType == filter)
            if (const auto key = panel().sortKey(*soldier)) listed.emplace_back(*key, pk);
    std::ranges::stable_sort(listed, {}, [](auto& one) { return one.first; });

    MemSortItem.clear();
    for (auto [key, pk] : listed) MemSortItem.push_back(pk);
    MemEmpty->showText(filter ? 96007 : panel().emptyListText());  // nobody has this role
    return listed.empty() ? 0 : std::max(roster().MemMaxSoldierCount, static_cast<int>(listed.size()));
}

void CGUISoldierUpgrade::ScrollBarBtn(std::int64_t pk) {
    if (const auto soldier = roster().FindSoldierPKData(pk)) panel().ScrollBarBtn(*soldier);
    const bool enchants = MemTabState == Tab::Reinforcement, transcends = MemTabState == Tab::Transcendence;
    transcends || (enchants && reinforcement.materials().empty()) ? SetUpdateScroll() : sortList();
}
