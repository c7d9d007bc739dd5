#include "features/quest/asscess_time_manager.h"

#include <bit>

#include "app/news.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "ui/popup_manager.h"

namespace {
void addStones(CAllResultData& gains, std::int32_t total, const SMaterialItemData& stack) {
    const auto* kind = tables().GetItemData(stack.item_code);
    if (!kind) return;
    const auto held = ownItems().GetStoneItem(stack.item_pk);
    gains.MemItemCnt.emplace_back(kind->Name.localized(), total - (held ? held->ItemCount : 0));
    ownItems().AddNewStoneItem(stack);
}

// Keys are only shown: the server sends their new number in a message of its own.
void addReward(CAllResultData& gains, int type, std::int32_t total, const SMaterialItemData& stack) {
    using enum Common::TimeRewardType;
    auto& player = CPlayerManager::GetInst();
    const auto& held = player.MemPlayerData;
    switch (const auto kind = static_cast<Common::TimeRewardType>(type)) {
        case Cash:
            gains.MemCashvalue += total - held.FreeCash;
            player.PlayerFreeCash(total);
            break;
        case Gold:
            gains.MemGoldvalue += total - held.Gold;
            player.PlayerGold(total);
            break;
        case Honor:
            gains.MemHonorvalue += total - held.Honor;
            player.PlayerHonor(total);
            break;
        case Key: gains.MemKeyvalue += total - held.KeyValue; break;
        default:
            if (kind >= LowSoldierGem && kind <= VHightItemGem) addStones(gains, total, stack);
    }
}

const Listener eachFrame{News::frameRan, [] { CAsscessTimeManager::GetInst().Update(); }, 3};
}

// Sets the steps whose rewards were taken. Steps above the highest bit of `bits` keep their state; 0 clears all.
void CAsscessTimeManager::SetGetReward(int bits) {
    if (bits < 0) return;
    const auto width = static_cast<int>(std::bit_width(static_cast<unsigned>(bits)));
    MemGetReward = bits ? MemGetReward >> width << width | bits : 0;
}

void CAsscessTimeManager::SetRewardAck(const C2G_TR_ACCESSTIME_REWARD_ACK& ack) {
    CAllResultData gains;
    addReward(gains, ack.Item1_Type, ack.Item1_Value, ack.MaterialItem1);
    addReward(gains, ack.Item2_Type, ack.Item2_Value, ack.MaterialItem2);
    SetGetReward(ack.TR_AccessTime.process_count);
    CPopupManager::GetInst().OpenPopup({.MemOpenType = Common::ePopupOpenType::OpenAllReciveResult,
                                        .MemTitle = GetString(972),
                                        .MemOktext = GetString(836),
                                        .MemResultData = gains});
}

void CAsscessTimeManager::Update() {
    deltavalue += Clock::realDt() + Clock::missed();
    if (deltavalue >= 1) {
        --deltavalue;
        ++MemAsscessTime;
    }
}

bool CAsscessTimeManager::isDue(int index) const {
    const auto* step = tables().MemAccessTimeRewardData.find(index + 1);
    return step && !GetGetReward(index) && step->Time <= MemAsscessTime;
}

bool CAsscessTimeManager::GetAccessRewardState() const {
    for (int i = 0; i < steps; ++i)
        if (isDue(i)) return true;
    return false;
}
