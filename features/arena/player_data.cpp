// Updates the arena and the panther hall from the player's data, on a new day, and when the player or the connection
// comes back.
#include "app/news.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/panther_manager.h"
#include "ui/window_manager.h"

namespace {
const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                          arena().MyDefFormationServerLoad(data.ArenaDefenceData, data.ArenaDefenceData_Soldier);
                          arena().ChackRecord = data.Arena_MatchCount != 0;
                          arena().MemArenaData.AtkCount = data.Arena_AtkCount;
                          arena().MemEndArenaTime = data.NextArenaTime;
                          hall().SetPantherInfo(data.PanterData, 0);
                      }};
const Listener day{News::dayBegan, [](const C2G_DAILY_CLEAR_INFO_ACK& ack) {
                       arena().MemArenaData.AtkCount = CArenaDataManager::MemArena1DayMaxCount;
                       arena().MemEndArenaTime = ack.NextArenaTime;
                   }};
const Listener resumed{News::resumed, [](bool) { windows().ClouseWindow("NGUIPanther"); }};
const Listener reconnected{News::reconnected, [] { hall().m_CanSendRefresh = true; }};
}
