#include "features/guild/requests.h"

#include "features/guild/guild_manager.h"
#include "net/server_manager.h"
#include "protocol/records.h"

void SendCreateGuild(const std::string& name, const std::string& text, int emblem) {
    server().Ask(C2G_GUILD_BUILD_REQ{.Name = name, .Text = text, .Emblem = static_cast<std::int8_t>(emblem)});
}
void SendFindGuild(const std::string& name) { server().Ask(C2G_GUILD_FIND_REQ{.Name = name.empty() ? "0" : name}); }
void SendRequestGuild(std::int64_t pk) { server().Ask(C2G_GUILD_REQUEST_REQ{.Guild_pk = pk}); }
void SendGuildRequestCancel(std::int64_t pk) { server().Ask(C2G_GUILD_REQUEST_CANCEL_REQ{.Guild_pk = pk}); }
void SendGetGuildInfo() { server().Ask(C2G_GUILD_INFO_REQ{.Check = 1}); }
void SendGetGuildNews() { server().Send(C2G_GUILD_INFO_REQ{.Check = 1}); }
void SendGuildMemberInfo(std::int64_t pk) { server().Ask(C2G_GUILD_MEMBERINFO_REQ{.Guild_PK = pk}); }
void SendSetGuildJoinType(int type, std::int64_t pk) {
    server().Ask(C2G_GUILD_JOIN_TYPE_REQ{.Guild_PK = pk, .Type = static_cast<std::int8_t>(type)});
}
void SendGuildRequestUser(std::int64_t pk) { server().Ask(C2G_GUILD_REQUEST_LIST_REQ{.Guild_PK = pk}); }
void SendGuildJoinApecct(std::int64_t user, int answer) {
    guild().answeredApplicant = user;
    server().Ask(C2G_GUILD_JOIN_REQ{.Answer = static_cast<std::int8_t>(answer), .user_pk = user});
}
void SendGuildWithdrawal(std::int64_t pk) { server().Ask(C2G_GUILD_WITHDRAWAL_REQ{.Guild_pk = pk}); }
void SendGuildMemberOut(std::int64_t user) { server().Ask(C2G_GUILD_OUT_REQ{.user_pk = user}); }
void SetGuildMaster(int position, std::int64_t user) {
    server().Ask(C2G_GUILD_MASTER_REQ{.User_PK = user, .Position = static_cast<std::int8_t>(position)});
}
void SendGuildTextChange(int type, const std::string& text) {
    guild().sentTexts.emplace_back(type, text);
    server().Ask(C2G_GUILD_TEXT_UPDATE_REQ{.Type = static_cast<std::int8_t>(type), .Text = text});
}
void SendGuildDestory() { server().Ask(C2G_GUILD_DISBAND_REQ{.Guild_PK = guild().MemGuildInfo.guild_pk}); }

void SendGuildAttendance() { server().Ask(C2G_GUILD_AGIT_ATTENDANCE_REQ{.Check = 1}); }
void SendGuildPuzzleSelect() { server().Ask(C2G_GUILD_PUZZLE_DRAW_REQ{.Check = 1}); }
void SendMakeGallon(const std::array<std::int64_t, 5>& soldiers, const std::array<std::int64_t, 5>& items) {
    server().Ask(C2G_GUILD_COIN_MAKE_REQ{soldiers[0], soldiers[1], soldiers[2], soldiers[3], soldiers[4], items[0],
                                         items[1], items[2], items[3], items[4]});
}
void SendGuildMarketBuy(int index) { server().Ask(C2G_GUILD_MARKET_BUY_REQ{.Index = index}); }
void SendGuildGiveGold(int gold) { server().Ask(C2G_GUILD_GOLD_DONATE_REQ{.Gold = gold}); }
void SendGuildSkillChange(const std::array<std::int32_t, 4>& skills) {
    guild().sentSkills = skills;
    server().Ask(C2G_GUILD_SKILL_EQUIP_REQ{skills[0], skills[1], skills[2], skills[3], 1});
}
void SendGuildBuildingUpgrade(int type) {
    server().Ask(C2G_GUILD_AGIT_UPGRADE_REQ{.Type = static_cast<std::int8_t>(type)});
}
