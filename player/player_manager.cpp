#include "player/player_manager.h"

#include "app/news.h"
#include "data/tables.h"

template class CSingleton<CPlayerManager>;

using News::Currency;

namespace {
void setCurrency(std::int32_t& amount, std::int32_t value, Currency currency) {
    amount = value;
    News::currencyChanged.announce(currency);
}
}

void CPlayerManager::PlayerKey(std::int32_t value) { setCurrency(MemPlayerData.KeyValue, value, Currency::keys); }
void CPlayerManager::PlayerGold(std::int32_t value) { setCurrency(MemPlayerData.Gold, value, Currency::gold); }
void CPlayerManager::PlayerBuyCash(std::int32_t value) { setCurrency(MemPlayerData.BuyCash, value, Currency::cash); }
void CPlayerManager::PlayerFreeCash(std::int32_t value) { setCurrency(MemPlayerData.FreeCash, value, Currency::cash); }
void CPlayerManager::PlayerHonor(std::int32_t value) { setCurrency(MemPlayerData.Honor, value, Currency::honor); }
void CPlayerManager::PlayerGallon(std::int32_t value) { setCurrency(MemPlayerData.Gallon, value, Currency::gallon); }
void CPlayerManager::PlayerAurelLight(std::int32_t value) {
    setCurrency(MemPlayerData.AurelLight, value, Currency::aurelLight);
}
void CPlayerManager::PlayerArenaPoint(std::int32_t value) {
    setCurrency(MemPlayerData.ArenaPoint, value, Currency::medals);
}
void CPlayerManager::PlayerWarfareTrophy(std::int32_t value) {
    setCurrency(MemPlayerData.WarfareTrophy, value, Currency::trophies);
}
void CPlayerManager::DG_Ticket(std::int32_t value) { setCurrency(MemPlayerData.DG_Ticket, value, Currency::tickets); }
void CPlayerManager::PlayerCash(std::int32_t earned, std::int32_t bought) {
    PlayerFreeCash(earned);
    PlayerBuyCash(bought);
}

void CPlayerManager::SetKeyData(const SKeyData& keys) {
    auto& player = MemPlayerData;
    player.KeyValue = keys.key_count;
    player.KeyMaxTime = keys.key_Max_time;
    player.KeyPKNum = keys.key_pk;
    player.SiegeKeyValue = keys.siege_key_count;
    player.SiegeKeyMaxTime = keys.siege_key_Max_time;
    News::keysCounted.announce();
}

void CPlayerManager::ShopFreeDataSet(const SShopTimeBuy& offers) {
    const std::pair<std::int32_t, DateTime> freeOffers[] = {{offers.cashitem_index, offers.cashitemtime},
                                                            {offers.cashsoldier_index, offers.cashsoldiertime},
                                                            {offers.golditem_index, offers.golditemtime},
                                                            {offers.goldsoldier_index, offers.goldsoldiertime}};
    for (auto& [index, time] : freeOffers)
        if (index != 0) MemPlayerData.MemShopFreeTime[index] = time;
}

bool CPlayerManager::unlocked(Common::eContent content) const {
    return MemPlayerData.Level >= tables().UnlockLevel(content);
}
