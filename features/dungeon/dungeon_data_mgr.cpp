#include "features/dungeon/dungeon_data_mgr.h"

#include "data/tables.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "features/dungeon/auto_battle.h"
#include "features/dungeon/loading.h"
#include "features/quest/event_manager.h"
#include "features/special/hell_dungoen.h"
#include "player/content_open_manager.h"
#include "player/player_manager.h"
#include "ui/open_window.h"

template class CSingleton<DungeonDataMgr>;

namespace {
constexpr auto readyWindow = "CGUIBattleReadyWin", hellMap = "CGUIHellDungoen";

// The entry has been paid for, so the battle starts even if the scene has no such window.
void startBattle(const char* window) {
    if (auto* ready = windows().find<BattleStarter>(window)) return ready->BattleChackOK();
    frames().ChangeSceneClass<CFrameLoad_Battle>(Common::eSceneID::Frame_Load);
}

void storeDrops(Common::sBattleReward& reward, const DUNGEON_ENTER_INFO& info) {
    reward.MemGainGold = info.TotalMonsterDropGold;
    reward.MemRewardType = info.RewardType;
    reward.MemDropMonsterPos = info.DropMonsterPos;
    reward.MemDropInfo = info.DropGoldInfo;
}

// Sets `next` to the stage that follows `cleared`. If several of its rows name a next stage, the last one counts; if
// none does, `next` stays as it is.
void setNextStage(std::uint32_t cleared, std::uint32_t& next) {
    for (auto* row : tables().GetDungeonData(cleared))
        if (row->MemNextID) next = row->MemNextID;
}
}

void DungeonDataMgr::SetDungeonRewardData(const C2G_DUNGEON_ENTER_ACK& ack) {
    const auto& info = ack.EnterInfo;
    auto& reward = dungeonRun().MemRewardData;
    // The server sends the total value of the event coins, but MemAurelPiece is their number. Each coin is worth 1 in
    // easy stages, 2 in normal ones, and so on. Event stages, whose difficulty is -1, drop none.
    const int divisor = GetDungoenLevel(dungeonRun().SelectDungeon) + 1;
    reward.MemAurelPiece = divisor ? info.AurelPiece / divisor : 0;
    storeDrops(reward, info);

    const auto setReward = [&](std::uint32_t code, int amount) {
        reward.MemRewardCode = code;
        reward.MemRewardGold = amount;
    };
    switch (info.RewardType) {
        case 0:
        case 12: setReward(0, info.RewardValue); break;                // gold
        case 3: setReward(info.RewardValue, info.RewardCount); break;  // a material
        case 14: reward.MemDG_Ticket = info.RewardCount; break;
        default: setReward(info.RewardValue, 0);
    }

    for (auto* window : {readyWindow, "CGUIBattleReadyWin_Hell"})
        if (windows().isOpen(window)) return startBattle(window);
    frames().ChangeSceneClass<CFrameLoad_Battle>(Common::eSceneID::Frame_Load);
}

void DungeonDataMgr::SetDestinyTowerEnterData(const C2G_DESINTY_TOWER_ENTER_ACK& ack) {
    startBattle(readyWindow);
    storeDrops(dungeonRun().MemRewardData, ack.Info);
}

void DungeonDataMgr::SetWeekDunEnterData(const C2G_ANCIENTTEMPLE_ENTER_ACK& ack) {
    const auto& drop = ack.EnterInfo;
    auto& reward = dungeonRun().MemRewardData = {};
    startBattle(readyWindow);
    using enum Common::eItemType;
    const auto* item = tables().GetItemData(drop.Drop_ItemCode);
    const bool stones = item && item->Type >= eFriendstone_B && item->Type <= eFriendstone_S;
    reward.MemRewardType = stones ? 3 : 1;
    reward.MemRewardGold = stones ? drop.Drop_ItemCount : 0;
    reward.MemRewardCode = drop.Drop_ItemCode;
    reward.MemDropMonsterPos = drop.DropItemPos;
    reward.MemDropInfo = drop.DropGoldInfo;
    for (auto& dropped : drop.DropGoldInfo) reward.MemGainGold += dropped.Gold;
}

void DungeonDataMgr::SetRewardSoldierCode(std::uint32_t code, int type, int value, int level, float exp) {
    dungeonRun().MemRewardData.MemRewardType = type;
    dungeonRun().MemRewardData.MemRewardCode = code;
    dungeonRun().MemRewardData.MemLastLevel = level;
    dungeonRun().MemRewardData.MemLastExp = exp;
    if (type == 3 || type == 4) dungeonRun().MemRewardData.MemRewardGold = value;
    if (type == 5) dungeonRun().MemRewardData.MemRewardHonor = value;
    if (type == 6) dungeonRun().MemRewardData.MemRewardCash = value;
}

bool DungeonDataMgr::CheckEventDunCnt() const {
    const auto& cleared = events().MemEventDungeon.DunClearCnt;
    for (std::uint32_t group = 0; group < cleared.size(); ++group)
        if (const auto first = 5000111 + 10 * group;
            dungeonRun().SelectDungeon >= first && dungeonRun().SelectDungeon <= first + 2)
            return cleared[group] < 3;
    return true;
}

