#pragma once
#include "engine/ordered_map.h"
#include "engine/singleton.h"
#include "player/item.h"
#include "protocol/records.h"

struct CHonorItemData {
    std::int32_t Type = 0, Count = 0;
};

// Everything that the player owns except soldiers and money. Filled again at each login.
class CItemInventoryDataMgr : public CSingleton<CItemInventoryDataMgr> {
public:
    using Stats = std::array<float, 28>;  // indexed by Common::eItemStat

    OrderedMap<std::int64_t, ItemPtr> MemItemDataList;            // equipment and skill books that no soldier wears
    OrderedMap<std::int64_t, ItemPtr> MemAllItemDataList;         // all equipment and skill books
    OrderedMap<std::int64_t, WornItems> MemEquipDataList;         // by soldier
    OrderedMap<std::int64_t, ItemPtr> MemStoneLIst;               // stacks of stones
    std::map<std::int32_t, CHonorItemData> MemHonorItemList;      // purchases from the honor shop; always empty
    std::map<std::int32_t, std::int32_t> MemPremiumBuyIndexList;  // how often each offer was bought
    std::int32_t ItemInvenCount = 30;                             // capacity for items
    std::int32_t MaxItemRank = 7, MaxSkillBookRank = 7;

    void Init();
    void ClearItems();  // removes equipment and skill books, except those that the borrowed soldier wears

    static ItemPtr ServerItemDataPasing(const SItemData& data, bool newitem);
    static ItemPtr ServerMaterialItemItemDataPasing(const SMaterialItemData& data);

    void AddItemList(const std::vector<SItemData>& list, bool newitem);
    void AddMaterialItemList(const std::vector<SMaterialItemData>& list);
    void AddNewItem(const ItemPtr& item);
    void AddNewItem(const SItemData& data, bool newitem);
    void AddNewItem(std::uint32_t code, CItem item);  // an item made up by a lesson; only added to MemItemDataList
    void AddNewAllItem(const ItemPtr& item);
    void AddNewEquipItem(const CItem& item, std::int64_t charpk, std::uint8_t equiparts, bool newitem);  // adds a copy
    void AddNewStoneItem(const ItemPtr& item);  // for an existing stack, only the count is updated
    void AddNewStoneItem(const SMaterialItemData& data);

    void DeleteItem(std::int64_t itempk);  // whether it is worn or not
    void DeleteEquipItem(std::int64_t charpk, std::int64_t itempk);
    void DeleteFriendItem();  // removes the items of the borrowed soldier
    void DeleteStoneItem(std::int64_t itempk) { MemStoneLIst.erase(itempk); }

    // These return null, 0 or an empty value if there is no such item.
    ItemPtr GetItem(std::int64_t itempk) const { return MemItemDataList.get(itempk); }
    ItemPtr GetAllItem(std::int64_t itempk) const { return MemAllItemDataList.get(itempk); }
    ItemPtr GetEquipItemData(std::int64_t itempk, std::int64_t charpk) const;
    WornItems GetChrEquipItemData(std::int64_t charpk) const { return MemEquipDataList.get(charpk); }
    // Despite its name, this only returns the item that a soldier wears in a slot, which a new one would replace.
    ItemPtr DeleteEquipItemData(std::int64_t charpk, std::uint8_t part) const;
    ItemPtr GetStoneItem(std::int64_t itempk) const { return MemStoneLIst.get(itempk); }
    ItemPtr GetStoneItemByCode(std::uint32_t code) const;
    std::int32_t GetStoneItemCount(std::uint32_t code) const;
    std::int64_t GetStoneItemCodeSerchPK(std::uint32_t code) const;
    void StoneItemCountSelect(std::int64_t itempk, std::int32_t count);
    bool MySkillBook() const;
    bool NewItemTake() const;  // whether a soldier or an item is marked as new

    // Values of an item's options, which are numbered from 1. Options 1 and 2 grow with the enchant level, but in a
    // soldier's stats (sumsOf), only option 1 does.
    static float ItemUpGradetValue(const CItem& item, int option);
    static float ItemUpGradetValue(const CBaseItem* row, const CSoldierItem& item);
    static float NextItemUpGradetValue(const CItem& item, std::uint32_t level);
    static Stats sumsOf(const WornItems& worn);
    Stats SoliderEquipItemStatValue(std::int64_t soliderpk) const;
    static Stats FriendSoliderEquipItemStatValue(std::int64_t soliderpk);         // for the player being viewed
    std::vector<std::uint32_t> EquipSkillBookCode(std::int64_t soliderpk) const;  // codes of the skills in its books

    void ItemProduceAdd(const C2G_ITEM_PRODUCE_ACK& ack);

    void AddPremiumBuyIndexList(const std::vector<SShopData>& list);
    void AddPremiumBuyIndexList(const SShopData& data) { MemPremiumBuyIndexList[data.shop_index] = data.count; }
    void AddPremiumBuyIndexList(std::int32_t index) { ++MemPremiumBuyIndexList[index]; }

    // Not called by the game:
    bool SearchItem(std::int64_t itempk) const { return MemItemDataList.contains(itempk); }
    ItemPtr GetEquipItemData(std::int64_t itempk) const;
    std::vector<std::int64_t> GetRankItemPK(std::uint32_t rank, Common::eItemType type) const;
    std::vector<std::int64_t> GetRankItemTypePK(std::uint32_t rank, Common::eSkillType type) const;  // of skill books
    static float ItemStatValue_At(const CItem& item);  // sum of the options that raise attack
    static float ItemStatValue_Df(const CItem& item);
    static float ItemStatValue_Hp(const CItem& item);
    void AddHonorItemList(const CHonorItemData& data) { MemHonorItemList[data.Type] = data; }
    static void UseSoldierTime(std::int64_t pk);  // stores in the preferences when a soldier was last used
};
inline CItemInventoryDataMgr& ownItems() { return CItemInventoryDataMgr::GetInst(); }
extern template class CSingleton<CItemInventoryDataMgr>;
