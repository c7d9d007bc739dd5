#include "ui/reward.h"

#include "data/tables.h"
#include "player/all_result_data.h"
#include "ui/price.h"

Reward Reward::soldier(std::uint32_t code) {
    const auto* row = tables().GetMercenaryData(code);
    return row ? Reward{row->MemTexture, std::string(row->MemName.localized()), 1, row->MemRank} : Reward{};
}

Reward Reward::item(std::uint32_t code, int count) {
    const auto* row = tables().GetItemData(code);
    return row ? Reward{row->IconNumber, std::string(row->Name.localized()), count, row->Grade} : Reward{};
}

Reward Reward::mail(std::uint32_t code) {
    const auto* row = tables().GetMailRewardData(code);
    if (!row) return {};
    // For an item, TypeValue is its code; a summon always counts as one.
    constexpr int soldierSummon = 5, itemSummon = 6, item = 7, otherSummon = 9;
    const bool summon = row->Type == soldierSummon || row->Type == itemSummon || row->Type == otherSummon;
    const int amount = summon ? 1 : row->Type == item ? row->ItemCount : row->TypeValue;
    return {row->IconNumber, std::string(row->Text.localized()), amount};
}

Reward Reward::star(std::uint32_t goal) {
    const auto* row = tables().GetStarData(goal);
    return row ? Reward{row->IconNumber, std::string(row->Text.localized()), mail(row->MailRewardCode).amount}
               : Reward{};
}

Reward Reward::dungeon(std::int32_t index) {
    const auto* row = tables().MemDungeonItemRewardInfo.find(index);
    return row ? Reward{row->Icon, std::string(row->Text.localized())} : Reward{};
}

Reward Reward::bought(std::uint32_t storeIndex) {
    const auto* offer = tables().GetShopData_byCode(storeIndex);
    return offer ? Reward{offer->IconNumber, std::string(offer->ItemName.localized())} : Reward{};
}

std::vector<Reward> Reward::all(const CAllResultData& result) {
    std::vector<Reward> rewards{
        {Price::gold, "", result.MemGoldvalue},       {Price::crystals, "", result.MemCashvalue},
        {Price::honor, "", result.MemHonorvalue},     {Price::keys, "", result.MemKeyvalue},
        {Price::gallons, "", result.MemGallonvalue},  {Price::aurelLight, "", result.MemAurelvalue},
        {Price::trophies, "", result.MemTrophyvalue}, {Price::arenaMedals, "", result.MemArenaPointvalue},
        {Price::tickets, "", result.MemWeekTicket},
    };
    for (auto& [name, count] : result.MemItemCnt)
        for (auto& item : tables().MemItemDictionary)
            if (item.Name.localized() == name) {
                rewards.push_back({item.IconNumber, name, count, item.Grade});
                break;
            }
    std::erase_if(rewards, [](auto& reward) { return reward.amount <= 0; });
    return rewards;
}

void Reward::showIn(const Ref<Picture>& iconSlot, const Ref<Label>& nameSlot, const Ref<Label>& amountSlot) const {
    *this ? iconSlot->cell(icon) : iconSlot->name("");
    nameSlot->text(name);
    amountSlot->text(amount > 0 ? "x" + grouped(amount) : "");
}
