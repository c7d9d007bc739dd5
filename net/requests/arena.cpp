#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void ServerManager::ArenaDefFormationInitSave() { sayNotBuiltYet("the first defence of the arena"); }

void ServerManager::SendArenaEnter() { Ask(C2G_ARENA_ENTER_REQ{.Check = 1}); }

void ServerManager::SendArenaBattleEnd(std::int64_t defPK, int reward, int runAway, int /*star*/) {
    Ask(C2G_ARENA_BATTLEEND_REQ{.AtkUserPK = defPK,
                                .BattleReward = static_cast<std::int8_t>(reward - 1),
                                .RunAway = static_cast<std::int8_t>(runAway)});
}

void ServerManager::ArenaSerchUser() { sayNotBuiltYet("the arena"); }
void ServerManager::SendArenaFind() { sayNotBuiltYet("the arena"); }
void ServerManager::ArenaDefFormationSave() { sayNotBuiltYet("the arena"); }
void ServerManager::ArenaTopRankDataLoad(int, int) { sayNotBuiltYet("the arena"); }
void ServerManager::ArenaBattleRecordLoad() { sayNotBuiltYet("the arena"); }
void ServerManager::SendArenaBattleStart(std::int64_t, int) { sayNotBuiltYet("the arena"); }
