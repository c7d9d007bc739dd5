#include "player/item_inventory_data_mgr.h"

#include "app/define.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

template class CSingleton<CItemInventoryDataMgr>;

using Common::eItemType;

namespace {
const CPasSkillData* skillOf(const CItem& item) {
    return item.IsSkillBook() ? tables().GetPasSkillData(item.BaseItem->StatValue3) : nullptr;
}
}

void CItemInventoryDataMgr::Init() {
    MemItemDataList.clear();
    MemAllItemDataList.clear();
    MemEquipDataList.clear();
    MemStoneLIst.clear();
    MemHonorItemList.clear();
}

void CItemInventoryDataMgr::ClearItems() {
    const auto borrowedItems = GetChrEquipItemData(Define::FRIEND);
    MemItemDataList.clear();
    MemAllItemDataList.clear();
    MemEquipDataList.clear();
    if (std::ranges::any_of(borrowedItems, [](auto& item) { return item != nullptr; }))
        MemEquipDataList[Define::FRIEND] = borrowedItems;
}

ItemPtr CItemInventoryDataMgr::ServerItemDataPasing(const SItemData& data, bool newitem) {
    return std::make_shared<CItem>(CItem{.BaseItem = tables().GetBaseItem(data.item_code),
                                         .ItemPk = data.item_pk,
                                         .EquipPk = data.equiped_soldier,
                                         .Level = static_cast<std::uint8_t>(data.enchant),
                                         .OptionOne = static_cast<std::uint32_t>(data.mainoption),
                                         .OptionOneValue = data.mainvalue,
                                         .OptionTwo = static_cast<std::uint32_t>(data.suboption1),
                                         .OptionTwoValue = data.suboption1value,
                                         .OptionThree = static_cast<std::uint32_t>(data.suboption2),
                                         .OptionThreeValue = data.suboption2value,
                                         .ItemCount = 1,
                                         .EquipPart = static_cast<std::uint8_t>(data.equiped_type),
                                         .Expvalue = data.enchant_exp,
                                         .NewItem = newitem});
}

ItemPtr CItemInventoryDataMgr::ServerMaterialItemItemDataPasing(const SMaterialItemData& data) {
    return std::make_shared<CItem>(
        CItem{.BaseItem = tables().GetBaseItem(data.item_code), .ItemPk = data.item_pk, .ItemCount = data.itemcount});
}

void CItemInventoryDataMgr::AddItemList(const std::vector<SItemData>& list, bool newitem) {
    for (auto& data : list) {
        const auto item = ServerItemDataPasing(data, newitem);
        if (!item->BaseItem || !item->BaseItem->Code) {
            Log::warning("the server has sent an item with the unknown code {}", data.item_code);
            continue;
        }
        if (item->ItemPk == 0) continue;
        if (item->EquipPk != 0)
            AddNewEquipItem(*item, item->EquipPk, item->EquipPart, newitem);
        else if (item->BaseItem->IsEquip() || item->IsSkillBook())
            AddNewItem(item);
    }
}

void CItemInventoryDataMgr::AddMaterialItemList(const std::vector<SMaterialItemData>& list) {
    for (auto& data : list) AddNewStoneItem(data);
}

void CItemInventoryDataMgr::AddNewItem(const ItemPtr& item) {
    if (item->ItemPk == 0) return;
    MemAllItemDataList[item->ItemPk] = item;
    if (item->EquipPk == 0) MemItemDataList[item->ItemPk] = item;
}

void CItemInventoryDataMgr::AddNewItem(const SItemData& data, bool newitem) {
    AddNewItem(ServerItemDataPasing(data, newitem));
}

void CItemInventoryDataMgr::AddNewItem(std::uint32_t code, CItem item) {
    item.BaseItem = tables().GetBaseItem(code);
    if (item.ItemPk != 0 && item.EquipPk == 0) MemItemDataList[item.ItemPk] = std::make_shared<CItem>(item);
}

void CItemInventoryDataMgr::AddNewAllItem(const ItemPtr& item) {
    if (item->ItemPk != 0) MemAllItemDataList[item->ItemPk] = item;
}

void CItemInventoryDataMgr::AddNewEquipItem(const CItem& item, std::int64_t charpk, std::uint8_t equiparts,
                                            bool newitem) {
    const auto worn = std::make_shared<CItem>(item);
    worn->EquipPk = charpk;
    worn->EquipPart = equiparts;
    worn->NewItem = newitem;
    AddNewAllItem(worn);
    if (equiparts == 0 && !MemEquipDataList.contains(charpk)) equiparts = 1;  // a first item always gets a slot
    auto& all = MemEquipDataList[charpk];
    if (equiparts >= 1 && equiparts <= all.size()) all[equiparts - 1] = worn;
}

void CItemInventoryDataMgr::AddNewStoneItem(const ItemPtr& item) {
    if (item->ItemPk != 0 && !MemStoneLIst.add(item->ItemPk, item))
        MemStoneLIst[item->ItemPk]->ItemCount = item->ItemCount;
}

void CItemInventoryDataMgr::AddNewStoneItem(const SMaterialItemData& data) {
    AddNewStoneItem(ServerMaterialItemItemDataPasing(data));
}

void CItemInventoryDataMgr::DeleteItem(std::int64_t itempk) {
    for (auto& [soldier, worn] : MemEquipDataList)
        if (GetEquipItemData(itempk, soldier)) DeleteEquipItem(soldier, itempk);
    MemItemDataList.erase(itempk);
    MemAllItemDataList.erase(itempk);
}

