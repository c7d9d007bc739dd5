// Responses to entering and winning stages, tower floors and weekly dungeons.
#include "app/define.h"
#include "battle/result/answer.h"
#include "features/dungeon/auto_battle.h"
#include "features/dungeon/battle_gains.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/entry.h"
#include "features/quest/star_data_manager.h"
#include "features/raid/raid_data_manager.h"
#include "features/social/friend_manager.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/window_manager.h"

using Common::eSceneID::Frame_Battle;

namespace {
using Entry::allowNextEntry;

const auto entryRefused = [](const auto& ack) {
    Entry::refused(ack);
    if (auto* ready = windows().find<AutoBattleStarter>("CGUIBattleReadyWin")) ready->EndAuto();
};

void stageEntered(const C2G_DUNGEON_ENTER_ACK& ack) {
    allowNextEntry();
    ownItems().DeleteFriendItem();
    ownItems().MemEquipDataList.erase(Define::FRIEND);
    for (auto& worn : ack.FriendItemList)
        ownItems().AddNewEquipItem(*ownItems().ServerItemDataPasing(worn, false), Define::FRIEND, worn.equiped_type,
                                   false);
    dungeons().SetDungeonRewardData(ack);
}
const Answer<C2G_DUNGEON_ENTER_ACK> stageEntry{stageEntered, entryRefused, allowNextEntry};

void weeklyEntered(const C2G_ANCIENTTEMPLE_ENTER_ACK& ack) {
    allowNextEntry();
    dungeons().SetWeekDunEnterData(ack);
}
const Answer<C2G_ANCIENTTEMPLE_ENTER_ACK> weeklyEntry{weeklyEntered, entryRefused, allowNextEntry};

void towerEntered(const C2G_DESINTY_TOWER_ENTER_ACK& ack) {
    allowNextEntry();
    dungeons().SetDestinyTowerEnterData(ack);
}
const Answer<C2G_DESINTY_TOWER_ENTER_ACK> towerEntry{towerEntered, Entry::refused, allowNextEntry};

// Responses to won battles. The battle waits for its response, so a refused or invalid one must end the battle, too.

// All amounts in the response are totals.
template <class Ack>
void applyGains(const Ack& ack, Grown grown) {
    auto& player = CPlayerManager::GetInst();
    player.MemPlayerData.Level = ack.UserLevel;
    player.MemPlayerData.Exp = ack.UserExp;
    player.PlayerGold(ack.RewardGold);
    updateFighters(ack.EnterSoldierList, grown);
    if (const auto& won = ack.Soldier; won.soldier_pk)
        roster().InputData(won.soldier_pk, won.soldier_code, false, won.level, true, won.enchant);
    if (ack.MaterialItem.item_pk) ownItems().AddNewStoneItem(ack.MaterialItem);
}

void setFriendCooldown(std::int64_t user, DateTime until) {
    if (auto* lender = friends().myFriend(user))
        lender->FriendRent = until;
    else
        Log::note("user {}, whose soldier was borrowed, isn't in the list of friends", user);
}

void stageWon(const C2G_REWARD_DUNGEON_CLEAR_ACK& ack) {
    applyGains(ack, Grown::level);
    if (ack.DG_Ticket > 0) CPlayerManager::GetInst().DG_Ticket(ack.DG_Ticket);
    if (ack.ItemData.item_pk) ownItems().AddNewItem(ack.ItemData, true);
    startBattleReward();

    if (ack.ClearDungeon.dungeon_pk) DungeonDataMgr::storeClearedStage(ack.ClearDungeon);
    if (ack.Friend_PK > 0) setFriendCooldown(ack.Friend_PK, ack.NextTime);
    dungeons().ClearDungeonSetting();
    raids().GetRaidBossID = ack.RaidCreate == 1 ? ack.RaidRoomInfo.BC : 0;
    raids().GetRaidBossLevel = ack.RaidCreate == 1 ? ack.RaidRoomInfo.LV : 0;
    stars().SetSatrCnt(Common::eStarType::Dungeon, ack.Star_Count);
}

void winRefused(const C2G_REWARD_DUNGEON_CLEAR_ACK& ack) {
    if (ack.Result == ERR_DUNGEON_TOFAST) return fatalNotice(1843, 462, 836, [] { server().DisconnectBye(); });
    onRefusedResult(Frame_Battle)(ack);
}
const auto leaveWithoutReward = onInvalidResult(Frame_Battle);
const Answer<C2G_REWARD_DUNGEON_CLEAR_ACK> stageClear{stageWon, winRefused, leaveWithoutReward};

// If the server refuses the result of a weekly dungeon or a tower floor, the battle is left without a message.
const auto leaveSilently = [](const auto&) { leaveWithoutReward(); };

void weeklyWon(const C2G_ANCIENTTEMPLE_REWARD_ACK& ack) {
    applyGains(ack, Grown::levelAndEnchant);
    startBattleReward();
}
const Answer<C2G_ANCIENTTEMPLE_REWARD_ACK> weeklyClear{weeklyWon, leaveSilently, leaveWithoutReward};

const Answer<C2G_DESTINYTOWER_CLEAR_ACK> towerClear{
    [](const auto& ack) { CPlayerManager::GetInst().SetDestinyTowerAck(ack); }, leaveSilently, leaveWithoutReward};
}
