#include "player/player_manager.h"

#include "app/news.h"
#include "data/tables.h"

template class CSingleton<CPlayerManager>;

using News::Currency;

void CPlayerManager::PlayerKey(std::int32_t value) {
    MemPlayerData.KeyValue = value;
    News::currencyChanged.tell(Currency::keys);
}

void CPlayerManager::PlayerGold(std::int32_t value) {
    MemPlayerData.Gold = value;
    News::currencyChanged.tell(Currency::gold);
}

void CPlayerManager::PlayerBuyCash(std::int32_t value) {
    MemPlayerData.BuyCash = value;
    News::currencyChanged.tell(Currency::cash);
}

void CPlayerManager::PlayerFreeCash(std::int32_t value) {
    MemPlayerData.FreeCash = value;
    News::currencyChanged.tell(Currency::cash);
}

void CPlayerManager::PlayerHonor(std::int32_t value) {
    MemPlayerData.Honor = value;
    News::currencyChanged.tell(Currency::honor);
}

void CPlayerManager::PlayerGallon(std::int32_t value) {
    MemPlayerData.Gallon = value;
    News::currencyChanged.tell(Currency::gallon);
}

void CPlayerManager::PlayerAurelLight(std::int32_t value) {
    MemPlayerData.AurelLight = value;
    News::currencyChanged.tell(Currency::aurelLight);
}

void CPlayerManager::PlayerArenaPoint(std::int32_t value) {
    MemPlayerData.ArenaPoint = value;
    News::currencyChanged.tell(Currency::medals);
}

void CPlayerManager::PlayerWarfareTrophy(std::int32_t value) {
    MemPlayerData.WarfareTrophy = value;
    News::currencyChanged.tell(Currency::trophies);
}

void CPlayerManager::DG_Ticket(std::int32_t value) {
    MemPlayerData.DG_Ticket = value;
    News::currencyChanged.tell(Currency::tickets);
}

void CPlayerManager::SetKeyData(const SKeyData& keys) {
    auto& player = MemPlayerData;
    player.KeyValue = keys.key_count;
    player.KeyMaxTime = keys.key_Max_time;
    player.KeyPKNum = keys.key_pk;
    player.SiegeKeyValue = keys.siege_key_count;
    player.SiegeKeyMaxTime = keys.siege_key_Max_time;
    News::keysCounted.tell();
}

void CPlayerManager::ShopFreeDataSet(const SShopTimeBuy& offers) {
    const std::pair<std::int32_t, DateTime> each[] = {{offers.cashitem_index, offers.cashitemtime},
                                                      {offers.cashsoldier_index, offers.cashsoldiertime},
                                                      {offers.golditem_index, offers.golditemtime},
                                                      {offers.goldsoldier_index, offers.goldsoldiertime}};
    for (auto& [index, time] : each)
        if (index != 0) MemPlayerData.MemShopFreeTime[index] = time;
}

bool CPlayerManager::unlocked(Common::eContent content) const {
    return MemPlayerData.Level >= tables().UnlockLevel(content);
}
