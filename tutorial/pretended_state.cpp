#include "tutorial/pretended_state.h"

#include "data/tables.h"
#include "net/server_manager.h"

using enum Common::ShopCostType;

namespace {
enum { training = 1, dressing, evolving, selling = 8, transcending = 11 };  // quests, by their Index

struct Purse {
    Common::ShopCostType money;
    std::int32_t CPlayerData::*amount;
    void (CPlayerManager::*set)(std::int32_t);
};
constexpr Purse purses[] = {
    {Gold, &CPlayerData::Gold, &CPlayerManager::PlayerGold},
    {Cash, &CPlayerData::FreeCash, &CPlayerManager::PlayerFreeCash},
    {BuyCash, &CPlayerData::BuyCash, &CPlayerManager::PlayerBuyCash},
    {Honor, &CPlayerData::Honor, &CPlayerManager::PlayerHonor},
    {ArenaPoint, &CPlayerData::ArenaPoint, &CPlayerManager::PlayerArenaPoint},
    {Trophy, &CPlayerData::WarfareTrophy, &CPlayerManager::PlayerWarfareTrophy},
    {AurelLight, &CPlayerData::AurelLight, &CPlayerManager::PlayerAurelLight},
};
const Purse* purseOf(Common::ShopCostType money) {
    const auto found = std::ranges::find(purses, money == Pay ? Cash : money, &Purse::money);
    return found == std::end(purses) ? nullptr : found;
}

void setMoney(Common::ShopCostType money, std::int32_t amount) {
    const auto* purse = purseOf(money);
    if (!purse) return;
    auto& manager = CPlayerManager::GetInst();
    (manager.*purse->set)(amount);
    if (purse->money == Cash) manager.PlayerBuyCash(0);
}

void lendSoldiers(const CTutorialList& quest) {
    // Only a fully enchanted soldier can evolve or transcend, so in these two quests `SoldierLv` is the enchant level.
    const bool trained = quest.Index == evolving || quest.Index == transcending;
    roster().MemSoldierData.clear();
    for (std::size_t i = 0; i < quest.SoldierID.size(); ++i)
        roster().InputData_First({.soldier_pk = quest.SoldierPK[i] + PretendedState::idOffset,
                                  .soldier_code = quest.SoldierID[i],
                                  .level = trained ? 1 : quest.SoldierLv[i],
                                  .enchant = trained ? quest.SoldierLv[i] : 0});
    const bool hasLeader = quest.Index == training || quest.Index == dressing || quest.Index == selling;
    if (hasLeader && !quest.SoldierPK.empty()) roster().ChangeLeader(quest.SoldierPK[0] + PretendedState::idOffset);
}

void lendItems(const CTutorialList& quest) {
    ownItems().ClearItems();
    for (std::size_t i = 0; i < quest.ItemID.size(); ++i)
        ownItems().AddNewItem({.item_pk = quest.ItemPK[i] + PretendedState::idOffset,
                               .item_code = quest.ItemID[i],
                               .mainoption = quest.ItemOption[i],
                               .mainvalue = quest.ItemValue[i],
                               .enchant = static_cast<std::int8_t>(quest.ItemEnchant[i])},
                              false);
    ownItems().MemStoneLIst.clear();
    for (std::size_t i = 0; i < quest.MaterialID.size(); ++i)
        ownItems().AddNewStoneItem(SMaterialItemData{quest.MaterialPK[i] + PretendedState::idOffset,
                                                     quest.MaterialID[i], quest.MaterialCnt[i]});
}

void lendEngines(const CTutorialList& quest) {
    for (std::size_t i = 0; i < quest.WarfareID.size(); ++i)
        CTownUnitManager::GetInst().SetAttUnitList(SSiegeAtkWeapon{
            static_cast<std::int8_t>(CTownUnitManager::FindUnitNumber(quest.WarfareID[i])),
            static_cast<std::int8_t>(quest.WarfareEnchant[i]), static_cast<std::int8_t>(quest.WarfareID[i] % 10)});
}

// The first stage of the crusade is won, and its box still closed. The second puzzle lacks only its last piece.
void lendCrusade() {
    constexpr int allButTheCentre = 495;
    crusade().MemClearDunCode = 5000001;
    crusade().MemOpenBox = 0;
    crusade().MemItem = {0, 8, 0};
    for (int kind = 1; kind <= 3; ++kind)
        Prefs::set(fmt::format("{}_Pz{}", server().GetAccountID(), kind), kind == 2 ? allButTheCentre : 0);
}
}

PretendedState::PretendedState(const CTutorialList& quest) {
    lendSoldiers(quest);
    lendItems(quest);
    lendEngines(quest);
    for (std::size_t i = 0; i < quest.MoneyType.size(); ++i)
        setMoney(static_cast<Common::ShopCostType>(quest.MoneyType[i]), quest.MoneyValue[i]);
    lendCrusade();
}

PretendedState::~PretendedState() { suspend(true); }

void PretendedState::suspend(bool on) {
    if (std::exchange(suspended, on) == on) return;
    std::swap(roster(), soldiers);
    std::swap(ownItems(), items);
    std::swap(CTownUnitManager::GetInst(), engines);
    std::swap(crusade(), crusadeState);
    for (auto& one : purses) {
        const auto other = std::exchange(purse.*one.amount, player().*one.amount);
        (CPlayerManager::GetInst().*one.set)(other);
    }
}

std::int32_t PretendedState::remaining(const CTutorialList& quest, Common::ShopCostType money) {
    const auto entry = std::ranges::find(quest.MoneyType, static_cast<int>(money));
    if (entry != quest.MoneyType.end()) return quest.ChangeMoneyValue[entry - quest.MoneyType.begin()];
    return player().*purseOf(money)->amount;
}
