#pragma once
#include <array>
#include <cstdint>
#include <string>

// Requests to the server about the guild.
void SendCreateGuild(const std::string& name, const std::string& text, int emblem);
void SendFindGuild(const std::string& name);
void SendRequestGuild(std::int64_t guild);
void SendGuildRequestCancel(std::int64_t guild);
void SendGetGuildInfo();  // the response leads to the town
void SendGetGuildNews();  // refreshes the guild without the wait overlay
void SendGuildMemberInfo(std::int64_t user);
void SendSetGuildJoinType(int type, std::int64_t guild);
void SendGuildRequestUser(std::int64_t guild);
void SendGuildJoinApecct(std::int64_t user, int answer);
void SendGuildWithdrawal(std::int64_t guild);
void SendGuildMemberOut(std::int64_t user);
void SetGuildMaster(int position, std::int64_t user);
void SendGuildTextChange(int type, const std::string& text);
void SendGuildDestory();
void SendGuildAttendance();
void SendGuildPuzzleSelect();
void SendMakeGallon(const std::array<std::int64_t, 5>& soldiers, const std::array<std::int64_t, 5>& items);
void SendGuildMarketBuy(int index);
void SendGuildGiveGold(int gold);
void SendGuildSkillChange(const std::array<std::int32_t, 4>& skills);
void SendGuildBuildingUpgrade(int type);