void DungeonDataMgr::ClearDungeonSetting() {
    LastDungeon = 0;
    LastDungeon2 = StageId::of(2);
    for (auto& [key, cleared] : player().MemClearDungoenData) {
        const auto stage = static_cast<std::uint32_t>(cleared.MapID);
        const auto* row = tables().GetDungeonBaseData(stage);
        if (!row || row->Type == Common::eMapType::Hell) continue;
        if (StageId::world(stage) == 1) LastDungeon = std::max(LastDungeon, stage);
        if (StageId::world(stage) == 2) LastDungeon2 = std::max(LastDungeon2, stage);
    }

    SeverDifficultType = std::max(GetDungoenLevel(LastDungeon), 0);
    if (SeverDifficultType > 0) DifficultType = static_cast<eDifficultType>(SeverDifficultType);
    SeverDifficultType2 = GetDungoenLevel(LastDungeon2);
    MemeDifficultType2 = static_cast<eDifficultType>(SeverDifficultType2);

    if (LastDungeon)
        setNextStage(LastDungeon, MemNextStageNum);
    else
        MemNextStageNum = StageId::of(1);
    setNextStage(LastDungeon2, MemNextStageNum2);
}

void DungeonDataMgr::DifficultTypeSetting() {
    const int level = GetDungoenLevel();
    if (level < 0 || level > 2 || dungeonRun().SelectDungeon % 100000 == 0) return;
    DifficultType = static_cast<eDifficultType>(level);
    SeverDifficultType = level;
}

bool DungeonDataMgr::DungeonClearEffectStart() const {
    return DifficultType <= eDifficultType::Hard && LastDungeon == dungeonRun().SelectDungeon;
}

std::uint32_t DungeonDataMgr::NextStage(std::uint32_t stage) {
    const auto rows = tables().GetDungeonData(stage);
    return rows.empty() ? 0 : rows.front()->MemNextID;
}

std::uint32_t DungeonDataMgr::NextOpenStage(std::uint32_t stage) {
    constexpr int veryHard = 3;
    const auto next = NextStage(stage);
    const bool open = GetDungoenLevel(next) != veryHard ||
                      CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::DUNGEON_VERYHARD);
    return open ? next : 0;
}

int DungeonDataMgr::GetMaxPartMapCount() { return tables().HighestPartMap(1); }
int DungeonDataMgr::GetMaxPartMapCount2() { return tables().HighestPartMap(2); }

Common::SClearDungoen DungeonDataMgr::DungeonClearListParsing(const SClearDungoenData& data) {
    return {.User_PK = data.user_pk,
            .Dungeon_pk = data.dungeon_pk,
            .MapID = data.mapid < 1100004 ? data.mapid + 1000 : data.mapid,
            .Star = data.star,
            .Clearcount = data.clearcount,
            .ClearTimetick = data.cleartimetick,
            .Cleartime = data.cleartime};
}

void DungeonDataMgr::storeClearedStage(const SClearDungoenData& data) {
    const auto cleared = DungeonClearListParsing(data);
    if (!tables().GetDungeonBaseData(cleared.MapID))
        Log::warning("the server has sent the cleared stage {}, which no table contains", data.mapid);
    player().MemClearDungoenData[data.mapid] = cleared;
}

SClearDungoenData DungeonDataMgr::ClearDungoenDataSetting(std::int64_t pk, std::int32_t id) {
    return {.user_pk = 1, .dungeon_pk = pk, .mapid = id, .star = 3};
}

void DungeonDataMgr::resetHell(int nextPrice, int resets) {
    HellDungeonInitMoney = nextPrice;
    HellDungeonInitCount = resets;
    auto& records = player().MemClearDungoenData;
    for (auto& map : tables().MemHellPartMapData)
        for (const std::int32_t stage : map.PartMapInDungeonID)
            if (records.contains(stage)) records[stage].Clearcount = 0;
    if (auto* map = findOpenWindow<CGUIHellDungoen>(hellMap)) map->UpdateStageData();
}

bool DungeonDataMgr::IsHellStageOpen(std::uint32_t stage) {
    return stage == StageId::firstHell || std::ranges::any_of(player().MemClearDungoenData, [&](auto& won) {
               return std::ranges::any_of(tables().GetDungeonData(won.first),
                                          [&](auto* enemy) { return enemy->MemNextID == stage; });
           });
}

std::optional<int> DungeonDataMgr::HellTriesLeft(std::uint32_t stage) {
    const auto tries = tables().GetVipOtherData(Common::eVipContents::eHellDungeonTry);
    if (!tries || tries->VipLevel != player().VipLevel) return {};
    return tries->Value - player().MemClearDungoenData.get(stage).Clearcount;
}

bool DungeonDataMgr::AnyHellTryUsed() {
    return std::ranges::any_of(tables().MemHellPartMapData, [](auto& map) {
        return std::ranges::any_of(map.PartMapInDungeonID, [](std::int32_t stage) {
            return player().MemClearDungoenData.get(stage).Clearcount > 0;
        });
    });
}

std::uint32_t DungeonDataMgr::HellDungeonMapID() const {
    std::uint32_t last = 0;
    for (auto& row : tables().MemServerDungeonData)
        if (row.MemHell == 1 && row.MemMapId <= MemNextStageNum) last = std::max(last, row.MemMapId);
    return last;
}

void DungeonDataMgr::CheckPackeagePoup() {
    const auto& nick = player().Nick;
    if (tables().CheckPremiumData(dungeonRun().SelectDungeon) &&
        !Prefs::has(fmt::format("DungeonClear_{}{}", dungeonRun().SelectDungeon, nick)))
        MemDungeonClear = true;
}

// Not called by the game

void DungeonDataMgr::DifficultUnLock() {
    if (ClearCount == MaxStage - std::int64_t{2} && SeverDifficultType < 2) ++SeverDifficultType;
}

void DungeonDataMgr::HellDungeonOpenEffect() {
    OpenHellDungeonID = HellDungeonMapID();
    windows().OpenWindow("CGUIHellDungeonOpenEftWin");
}
