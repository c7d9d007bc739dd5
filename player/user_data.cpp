// Fills the player's record, soldiers and items with the data that the server sends at login.
#include "app/news.h"
#include "app/time_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"

namespace {
void setRecord(CPlayerData& player, const C2G_USER_DATA_ACK& data) {
    const auto& user = data.UserData;
    player.userpk = user.user_pk;
    player.accountpk = user.account_pk;
    player.Nick = user.nickname.value_or("");
    player.Level = user.level;
    player.Exp = user.exp;
    player.VipLevel = user.vip_level;
    player.VipExp = user.vip_exp;
    player.Tutorial = user.sidetutorial;
    player.FaceBookEmail = false;
    player.InviteCount = player.InviteRewardSt = 0;

    player.ArenaPoint = user.arena_medal;
    player.WarfareTrophy = user.siege_trophy;
    player.Mileage = user.mileage;
    player.CashSavePoint = data.CaratAccrue;
    player.CaratReward = data.Carat_Reward;
    player.NowPremiumCode = user.premiumcode;
    player.ExpPackageMaxCnt = data.EXPPackageCount;
    player.MonthPaymentDay = data.MonthPaymentDay + std::chrono::hours(1);  // the server sends it an hour too early
    player.NewPackageTime = user.new_package_time;

    player.LastAccessTime = user.last_access_time;
    player.LastLogoutTime = user.last_logout_time;
    player.MemOneDayInitTime = data.NextDefaultTime;
    player.ReturnNewState = user.town_pk;
    player.ReturnNewEndTime = user.last_townout_time;
    player.MemDestinyTowerList = data.DestinyTowerList;
}

void setSoldiers(const C2G_USER_DATA_ACK& data, bool all) {
    const auto& user = data.UserData;
    roster().MemMaxSoldierCount = user.mercenary_inven;
    roster().MemLeaderServerID = user.leadersoldier_pk;
    roster().MemSoldierFormationLevel = {user.boardlevel_atk, user.boardlevel_def, user.boardlevel_ave};
    if (!all && data.SoldierDataList.empty()) return;
    roster().MemSoldierData.clear();
    roster().SelectServerSoldier(data.SoldierDataList);
}

void setItems(const C2G_USER_DATA_ACK& data, bool all) {
    ownItems().ItemInvenCount = data.UserData.item_inven;
    if (all || !data.ItemDataList.empty()) {
        ownItems().ClearItems();
        ownItems().AddItemList(data.ItemDataList, false);
    }
    if (all || !data.MaterialItemDataList.empty()) {
        ownItems().MemStoneLIst.clear();
        ownItems().AddMaterialItemList(data.MaterialItemDataList);
    }
    ownItems().MemHonorItemList.clear();
    ownItems().MemPremiumBuyIndexList.clear();
    ownItems().AddPremiumBuyIndexList(data.ShopList);
}
}

void CPlayerManager::SetPlayerData(const C2G_USER_DATA_ACK& data, bool all) {
    const auto& user = data.UserData;
    CTimeManager::GetInst().SetServerTime(data.ServerTime.ticks);
    setRecord(MemPlayerData, data);
    BackUpLevel = user.level;
    MemVP = user.vppoint;
    UIHideState = false;

    setSoldiers(data, all);
    setItems(data, all);
    CTownUnitManager::GetInst().SetAttUnitList(data.SiegeAtkWeaponList);
    CTownUnitManager::GetInst().SetDefUnitList(data.SiegeDefWeaponList);

    PlayerGold(user.gold);
    PlayerBuyCash(user.buycash);
    PlayerFreeCash(user.cash);
    PlayerHonor(user.honor);
    PlayerAurelLight(user.aurellight);
    DG_Ticket(user.DG_Ticket);
    for (auto& keys : data.KeyDataList) SetKeyData(keys);
    MemPlayerData.MemShopFreeTime.clear();
    ShopFreeDataSet(data.ShopTimeBuy);

    News::playerLoaded.announce(data);
    MemSetEndUserData = true;  // must be last: the title screen waits for it
}
