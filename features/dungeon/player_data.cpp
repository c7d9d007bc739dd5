// Updates the progress in the story when the player's data is loaded, on a new day and after a reconnect.
#include "app/news.h"
#include "battle/engine/report.h"
#include "engine/log.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/requests.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "protocol/records.h"

namespace {
void load(const C2G_USER_DATA_ACK& data) {
    auto& stages = player().MemClearDungoenData;
    stages.clear();
    for (auto& cleared : data.DungeonDataList)
        if (!stages.add(cleared.mapid, DungeonDataMgr::DungeonClearListParsing(cleared)))
            Log::note("the server has sent the cleared stage {} twice", cleared.mapid);
    dungeons().HellDungeonInitMoney = data.HellInitSpend;
    dungeons().HellDungeonInitCount = data.HellInitCount;
    dungeons().ClearDungeonSetting();
}

// If the response to a victory was lost with the connection, the report for the server's statistics is sent again.
void resendReport() {
    if (server().MemDisconnectCheck.contains(PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ))
        SendDunPlayInfo(Report::story, static_cast<int>(dungeonRun().SelectDungeon), Report::deadCount(Common::Enemy));
}

const Listener loaded{News::playerLoaded, load, -1};
const Listener day{News::dayBegan, [](const C2G_DAILY_CLEAR_INFO_ACK& ack) {
                       dungeons().resetHell(ack.HellInitSpend, ack.HellInitCount);
                   }};
const Listener link{News::reconnected, resendReport};
}
