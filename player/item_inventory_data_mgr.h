#pragma once
#include "engine/ordered_map.h"
#include "engine/singleton.h"
#include "player/item.h"
#include "protocol/records.h"

struct CHonorItemData {
    std::int32_t Type = 0, Count = 0;
};

// Everything that the player owns but soldiers and money. Filled anew at each login.
class CItemInventoryDataMgr : public CSingleton<CItemInventoryDataMgr> {
public:
    using Stats = std::array<float, 28>;  // by Common::eItemStat

    OrderedMap<std::int64_t, ItemPtr> MemItemDataList;            // equipment and skill books that nobody wears
    OrderedMap<std::int64_t, ItemPtr> MemAllItemDataList;         // these, and all that is worn
    OrderedMap<std::int64_t, WornItems> MemEquipDataList;         // by soldier
    OrderedMap<std::int64_t, ItemPtr> MemStoneLIst;               // stacks of stones
    std::map<std::int32_t, CHonorItemData> MemHonorItemList;      // what the honor shop has sold, by type
    std::map<std::int32_t, std::int32_t> MemPremiumBuyIndexList;  // how often an offer was bought
    std::int32_t ItemInvenCount = 30;                             // places for items
    std::int32_t MaxItemRank = 7, MaxSkillBookRank = 7;

    void Init();
    void ClearItems();  // all but stones; what the friend's soldier wears stays

    static ItemPtr ServerItemDataPasing(const SItemData& data, bool newitem);
    static ItemPtr ServerMaterialItemItemDataPasing(const SMaterialItemData& data);

    void AddItemList(const std::vector<SItemData>& list, bool newitem);
    void AddMaterialItemList(const std::vector<SMaterialItemData>& list);
    void AddNewItem(const ItemPtr& item);
    void AddNewItem(const SItemData& data, bool newitem);
    void AddNewItem(std::uint32_t code, CItem item);  // one that a lesson makes up: it lies in the inventory alone
    void AddNewAllItem(const ItemPtr& item);
    void AddNewEquipItem(const CItem& item, std::int64_t charpk, std::uint8_t equiparts, bool newitem);  // a copy of it
    void AddNewStoneItem(const ItemPtr& item);  // of a stack that is there, only the count changes
    void AddNewStoneItem(const SMaterialItemData& data);

    void DeleteItem(std::int64_t itempk);  // worn or not
    void DeleteEquipItem(std::int64_t charpk, std::int64_t itempk);
    void DeleteFriendItem();  // the friend's soldier goes home
    void DeleteStoneItem(std::int64_t itempk) { MemStoneLIst.erase(itempk); }

    // Null, 0 or nothing when there is none.
    ItemPtr GetItem(std::int64_t itempk) const { return MemItemDataList.get(itempk); }
    ItemPtr GetAllItem(std::int64_t itempk) const { return MemAllItemDataList.get(itempk); }
    bool SearchItem(std::int64_t itempk) const { return MemItemDataList.contains(itempk); }
    ItemPtr GetEquipItemData(std::int64_t itempk, std::int64_t charpk) const;
    ItemPtr GetEquipItemData(std::int64_t itempk) const;
    WornItems GetChrEquipItemData(std::int64_t charpk) const { return MemEquipDataList.get(charpk); }
    ItemPtr DeleteEquipItemData(std::int64_t charpk, std::uint8_t part) const;  // what a new item there would replace
    ItemPtr GetStoneItem(std::int64_t itempk) const { return MemStoneLIst.get(itempk); }
    ItemPtr GetStoneItemByCode(std::uint32_t code) const;
    std::int32_t GetStoneItemCount(std::uint32_t code) const;
    std::int64_t GetStoneItemCodeSerchPK(std::uint32_t code) const;
    void StoneItemCountSelect(std::int64_t itempk, std::int32_t count);
    bool MySkillBook() const;
    std::vector<std::int64_t> GetRankItemPK(std::uint32_t rank, Common::eItemType type) const;
    std::vector<std::int64_t> GetRankItemTypePK(std::uint32_t rank, Common::eSkillType type) const;  // of skill books
    bool NewItemTake() const;  // a soldier or an item carries its new mark

    // What options are worth. Only the main one, the first, grows with the enchantment.
    static float ItemUpGradetValue(const CItem& item, int option);
    static float ItemUpGradetValue(const CBaseItem* row, const CSoldierItem& item);
    static float NextItemUpGradetValue(const CItem& item, std::uint32_t level);
    static float ItemStatValue_At(const CItem& item);  // all that the options give to the attack
    static float ItemStatValue_Df(const CItem& item);
    static float ItemStatValue_Hp(const CItem& item);
    static Stats sumsOf(const WornItems& worn);
    Stats SoliderEquipItemStatValue(std::int64_t soliderpk) const;
    static Stats FriendSoliderEquipItemStatValue(std::int64_t soliderpk);         // of the player who is looked at
    std::vector<std::uint32_t> EquipSkillBookCode(std::int64_t soliderpk) const;  // the skills of the books it wears

    void ItemProduceAdd(const C2G_ITEM_PRODUCE_ACK& ack);

    void AddPremiumBuyIndexList(const std::vector<SShopData>& list);
    void AddPremiumBuyIndexList(const SShopData& data) { MemPremiumBuyIndexList[data.shop_index] = data.count; }
    void AddPremiumBuyIndexList(std::int32_t index) { ++MemPremiumBuyIndexList[index]; }
    void AddHonorItemList(const CHonorItemData& data) { MemHonorItemList[data.Type] = data; }

    static void UseSoldierTime(std::int64_t pk);  // notes on this device when a soldier was last used
};
inline CItemInventoryDataMgr& store() { return CItemInventoryDataMgr::GetInst(); }
extern template class CSingleton<CItemInventoryDataMgr>;
