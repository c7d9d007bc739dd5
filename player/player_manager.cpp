#include "player/player_manager.h"

#include "app/frame_manager.h"
#include "data/tables.h"
#include "features/lobby/top_bar_manager.h"
#include "ui/exit_manager.h"
#include "ui/other_converter.h"

namespace {
// Tells the bar of currencies, where there is one.
void show(void (CTopBarManager::*update)()) {
    const auto scene = CFrameManager::GetInst().GetNowSceneID();
    if (scene == Common::eSceneID::Frame_Lobby || scene == Common::eSceneID::Frame_Town_0)
        (CTopBarManager::GetInst().*update)();
}
}

void CPlayerManager::PlayerKey(std::int32_t value) {
    MemPlayerData.KeyValue = value;
    show(&CTopBarManager::KeyUpdate);
}

void CPlayerManager::PlayerGold(std::int32_t value) {
    MemPlayerData.Gold = value;
    show(&CTopBarManager::GoldUpdate);
}

void CPlayerManager::PlayerBuyCash(std::int32_t value) {
    MemPlayerData.BuyCash = value;
    show(&CTopBarManager::CashUpdate);
}

void CPlayerManager::PlayerFreeCash(std::int32_t value) {
    MemPlayerData.FreeCash = value;
    show(&CTopBarManager::CashUpdate);
}

void CPlayerManager::PlayerHonor(std::int32_t value) {
    MemPlayerData.Honor = value;
    show(&CTopBarManager::HonorUpdate);
}

void CPlayerManager::PlayerGallon(std::int32_t value) {
    MemPlayerData.Gallon = value;
    show(&CTopBarManager::GallonUpdate);
}

void CPlayerManager::PlayerAurelLight(std::int32_t value) {
    MemPlayerData.AurelLight = value;
    show(&CTopBarManager::AurelMoneyUpdate);
}

void CPlayerManager::DG_Ticket(std::int32_t value) {
    MemPlayerData.DG_Ticket = value;
    show(&CTopBarManager::WeekTicketUpdate);
}

void CPlayerManager::SetKeyData(const SKeyData& keys) {
    auto& player = MemPlayerData;
    player.KeyValue = keys.key_count;
    player.KeyMaxTime = keys.key_Max_time;
    player.KeyPKNum = keys.key_pk;
    player.SiegeKeyValue = keys.siege_key_count;
    player.SiegeKeyMaxTime = keys.siege_key_Max_time;
    // The timers add the keys that have come back since the server counted.
    COtherConverter::GetInst().GetKeyTimeText();
    COtherConverter::GetInst().GetSiegeKeyTimeText();
}

void CPlayerManager::ShopFreeDataSet(const SShopTimeBuy& offers) {
    const std::pair<std::int32_t, DateTime> each[] = {{offers.cashitem_index, offers.cashitemtime},
                                                      {offers.cashsoldier_index, offers.cashsoldiertime},
                                                      {offers.golditem_index, offers.golditemtime},
                                                      {offers.goldsoldier_index, offers.goldsoldiertime}};
    for (auto& [index, time] : each)
        if (index != 0) MemPlayerData.MemShopFreeTime[index] = time;
}

void CPlayerManager::ItemUpgradeStart(bool runs) {
    m_ItemUpgradeStart = runs;
    CExitManager::GetInst().SetCloseFlag(runs);
}

bool CPlayerManager::unlocked(Common::eContent content) const {
    return MemPlayerData.Level >= COtherXMLParser::GetInst().UnlockLevel(content);
}
