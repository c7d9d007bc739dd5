#include "features/guild/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"
#include "ui/to_build.h"

void SendCreateGuild(const std::string&, const std::string&, int) { sayNotBuiltYet("guilds"); }
void SendFindGuild(const std::string&) { sayNotBuiltYet("guilds"); }
void SendRequestGuild(std::int64_t) { sayNotBuiltYet("guilds"); }
void SendGuildRequestCancel(std::int64_t) { sayNotBuiltYet("guilds"); }
void SendGetGuildInfo() { sayNotBuiltYet("guilds"); }
void SendGuildMemberInfo(std::int64_t) { sayNotBuiltYet("guilds"); }
void SendSetGuildJoinType(int, std::int64_t) { sayNotBuiltYet("guilds"); }
void SendGuildRequestUser(std::int64_t) { sayNotBuiltYet("guilds"); }
void SendGuildJoinApecct(std::int64_t, int) { sayNotBuiltYet("guilds"); }
void SendGuildWithdrawal(std::int64_t) { sayNotBuiltYet("guilds"); }
void SendGuildMemberOut(std::int64_t) { sayNotBuiltYet("guilds"); }
void SetGuildMaster(int, std::int64_t) { sayNotBuiltYet("guilds"); }
void SendGuildTextChange(int, const std::string&) { sayNotBuiltYet("guilds"); }
void SendGuildDestory() { sayNotBuiltYet("guilds"); }
void SendGuildAttendance() { sayNotBuiltYet("guilds"); }
void SendGuildPuzzleSelect() { sayNotBuiltYet("guilds"); }
void SendMakeGallon(const std::array<std::int64_t, 5>&, const std::array<std::int64_t, 5>&) {
    sayNotBuiltYet("guilds");
}
void SendGuildMarketBuy(int) { sayNotBuiltYet("guilds"); }
void SendGuildGiveGold(int) { sayNotBuiltYet("guilds"); }
void SendGuildSkillChange(const std::array<std::int32_t, 4>&) { sayNotBuiltYet("guilds"); }
void SendGuildBuildingUpgrade(int) { sayNotBuiltYet("guilds"); }
void SendGuildBattleInfo() { sayNotBuiltYet("guild battles"); }
void SendGuildBattleRank() { sayNotBuiltYet("guild battles"); }
void SendGuildBattleOccupyInfo() { sayNotBuiltYet("guild battles"); }
void SendGuildBattlePccupyDetailInfo(int) { sayNotBuiltYet("guild battles"); }
void SendGuildBattleOccupy(int, int, const std::vector<std::int32_t>&) { sayNotBuiltYet("guild battles"); }
void SendGuildBattleStart(int) { sayNotBuiltYet("guild battles"); }
void SendGuildBattleDefFormationSave() { sayNotBuiltYet("guild battles"); }
