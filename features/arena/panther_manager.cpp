#include "features/arena/panther_manager.h"

#include "features/arena/panther_hall.h"
#include "features/lobby/lobby_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

namespace {
void addRewards(const C2G_PANTER_RECEIPT_ACK& ack) {
    auto& player = CPlayerManager::GetInst();
    player.PlayerCash(ack.UpdateCash, ack.UpdateBuyCash);
    player.PlayerGold(ack.UpdateGold);
    player.PlayerHonor(ack.UpdateHonor);
    player.PlayerAurelLight(ack.UpdateAurelLight);

    if (const auto& soldier = ack.SoldierData; soldier.soldier_code)
        roster().InputData(soldier.soldier_pk, soldier.soldier_code, false, soldier.level, true, soldier.enchant);
    if (ack.ItemData.item_code) ownItems().AddNewItem(ack.ItemData, true);
    if (ack.MaterialItemData.item_code) ownItems().AddNewStoneItem(ack.MaterialItemData);
}

void copy(const SPanterRewardInfo& info, bool isSecond, PantherReward& slot) {
    // Receipt is 0 for a card that wasn't taken, 1 for the one taken now, and 2 for the one taken before.
    slot.AlreadyReceipt = isSecond ? info.Receipt != 0 : info.Receipt == 1;
    slot.RewardType = info.RewardType;
    slot.RewardCode = info.RewardCode;
    slot.RewardValue = info.RewardValue;
    if (info.RewardType != PantherReward::equipment) return;
    slot.ItemOptionType1 = info.RewardMainOp;
    slot.ItemOptionValue1 = info.RewardMainOpValue;
    slot.ItemOptionType2 = info.RewardSubOp1;
    slot.ItemOptionValue2 = info.RewardSubOpValue1;
    slot.ItemOptionType3 = info.RewardSubOp2;
    slot.ItemOptionValue3 = info.RewardSubOpValue2;
}
}

void PantherManager::SetPantherInfo(const SPanterData& data, int getindex) {
    m_ReceiptTime = data.ReceiptTime;
    m_Getting = getindex;
    m_NowPhase = m_Getting ? Phase::eAfterGet : m_ReceiptTime < serverNow() ? Phase::eCanGetIt : Phase::eStanByGet;
    if (m_Getting) m_NextChangeTime = serverNow() + std::chrono::seconds(m_Getting == 1 ? 30 : 10);
}

void PantherManager::SetPantherData(const C2G_PANTER_RECEIPT_ACK& ack) {
    addRewards(ack);
    SetPantherInfo(ack.PanterData, m_Getting ? 2 : 0);  // the first card is counted at the end of its effect
    for (std::size_t i = 0; i < std::min(m_Reward.size(), ack.PanterRewardList.size()); ++i)
        copy(ack.PanterRewardList[i], m_Getting != 0, m_Reward[i]);
    if (auto* hall = NGUIPanther::opened()) hall->RandomItemPacket(ack.GetNumber, ack.PanterData);
    CLobbyManager::GetInst().InvenNewIconOn();
}

void PantherManager::Update() {
    if (m_NowPhase == Phase::eAfterGet && m_NextChangeTime < serverNow()) {
        m_Getting = 0;
        m_NowPhase = Phase::eStanByGet;
        if (auto* hall = NGUIPanther::opened()) hall->RefreshItem();
    } else if (m_NowPhase == Phase::eStanByGet && m_ReceiptTime <= serverNow()) {
        m_NowPhase = Phase::eCanGetIt;
        if (auto* hall = NGUIPanther::opened()) hall->RefreshData();
    }
}
