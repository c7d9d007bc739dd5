#include "features/shop/packs/pack_popup.h"

#include "data/tables.h"
#include "features/shop/requests.h"
#include "features/shop/summon_mgr.h"
#include "player/player_manager.h"
#include "player/seen_today.h"
#include "ui/window_manager.h"

namespace {
constexpr auto global = "CGUIGlobalPackPopup", levelUp = "CGUILevelUpPackPopup", expPack = "CGUIExpPackagePopup",
               premium = "CGUIPremiumPackPopup";

// In these records, `title`, `info`, `warning` and `notToday` are ids of texts.
struct PackSet {
    std::uint32_t first;  // store index of the first pack; the others follow it
    int packs;
    int title, info;
    const char* art = "";  // picture beside a single pack
};
struct Offer {
    int warning;
    int notToday;  // text of the check box; 0: there is none
    std::vector<PackSet> sets;
};
const std::map<std::string, Offer> offers{
    {global, {2762, 1857, {{10000001, 3, 2759, 2760}}}},
    {"CGUIStarterPackPopup", {1856, 1857, {{10000011, 3, 1854, 1855}}}},
    {levelUp, {1865, 0, {{10000021, 2, 1866, 1864}, {10000023, 2, 1867, 1864}, {10000025, 2, 1868, 1864}}}},
    {"CGUINewBePackPopup", {1871, 1872, {{10000061, 1, 2196, 2197, "offer_rucksack"}}}},
    {"CGUILaunchingPackPopup", {1871, 1872, {{10000031, 1, 1869, 1870, "BM_LaunchingLimitPackage_01"}}}},
    {expPack, {1871, 1872, {{10000041, 1, 2127, 2128, "event_exp"}}}},
    {premium,
     {1873,
      0,
      {{10000001, 1, 1858, 1859, "BM_PremiumPackage_01"},
       {10000002, 1, 1860, 1861, "BM_PremiumPackage_02"},
       {10000003, 1, 1862, 1863, "BM_PremiumPackage_03"}}}},
};

const bool known = [] {
    for (auto& [name, offer] : offers) WindowClass<PackPopup>{name};
    return true;
}();

}

void PackPopup::Init() {
    closeOn(at("Body/Btn_X"));
    check->onClick([this] {
        markSeenToday(MemClassName);
        windows().ClouseWindow(MemClassName);
    });
    for (auto& card : cards) card.onBuy([](std::int32_t index) { SendCashShopBuy(index); });
}

void PackPopup::Open() {
    if (MemClassName != premium) return DataSetting();
    const auto next = nextPremiumPack();
    // The store indexes of the premium packs end in 1, 2 and 3.
    next ? select(next % 10 - 1) : windows().ClouseWindow(MemClassName);
}

// Opened with any value, the level-up popup shows its last set, and counts as seen today.
void PackPopup::Open(const Value&) {
    if (MemClassName != levelUp) return Open();
    markSeenToday(MemClassName);
    select(2);
}

void PackPopup::select(std::size_t set) {
    if (set < offers.at(MemClassName).sets.size()) chosen = set;
    DataSetting();
}

void PackPopup::DataSetting() {
    const auto& offer = offers.at(MemClassName);
    const auto& set = offer.sets[chosen];
    title->showText(set.title);
    info->showText(set.info);
    warning->showText(offer.warning);
    check->show(offer.notToday);
    if (offer.notToday) checkText->showText(offer.notToday);
    showcase->show(set.packs == 1);
    art->name(set.art);

    constexpr float spacing = 350;
    for (int i = 0; i < cards.size(); ++i) {
        cards[i].set(i < set.packs ? tables().GetPremiumIdxData(set.first + i) : PackCard::Rows(), i);
        auto& card = cards[i].object();
        card.place(set.packs == 1 ? spacing : spacing * (i - (set.packs - 1) / 2.f), card.place().y);
    }
    if (MemClassName == global) coverAllButNext();
    if (MemClassName == expPack) showExpPack();
}

// The packs are sold in order, so only the next one can be bought.
void PackPopup::coverAllButNext() {
    bool offered = false;
    for (auto index = offers.at(global).sets[0].first; auto& card : cards) {
        const bool bought = CGUISummonMgr::timesBought(index++) > 0;
        card.cover(bought || std::exchange(offered, true), bought);
    }
}

// In this pack each row names its slot. It can be bought several times.
void PackPopup::showExpPack() {
    const auto index = offers.at(expPack).sets[0].first;
    const auto rows = tables().GetPremiumIdxData(index);
    for (int slot = 0; slot < PackCard::slots; ++slot) {
        const auto row = std::ranges::find(rows, slot + 1, &CPremiumData::Order);
        cards[0].setSlot(slot, row == rows.end() ? nullptr : *row);
    }
    const int times = CGUISummonMgr::timesBought(index), limit = player().ExpPackageMaxCnt;
    const bool soldOut = times >= std::max(1, limit);
    cards[0].cover(soldOut, soldOut);
    countText->showText(2129);
    count->text("[FFE6C0]", times, "[FF965C]/", limit);
}