void CItemInventoryDataMgr::DeleteEquipItem(std::int64_t charpk, std::int64_t itempk) {
    if (!MemEquipDataList.contains(charpk)) return;
    auto& worn = MemEquipDataList[charpk];
    const auto slot = std::ranges::find_if(worn, [&](auto& item) { return item && item->ItemPk == itempk; });
    const bool woreNothing = worn == WornItems{};
    if (slot != worn.end()) slot->reset();
    if (MemAllItemDataList.erase(itempk) && woreNothing) MemEquipDataList.erase(charpk);
}

void CItemInventoryDataMgr::DeleteFriendItem() {
    for (auto& item : GetChrEquipItemData(Define::FRIEND))
        if (item) {
            MemItemDataList.erase(item->ItemPk);
            MemAllItemDataList.erase(item->ItemPk);
        }
}

ItemPtr CItemInventoryDataMgr::GetEquipItemData(std::int64_t itempk, std::int64_t charpk) const {
    const auto worn = GetChrEquipItemData(charpk);
    const auto found = std::ranges::find_if(worn, [&](auto& item) { return item && item->ItemPk == itempk; });
    return found == worn.end() ? nullptr : *found;
}

ItemPtr CItemInventoryDataMgr::DeleteEquipItemData(std::int64_t charpk, std::uint8_t part) const {
    const auto worn = GetChrEquipItemData(charpk);
    return part >= 1 && part <= worn.size() ? worn[part - 1] : nullptr;
}

ItemPtr CItemInventoryDataMgr::GetStoneItemByCode(std::uint32_t code) const {
    for (auto& [pk, stack] : MemStoneLIst)
        if (stack->BaseItem && stack->BaseItem->Code == code) return stack;
    return nullptr;
}

std::int32_t CItemInventoryDataMgr::GetStoneItemCount(std::uint32_t code) const {
    const auto stack = GetStoneItemByCode(code);
    return stack ? stack->ItemCount : 0;
}

std::int64_t CItemInventoryDataMgr::GetStoneItemCodeSerchPK(std::uint32_t code) const {
    const auto stack = GetStoneItemByCode(code);
    return stack ? stack->ItemPk : 0;
}

void CItemInventoryDataMgr::StoneItemCountSelect(std::int64_t itempk, std::int32_t count) {
    if (const auto stack = GetStoneItem(itempk))
        stack->ItemCount = count;
    else
        Log::error("the player has no stack of stones with the server id {}", itempk);
}

bool CItemInventoryDataMgr::MySkillBook() const {
    return std::ranges::any_of(MemItemDataList, [](auto& owned) { return owned.second->IsSkillBook(); });
}

bool CItemInventoryDataMgr::NewItemTake() const {
    return std::ranges::any_of(roster().MemSoldierData, [](auto& owned) { return owned.second->MemNew; }) ||
           std::ranges::any_of(MemItemDataList, [](auto& owned) { return owned.second->NewItem; });
}

std::vector<std::uint32_t> CItemInventoryDataMgr::EquipSkillBookCode(std::int64_t soliderpk) const {
    std::vector<std::uint32_t> codes;
    for (auto& item : GetChrEquipItemData(soliderpk))
        if (const auto* skill = item ? skillOf(*item) : nullptr) codes.push_back(skill->SkillCode);
    return codes;
}

void CItemInventoryDataMgr::ItemProduceAdd(const C2G_ITEM_PRODUCE_ACK& ack) {
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    for (auto pk : ack.DeleteItemDataList) DeleteItem(pk);
    AddItemList({ack.NewItem}, true);
    const std::pair<std::int64_t, std::int32_t> materials[] = {{ack.MaterialItemPK, ack.MaterialItemCount},
                                                               {ack.MaterialItemPK2, ack.MaterialItemCount2}};
    for (auto [pk, count] : materials)
        if (count == 0)
            DeleteStoneItem(pk);
        else if (const auto stack = GetStoneItem(pk))
            stack->ItemCount = count;
}

void CItemInventoryDataMgr::AddPremiumBuyIndexList(const std::vector<SShopData>& list) {
    for (auto& offer : list) MemPremiumBuyIndexList.try_emplace(offer.shop_index, offer.count);
}

// Not called by the game

ItemPtr CItemInventoryDataMgr::GetEquipItemData(std::int64_t itempk) const {
    for (auto& [soldier, worn] : MemEquipDataList)
        if (auto item = GetEquipItemData(itempk, soldier)) return item;
    return nullptr;
}

std::vector<std::int64_t> CItemInventoryDataMgr::GetRankItemPK(std::uint32_t rank, eItemType type) const {
    std::vector<std::int64_t> found;
    for (auto& [pk, item] : MemItemDataList)
        if (item->BaseItem && item->BaseItem->Type == type && item->BaseItem->Grade == rank) found.push_back(pk);
    return found;
}

std::vector<std::int64_t> CItemInventoryDataMgr::GetRankItemTypePK(std::uint32_t rank, Common::eSkillType type) const {
    auto found = GetRankItemPK(rank, eItemType::eSkillBook);
    std::erase_if(found, [&](auto pk) {
        const auto* skill = skillOf(*GetItem(pk));
        return !skill || skill->SkillType != type;
    });
    return found;
}

// The preferences store the time as this sum, which leaves out the day.
void CItemInventoryDataMgr::UseSoldierTime(std::int64_t pk) {
    const DateTime now(std::chrono::time_point_cast<DateTime::Ticks>(Clock::date()));
    const auto time = now.timeOfDay();
    const auto sum = int(now.date().year()) * 100000 + unsigned(now.date().month()) * 10000 +
                     time.hours().count() * 1000 + time.minutes().count() * 100 + time.seconds().count();
    Prefs::set(std::to_string(pk), static_cast<int>(sum));
}
