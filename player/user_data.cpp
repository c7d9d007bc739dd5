#include "app/news.h"
#include "app/time_manager.h"
#include "engine/prefs.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/formation/auto_fomation_mgr.h"
#include "features/guild/guild_manager.h"
#include "features/item/inventory_mngr.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/quest/star_data_manager.h"
#include "features/siege/match_data.h"
#include "features/social/friend_manager.h"
#include "features/social/mail_manager.h"
#include "features/soldier/collection_manager.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "ui/window_manager.h"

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
    player.MonthPaymentDay = data.MonthPaymentDay + std::chrono::hours(1);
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
    store().ItemInvenCount = data.UserData.item_inven;
    if (all || !data.ItemDataList.empty()) {
        store().ClearItems();
        store().AddItemList(data.ItemDataList, false);
    }
    if (all || !data.MaterialItemDataList.empty()) {
        store().MemStoneLIst.clear();
        store().AddMaterialItemList(data.MaterialItemDataList);
    }
    store().MemHonorItemList.clear();
    store().MemPremiumBuyIndexList.clear();
    store().AddPremiumBuyIndexList(data.ShopList);
}

void setDungeons(CPlayerData& player, const C2G_USER_DATA_ACK& data) {
    player.MemClearDungoenData.clear();
    for (auto& cleared : data.DungeonDataList)
        if (!player.MemClearDungoenData.add(cleared.mapid, dungeons().DungeonClearListParsing(cleared)))
            Log::note("the server tells of the cleared map {} twice", cleared.mapid);
    dungeons().HellDungeonInitMoney = data.HellInitSpend;
    dungeons().HellDungeonInitCount = data.HellInitCount;
    dungeons().ClearDungeonSetting();
}

void setOthers(const C2G_USER_DATA_ACK& data) {
    News::playerLoaded.tell(data);
    CMatchData::GetInst().ChackRecord = data.Siege_MatchCount != 0;
    CTownUnitManager::GetInst().SetAttUnitList(data.SiegeAtkWeaponList);
    CTownUnitManager::GetInst().SetDefUnitList(data.SiegeDefWeaponList);
    CGuildManager::GetInst().GuildDataSetting(data.GuildInfo, data.GuildMemberList);

    CMailManager::GetInst().SetMailData(data.MailBoxDataList);
    friends().MyFriendListServerDataSetting(data.AcceptFriendList);
    friends().ReCommendFriendListServerDataSetting(data.RecommendFriendList);
    friends().RequestFriendListServerDataSetting(data.RequestFriendList);
    friends().MyFriendNavi = data.Friend_Count;
    friends().ReQuestFriendNavi = data.Friend_Request_Count;
    friends().FriendDeleteCount = data.DeleteCount;

    achievements().Setting(data.AchievementList);
    CCollectionManager::GetInst().SetData(data.SoldierCollectionList, data.ItemCollectionList);
    stars().ServerDataSetting(data.StarData, data.StarConditionList, data.StarInitTime);
    events().SetServerDataSelect(data.Tr_KeyReward);
    CAsscessTimeManager::GetInst().SetAcessTime(data.UserData.accesssec);
    CAsscessTimeManager::GetInst().SetGetReward(data.TR_AccessTime.process_count);
    quests().ClearAllQuest();
    Log::note("Quest All Clear ! ");
    for (auto& quest : data.QuestList)
        quests().AddQuest(quest.quest_id, quest.progress_count, static_cast<eQuestState>(quest.progress_state));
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
    setDungeons(MemPlayerData, data);
    setOthers(data);
    CAutoFomationMgr::GetInst().MemSampleFriendUse = user.dailybot == 1;
    inventory().LoadSoldierLock();

    PlayerGold(user.gold);
    PlayerBuyCash(user.buycash);
    PlayerFreeCash(user.cash);
    PlayerHonor(user.honor);
    PlayerAurelLight(user.aurellight);
    DG_Ticket(user.DG_Ticket);
    for (auto& keys : data.KeyDataList) SetKeyData(keys);
    MemPlayerData.MemShopFreeTime.clear();
    ShopFreeDataSet(data.ShopTimeBuy);
    if (user.review == 1) Prefs::set(server().GetAccountID() + "_Review", 1000000);

    QuestManager::SetQuestRefresh();
    if (windows().isOpen("CGUIFriendWindow")) {
        windows().ClouseWindow("CGUIFriendWindow");
        windows().ClouseWindow("BaseTypePopup");
    }
    MemSetEndUserData = true;  // last: the title goes on with it
}
