#pragma once
#include <array>
#include <cstdint>
#include <string>

// Requests to the server about the guild.
void SendCreateGuild(const std::string& name, const std::string& text, int emblem);
void SendFindGuild(const std::string& name);  // empty: finds guilds that have room
void SendRequestGuild(std::int64_t guild);    // applies to a guild
void SendGuildRequestCancel(std::int64_t guild);
void SendGetGuildInfo();                                      // the response leads to the town
void SendGetGuildNews();                                      // refreshes the guild without the wait overlay
void SendGuildMemberInfo(std::int64_t guild);                 // the members of any guild
void SendSetGuildJoinType(int type, std::int64_t guild);      // 1: open to all, 2: by approval
void SendGuildRequestUser(std::int64_t guild);                // the players who have applied
void SendGuildJoinApecct(std::int64_t user, int answer);      // 1: accepts an applicant, 2: refuses
void SendGuildWithdrawal(std::int64_t guild);                 // the player leaves the guild
void SendGuildMemberOut(std::int64_t user);                   // expels a member
void SetGuildMaster(int position, std::int64_t user);         // sets a member's rank, an eGuildPostion
void SendGuildTextChange(int type, const std::string& text);  // 1: the introduction, 2: the notice
void SendGuildDestory();                                      // disbands the guild
void SendGuildAttendance();
void SendGuildPuzzleSelect();  // uncovers a piece of the ruins
// Turns soldiers and items into gallons; 0 marks an empty place.
void SendMakeGallon(const std::array<std::int64_t, 5>& soldiers, const std::array<std::int64_t, 5>& items);
void SendGuildMarketBuy(int index);
void SendGuildGiveGold(int gold);
void SendGuildSkillChange(const std::array<std::int32_t, 4>& skills);  // the blessings in the altar's slots
void SendGuildBuildingUpgrade(int type);                               // an eBuildingType
