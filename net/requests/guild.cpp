#include "net/server_manager.h"
#include "ui/to_build.h"

void ServerManager::SendCreateGuild(const std::string&, const std::string&, int) { sayNotBuiltYet("guilds"); }
void ServerManager::SendFindGuild(const std::string&) { sayNotBuiltYet("guilds"); }
void ServerManager::SendRequestGuild(std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildRequestCancel(std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGetGuildInfo() { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildMemberInfo(std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendSetGuildJoinType(int, std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildRequestUser(std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildJoinApecct(std::int64_t, int) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildWithdrawal(std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildMemberOut(std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SetGuildMaster(int, std::int64_t) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildTextChange(int, const std::string&) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildDestory() { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildAttendance() { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildPuzzleSelect() { sayNotBuiltYet("guilds"); }
void ServerManager::SendMakeGallon(const std::array<std::int64_t, 5>&, const std::array<std::int64_t, 5>&) {
    sayNotBuiltYet("guilds");
}
void ServerManager::SendGuildMarketBuy(int) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildGiveGold(int) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildSkillChange(const std::array<std::int32_t, 4>&) { sayNotBuiltYet("guilds"); }
void ServerManager::SendGuildBuildingUpgrade(int) { sayNotBuiltYet("guilds"); }
