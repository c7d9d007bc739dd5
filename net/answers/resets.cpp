// What time brings back, or what the player pays not to wait for: keys, the day's tries, a weekly dungeon's hours.
#include "app/news.h"
#include "app/time_manager.h"
#include "data/tables.h"
#include "engine/log.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/top_bar_manager.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_manager.h"
#include "features/siege/match_data.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
void resetHell(int nextPrice, int resets) {
    dungeons().HellDungeonInitMoney = nextPrice;
    dungeons().HellDungeonInitCount = resets;
    auto& records = player().MemClearDungoenData;
    for (auto& map : tables().MemHellPartMapData)
        for (const std::int32_t stage : map.PartMapInDungeonID)
            if (records.contains(stage)) records[stage].Clearcount = 0;
    if (windows().isOpen("CGUIBurning_Crusade_UI")) notBuiltYet("the stages of the open crusade window");
}

// Comes by itself, in any scene.
void newDay(const C2G_DAILY_CLEAR_INFO_ACK& ack) {
    Log::note("Quest C2G_DAILY_CLEAR_INFO_ACK ! ");
    achievements().ResetDailyAchievement(ack.AchievementList);
    events().SetKeyRewardInit();
    events().EventDunInit();
    CAsscessTimeManager::GetInst().Reset();
    player().MemOneDayInitTime = ack.NextTime;
    News::dayBegan.tell(ack);
    CMatchData::GetInst().MemEndSiegeTime = ack.NextSiegeTime;
    resetHell(ack.HellInitSpend, ack.HellInitCount);
}
const Answer<C2G_DAILY_CLEAR_INFO_ACK> midnight{newDay};

const Answer<C2G_HELL_DUNGEON_INIT_ACK> hell{[](const auto& ack) {
    CPlayerManager::GetInst().PlayerFreeCash(ack.ChangeCash);
    resetHell(ack.NextSpendCash, ack.HallInitCount);
}};

// The popup that asked goes either way.
void opened(const C2G_ANCIENTTEMPLE_OPEN_ACK& ack) {
    CPopupManager::GetInst().ClosePopup();
    if (ack.Result != 0) return server().ErrorPopup(ack.Result);
    CPlayerManager::GetInst().DG_Ticket(ack.Change_DGTICKET);
    CWeekDungeonMngr::GetInst().SetCloseTime(ack.Map_Index, ack.CloseTime);
    if (windows().find("CWeekdun_Ready_UI_RE")) notBuiltYet("the prices in the weekly dungeons' window");
}
const Answer<C2G_ANCIENTTEMPLE_OPEN_ACK> weekly{opened, opened};

// Comes by itself. The clock first: by one that lags, keys that have just become full would lose their surplus.
void counted(const C2G_KEY_LOAD_ACK& ack) {
    CTimeManager::GetInst().SetServerTime(ack.ServerTime.ticks);
    CPlayerManager::GetInst().SetKeyData(ack.KeyData);
    CTopBarManager::GetInst().KeyUpdate();
    CTopBarManager::GetInst().SiegeKeyUpdate();
}
const Answer<C2G_KEY_LOAD_ACK> keys{counted, [](const auto&) {}};
}
