// Applies the server's responses to the player's guild. Open windows that show the guild are refreshed.
#include "data/guild_rules.h"
#include "features/guild/guild_manager.h"
#include "features/guild/requests.h"
#include "features/social/chat_manager.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/frame_load.h"
#include "ui/open_window.h"

using namespace Common;

namespace {
constexpr int title = 1843;
constexpr int guildHasChanged = 2009;  // text id; the player returns to the lobby, since the town must be loaded again
CPlayerManager& manager() { return CPlayerManager::GetInst(); }

template <class Ack>
void refreshWindows(const Ack&) {
    GuildWindow::notifyAll(packetOf<Ack>);
}

bool inTown() { return frames().GetNowSceneID() == eSceneID::Frame_Town_0; }

// Shows a notice, after which the player has to leave the town. Not even the back key avoids that.
void sendToLobby(int text) { fatalNotice(title, text, 836, CGuildManager::MoveLobbyDelegate); }
void leaveTown(int text) {
    if (inTown()) sendToLobby(text);
}

// Error codes with a title and text of their own.
struct RefusalText {
    int code, title, body;
};
template <class Ack, std::size_t count>
auto refusals(const RefusalText (&texts)[count]) {
    return [texts = std::to_array(texts)](const Ack& ack) {
        const auto found = std::ranges::find(texts, int{ack.Result}, &RefusalText::code);
        if (found == texts.end()) return server().ErrorPopup(ack.Result);
        notice(found->title, found->body);
    };
}

// Joining

const Answer<C2G_GUILD_BUILD_ACK> founded{[](const auto& ack) {
                                              manager().PlayerGold(ack.UpdateGold);
                                              SendGetGuildInfo();
                                          },
                                          refusals<C2G_GUILD_BUILD_ACK>({{ERR_GUILD_INTO, 1976, 1994},
                                                                         {ERR_GUILD_NAME_USING, 1976, 1995},
                                                                         {ERR_GUILD_NAME_NOTMAKE, 1976, 1996},
                                                                         {ERR_GUILD_NAME_OVER, title, 2016},
                                                                         {ERR_GUILD_TEXT_OVER, title, 2016}})};

const Answer<C2G_GUILD_FIND_ACK> searched{[](const auto& ack) {
    guild().foundGuilds = ack.GuildInfoList;
    std::erase_if(guild().foundGuilds, [](auto& one) { return guild().CheckRequestGuild(one.guild_pk); });
    guild().MemSetFindGuild = true;
    refreshWindows(ack);
}};

// Shows a notice that leads into the guild's town and can't be left in any other way.
void noticeThenTown(int title, int body) {
    notice(title, body, 836, CGuildManager::SendGuildInfo, CPopupData::Purpose::end);
}

void applied(const C2G_GUILD_REQUEST_ACK& ack) {
    const bool hasJoined = ack.Check == 2;  // the guild is open to all; otherwise the master decides
    if (!hasJoined) {
        guild().MemRequestGuildList.push_back(ack.GuildRequest);
        std::erase_if(guild().foundGuilds, [&](auto& one) { return one.guild_pk == ack.GuildRequest.guild_pk; });
        notice(1973, 1990);  // the application was sent
    } else {
        guild().GuildDataSetting(ack.GuildInfo, ack.GuildMemberList);
        noticeThenTown(1970, 1987);  // welcome to the guild
    }
    refreshWindows(ack);
}
const Answer<C2G_GUILD_REQUEST_ACK> application{applied, [](const auto& ack) {
                                                    switch (ack.Result) {
                                                        case ERR_GUILD_INTO: noticeThenTown(1974, 1994); return;
                                                        case ERR_GUILD_MEMBER_COUNT_OVER: notice(1974, 1992); return;
                                                        case ERR_GUILD_NOT_EXIST: notice(1972, 1989); return;
                                                        default: return server().ErrorPopup(ack.Result);
                                                    }
                                                }};

const Answer<C2G_GUILD_REQUEST_CANCEL_ACK> cancelled{[](const auto& ack) {
    std::erase_if(guild().MemRequestGuildList, [&](auto& one) { return one.guild_pk == ack.Guild_pk; });
    refreshWindows(ack);
}};

// Leads to the guild's town, or to the search for a guild if the player has none, but only if the player has waited for
// this response.
void guildReceived(const C2G_GUILD_INFO_ACK& ack) {
    guild().MemRequestGuildList = ack.RequestList;  // empty once a guild has accepted the player
    const bool hasGuild = ack.JoinCheck == 1;
    if (!hasGuild) {
        // If the guild is already gone here, another notice has told the player why.
        if (inTown() && guild().exists()) sendToLobby(guildHasChanged);
        if (!inTown() && server().awaited) windows().OpenWindow("CNGUIGuildWin");
        return;
    }
    guild().GuildDataSetting(ack.GuildInfo, ack.GuildMemberList);
    manager().PlayerGallon(guild().MemMyInfo().coin);
    guild().MemGuildCastle = ack.CastleInfo;
    guild().MemGuildMarket = ack.MarketInfo;
    guild().MemGuildTemple = ack.TempleInfo;
    guild().MemGuildPuzzle = ack.PuzzleInfo;
    guild().MemGuildGallonFactory = ack.CoinMakeInfo;
    if (inTown()) return refreshWindows(ack);
    if (server().awaited) frames().ChangeSceneClass<CFrameLoad_Town>(eSceneID::Frame_Load);
}
const Answer<C2G_GUILD_INFO_ACK> info{guildReceived};

const Answer<C2G_GUILD_MEMBERINFO_ACK> visit{[](const auto& ack) {
    guild().visitedMembers = ack.GuildMemberList;
    CGuildManager::sort(guild().visitedMembers);
    windows().OpenWindow("CNGUIGuildInfoPopup");
}};

// Members

const Answer<C2G_GUILD_REQUEST_LIST_ACK> applicants{[](const auto& ack) {
    guild().applicants = ack.RequestList;
    refreshWindows(ack);
}};

// Also sent without a request, when somebody has joined. GuildMemberInfo is empty if the applicant was turned down.
void applicantAnswered(const C2G_GUILD_JOIN_ACK& ack) {
    const auto newcomer = ack.GuildMemberInfo.user_pk;
    std::erase_if(guild().applicants,
                  [&](auto& one) { return one.user_pk == (newcomer ? newcomer : guild().answeredApplicant); });
    if (newcomer && !guild().GetGuildMemegerData(newcomer)) {
        guild().MemGuildMemberList.push_back(ack.GuildMemberInfo);
        CGuildManager::sort(guild().MemGuildMemberList);
    }
    refreshWindows(ack);
}
// Applicants who have joined another guild or withdrawn are removed from the list, too.
const Answer<C2G_GUILD_JOIN_ACK> joined{applicantAnswered, [](const auto& ack) {
                                            if (ack.Result == ERR_GUILD_INTO)
                                                notice(1982, 1994);  // already in another guild
                                            else
                                                server().ErrorPopup(ack.Result);
                                            if (ack.Result == ERR_GUILD_INTO || ack.Result == ERR_NOT_REQUEST_USER)
                                                applicantAnswered(ack);
                                        }};

const Answer<C2G_GUILD_OUT_ACK> expelled{[](const auto& ack) {
    std::erase_if(guild().MemGuildMemberList, [&](auto& one) { return one.user_pk == ack.User_PK; });
    refreshWindows(ack);
}};

// Sets a member's rank. There is only one master, so a new one replaces the old one.
void setRank(std::int64_t user, std::int8_t position) {
    for (auto& one : guild().MemGuildMemberList)
        if (one.user_pk == user)
            one.position = position;
        else if (position == eMaster && one.position == eMaster)
            one.position = eNone;
    CGuildManager::sort(guild().MemGuildMemberList);
}
const Answer<C2G_GUILD_MASTER_ACK> ranked{[](const auto& ack) {
    setRank(ack.User_PK, ack.Position);
    refreshWindows(ack);
}};

// The guild was disbanded, or the player is no longer a member. Its chat is cleared, too.
void leaveGuild() {
    guild().leave();
    chat().GuildChatDataClear();
}
const Answer<C2G_GUILD_DISBAND_ACK> disbanded{[](const auto&) {
    leaveGuild();
    leaveTown(2010);  // the guild was disbanded
}};
const Answer<C2G_GUILD_WITHDRAWAL_ACK> left{[](const auto&) {
    leaveGuild();
    sendToLobby(2062);  // the player has left the guild
}};
const Answer<C2G_GUILD_OUT_RESULT_ACK> thrownOut{[](const auto&) {
    leaveGuild();
    leaveTown(2003);  // the master has expelled the player
}};
const Answer<C2G_GUILD_POSITION_CHANGE_ACK> ownRank{[](const auto& ack) {
    setRank(player().userpk, ack.Position);  // also outside the town, since a guild battle leads back there
    leaveTown(guildHasChanged);
}};
const Answer<C2G_GUILD_INIT_ACK> dailyReset{[](const auto&) {
    guild().beginDay();
    leaveTown(guildHasChanged);
}};

// The guild's texts

// Removes and returns the text that was sent first: the responses arrive in the order of the requests.
std::pair<int, std::string> popSentText() {
    auto& sent = guild().sentTexts;
    if (sent.empty()) return {};
    auto first = std::move(sent.front());
    sent.pop_front();
    return first;
}
const Answer<C2G_GUILD_TEXT_UPDATE_ACK> texts{
    [](const auto& ack) {
        const auto [type, words] = popSentText();
        if (type) (type == 1 ? guild().MemGuildInfo.text : guild().MemGuildInfo.notice) = words;
        refreshWindows(ack);
    },
    [](const auto& ack) {
        popSentText();
        if (ack.Result == ERR_GUILD_TEXT_OVER || ack.Result == ERR_GUILD_TEXT_NOTMAKE)
            notice(1976, 1996);  // the text isn't allowed
        else
            server().ErrorPopup(ack.Result);
        refreshWindows(ack);
    }};

const Answer<C2G_GUILD_JOIN_TYPE_ACK> joinType{[](const auto& ack) {
    guild().MemGuildInfo.type = guild().MemGuildInfo.type == 1 ? 2 : 1;
    refreshWindows(ack);
}};

// The town

// Computes the guild's new level and experience, which the responses don't contain.
void addExperience(std::int64_t exp) {
    auto& own = guild().MemGuildInfo;
    const auto progress = GuildRules::afterGain({own.level, own.exp}, exp);
    own.level = static_cast<std::int16_t>(progress.level);
    own.exp = progress.exp;
}

const Answer<C2G_GUILD_AGIT_ATTENDANCE_ACK> attendance{[](const auto& ack) {
    for (auto& one : ack.CheckMemberList) {
        const auto member = std::ranges::find(guild().MemGuildMemberList, one.user_pk, &SGuildMember::user_pk);
        if (member == guild().MemGuildMemberList.end() || member->attendance_time != DateTime()) continue;
        member->attendance_time = one.attendance_time;
        addExperience(GuildRules::checkInExp);
    }
    windows().OpenWindow("CNGUITownGuildAttendance");
}};

const Answer<C2G_GUILD_GOLD_DONATE_ACK> donated{[](const auto& ack) {
    manager().PlayerGold(ack.Gold);
    const int donation = ack.User_DonateGold - std::exchange(guild().MemMyInfo().donategold, ack.User_DonateGold);
    addExperience(donation / GuildRules::goldForExp);
    guild().MemGuildInfo.donategold = ack.Guild_DonateGold;
    refreshWindows(ack);
}};

void buildingRaised(const C2G_GUILD_AGIT_UPGRADE_ACK& ack) {
    guild().MemGuildInfo.donategold = ack.Gold;
    guild().MemGuildInfo.max_member_count = ack.MaxMember;
    const auto set = [&](auto& building) {
        building.level = ack.Level;
        building.use_gold = ack.Use_Gold;
    };
    switch (eBuildingType(ack.Type)) {
        case eBuildingType::Castle: set(guild().MemGuildCastle); break;
        case eBuildingType::Market: set(guild().MemGuildMarket); break;
        case eBuildingType::Temple: set(guild().MemGuildTemple); break;
        case eBuildingType::Lab: set(guild().MemGuildGallonFactory); break;
        default: break;
    }
    if (!inTown()) return;
    if (!guild().isOfficer()) return sendToLobby(guildHasChanged);
    windows().ALLCloseWindow();
    windows().OpenWindow("CGUITownCompletePopup", eBuildingType(ack.Type));
    refreshWindows(ack);
}
const Answer<C2G_GUILD_AGIT_UPGRADE_ACK> raised{buildingRaised};

const Answer<C2G_GUILD_SKILL_EQUIP_ACK> blessings{[](const auto& ack) {
    auto& own = guild().MemMyInfo();
    std::tie(own.skill_1, own.skill_2, own.skill_3, own.skill_4) = std::tuple_cat(guild().sentSkills);
    refreshWindows(ack);
}};

const Answer<C2G_GUILD_COIN_MAKE_ACK> refined{[](const auto& ack) {
    guild().MemGuildGallonFactory.exp = ack.Exp;
    manager().PlayerGallon(ack.Coin);
    for (const auto pk : ack.SoldierPKList) roster().Delete(pk);
    for (const auto pk : ack.ItemPKList) ownItems().DeleteItem(pk);  // including what the soldiers wore
    refreshWindows(ack);
}};

const Answer<C2G_GUILD_PUZZLE_DRAW_ACK> drawn{[](const auto& ack) {
                                                  manager().PlayerGallon(ack.Coin);
                                                  guild().MemGuildPuzzle = ack.PuzzleInfo;
                                                  guild().MemMyInfo().draw_count = ack.UserDraw_Count;
                                                  guild().lastDrawnPiece = ack.Draw_Num;
                                                  refreshWindows(ack);
                                              },
                                              [](const auto& ack) {
                                                  if (ack.Result != ERR_GUILD_AGIT_ALL_PUZZLE_DRAW)
                                                      return server().ErrorPopup(ack.Result);
                                                  notice(title, 2130, 1844);  // all pieces are found
                                              }};

// Unlike elsewhere, Cost_Value and Reward_Value are amounts, not totals. MaterialItemData is the whole stack.
const Answer<C2G_GUILD_MARKET_BUY_ACK> bought{[](const auto& ack) {
    manager().PlayerGallon(player().Gallon - ack.Cost_Value);
    if (ShopItemType(ack.Reward_Type) == ShopItemType::Gold) manager().PlayerGold(player().Gold + ack.Reward_Value);
    const auto& [soldier, item, stack] = std::tie(ack.SoldierData, ack.ItemData, ack.MaterialItemData);
    Reward reward;
    if (soldier.soldier_pk > 0) {
        roster().InputData(soldier.soldier_pk, soldier.soldier_code, false, soldier.level, true, soldier.enchant);
        reward = Reward::soldier(static_cast<std::uint32_t>(soldier.soldier_code));
    }
    if (item.item_pk > 0) {
        ownItems().AddNewItem(item, true);
        reward = Reward::item(static_cast<std::uint32_t>(item.item_code));
    }
    if (stack.item_pk > 0) {
        ownItems().AddNewStoneItem(stack);
        reward = Reward::item(static_cast<std::uint32_t>(stack.item_code), ack.Reward_Value);
    }
    reward ? notice(917, 918, reward) : notice(917, 918);
    refreshWindows(ack);
}};
}
