// Compares what the game knows of the player with what the server has stored.
#include "app/define.h"
#include "app/time_manager.h"
#include "engine/log.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/panther_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/formation/auto_fomation_mgr.h"
#include "features/guild/guild_manager.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/quest/achievement_mgr.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/quest/star_data_manager.h"
#include "features/raid/raid_data_manager.h"
#include "features/social/friend_manager.h"
#include "features/social/mail_manager.h"
#include "features/soldier/collection_manager.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"
#include "protocol/codec.h"
#include "tools/walk/walker.h"
#include "tutorial/quests.h"
#include "ui/other_converter.h"

namespace Walk {
namespace {
using Messages = std::map<std::string, std::string>;  // by name, in hexadecimal digits

template <class Record>
Record decoded(const Messages& messages) {
    const auto& digits = messages.at(nameOf(packetOf<Record>));
    std::string bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2) bytes += char(std::stoi(digits.substr(i, 2), nullptr, 16));
    return decode<Record>(bytes);
}

// Everything that a login would load: the player's data, and the messages that are sent apart from them.
struct StoredData : C2G_USER_DATA_ACK {
    explicit StoredData(const Messages& messages)
        : C2G_USER_DATA_ACK(decoded<C2G_USER_DATA_ACK>(messages)),
          openings(decoded<C2G_USER_DATA_ANCIENTTEMPLE_ACK>(messages).AnCientTempleList),
          crusade(decoded<C2G_USER_DATA_BURNINGCRUSADE_ACK>(messages).BurningCrusade),
          pieces(decoded<C2G_USER_DATA_EVENTMATERIALITEM_ACK>(messages).EventMaterialItem),
          vevuve(decoded<C2G_USER_DATA_VEVUVETOWER_ACK>(messages)),
          guildFights(decoded<C2G_GUILD_BATTLE_START_ACK>(messages)),
          hunts(decoded<C2G_USER_DATA_RAID_ACK>(messages).RoomInfoList) {}

    std::vector<SAnCientTemple> openings;
    SBurningCrusade crusade;
    SEventMaterialItemData pieces;
    C2G_USER_DATA_VEVUVETOWER_ACK vevuve;
    C2G_GUILD_BATTLE_START_ACK guildFights;
    std::vector<SRaidRoomInfo> hunts;
};

// The values on each side, by subject.
struct Values {
    std::map<std::string, std::string> game, server;

    void add(const std::string& what, std::int64_t inGame, std::int64_t onServer) {
        game[what] = std::to_string(inGame);
        server[what] = std::to_string(onServer);
    }
};

void addPlayer(Values& values, const StoredData& stored) {
    const auto& user = stored.UserData;
    values.game["name"] = player().Nick;
    values.server["name"] = user.nickname.value_or("");
    values.add("level", player().Level, user.level);
    values.add("experience", player().Exp, user.exp);
    values.add("VP", CPlayerManager::GetInst().MemVP, user.vppoint);
    values.add("gold", player().Gold, user.gold);
    values.add("earned crystals", player().FreeCash, user.cash);
    values.add("bought crystals", player().BuyCash, user.buycash);
    values.add("honor", player().Honor, user.honor);
    values.add("aurel light", player().AurelLight, user.aurellight);
    values.add("tickets", player().DG_Ticket, user.DG_Ticket);
    values.add("arena medals", player().ArenaPoint, user.arena_medal);
    values.add("trophies", player().WarfareTrophy, user.siege_trophy);
    values.add("the panther's next card", hall().m_ReceiptTime.ticks, stored.PanterData.ReceiptTime.ticks);
}

void addKeys(Values& values, const StoredData& stored) {
    COtherConverter::GetInst().GetKeyTimeText();  // asking for these texts adds the restored keys
    COtherConverter::GetInst().GetSiegeKeyTimeText();
    for (auto& keys : stored.KeyDataList) {
        values.add("keys", player().KeyValue, keys.key_count);
        values.add("siege keys", player().SiegeKeyValue, keys.siege_key_count);
    }
}

void addSoldiers(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, std::int64_t pk, auto... facts) {
        side[fmt::format("soldier {}", pk)] = fmt::format("code {}, level {} ({}), +{} ({}), transcended {}", facts...);
    };
    const auto& roster = CSoldierDataManager::GetInst();
    for (auto& [pk, one] : roster.MemSoldierData)
        note(values.game, one->MemServerId, one->MemMercenaryBase->MemCode, one->MemLevel2, one->MemExp2, one->MemLevel,
             one->MemExp, one->MemTranscend);
    for (auto& one : stored.SoldierDataList)
        note(values.server, one.soldier_pk, one.soldier_code, one.level, one.exp, one.enchant, one.enchantexp,
             one.transcend);
    values.add("leader", roster.MemLeaderServerID, stored.UserData.leadersoldier_pk);
    values.add("places for soldiers", roster.MemMaxSoldierCount, stored.UserData.mercenary_inven);
}

std::uint32_t codeOf(const CItem& item) { return item.BaseItem ? item.BaseItem->Code : 0; }

void addItems(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, std::int64_t pk, auto... facts) {
        side[fmt::format("item {}", pk)] = fmt::format("code {}, +{} ({}), worn by {}, options {} {} {}", facts...);
    };
    const auto& bag = ownItems();
    for (auto& [pk, one] : bag.MemAllItemDataList)
        if (one->EquipPk != Define::FRIEND)
            note(values.game, one->ItemPk, codeOf(*one), one->Level, one->Expvalue, one->EquipPk, one->OptionOne,
                 one->OptionTwo, one->OptionThree);
    for (auto& one : stored.ItemDataList)
        note(values.server, one.item_pk, one.item_code, one.enchant, one.enchant_exp, one.equiped_soldier,
             one.mainoption, one.suboption1, one.suboption2);
    values.add("places for items", bag.ItemInvenCount, stored.UserData.item_inven);
}

// Empty stacks count as missing.
void addStacks(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, std::int64_t pk, std::int64_t code, int count) {
        if (count) side[fmt::format("stack {}", pk)] = fmt::format("{} of code {}", count, code);
    };
    for (auto& [pk, one] : ownItems().MemStoneLIst) note(values.game, one->ItemPk, codeOf(*one), one->ItemCount);
    for (auto& one : stored.MaterialItemDataList) note(values.server, one.item_pk, one.item_code, one.itemcount);
}

// Expired mails are left out: the game keeps them until it gets the next list.
void addMails(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, std::int64_t pk, int reward, DateTime expiry) {
        if (expiry > serverNow()) side[fmt::format("mail {}", pk)] = fmt::format("reward {}", reward);
    };
    for (int tab = 1; tab <= 4; ++tab)
        for (auto& one : CMailManager::GetInst().GetMailList_byType(tab))
            note(values.game, one.Pk, one.RewardCode, one.LimteTime);
    for (auto& one : stored.MailBoxDataList) note(values.server, one.mailbox_pk, one.rewardcode, one.remaintime);
}

void addStages(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, int stage, int stars, int wins) {
        side[fmt::format("cleared stage {}", stage)] = fmt::format("{} stars, {} wins", stars, wins);
    };
    for (auto& [map, one] : player().MemClearDungoenData) note(values.game, one.MapID, one.Star, one.Clearcount);
    for (auto& one : stored.DungeonDataList)
        note(values.server, DungeonDataMgr::DungeonClearListParsing(one).MapID, one.star, one.clearcount);
    values.add("price of new tries in hell", dungeons().HellDungeonInitMoney, stored.HellInitSpend);
    values.add("stars of all stages", CStarDataManager::GetInst().GetStarCnt(Common::eStarType::Dungeon),
               stored.StarData.dungeon_count);
}

// Skipped while the popup of a reward is open: the next quests are added when it closes.
void addQuests(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, std::int64_t id, int count, bool met) {
        side[fmt::format("quest {}", id)] = fmt::format("{}{}", count, met ? ", met" : "");
    };
    const auto& manager = QuestManager::GetInst();
    if (manager.m_QuestRewardPopupOpen) return;
    for (auto& [id, one] : manager.m_AcceptQuestState)
        note(values.game, id, one.m_CurNumberCondition, one.m_ClearQuest);
    for (auto& one : stored.QuestList)
        note(values.server, one.quest_id, one.progress_count,
             static_cast<eQuestState>(one.progress_state) == eQuestState::SatisfyCondition);
}

void addCollection(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, const char* what, std::int64_t code) {
        side[fmt::format("collected {} {}", what, code)] += "one";
    };
    const auto& book = CCollectionManager::GetInst();
    for (auto& one : book.MemSoldierCollectionList) note(values.game, "soldier", one.Code);
    for (auto& one : book.MemItemCollectionList) note(values.game, "item", one.Code);
    for (auto& one : stored.SoldierCollectionList) note(values.server, "soldier", one.soldiercode);
    for (auto& one : stored.ItemCollectionList) note(values.server, "item", one.Itemcode);
    values.add("stars in the book", CStarDataManager::GetInst().GetStarCnt(Common::eStarType::Collection),
               stored.StarData.soldier_collection);
}

void addPurchases(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, std::uint32_t offer, int count) {
        side[fmt::format("purchases of {}", offer)] = std::to_string(count);
    };
    for (auto [offer, count] : ownItems().MemPremiumBuyIndexList) note(values.game, offer, count);
    for (auto& one : stored.ShopList) note(values.server, one.shop_index, one.count);
    values.add("mileage", player().Mileage, stored.UserData.mileage);
    values.add("patron rank", player().VipLevel, stored.UserData.vip_level);
    values.add("patron points", player().VipExp, stored.UserData.vip_exp);
    values.add("the last hamper that was bought", player().NowPremiumCode, stored.UserData.premiumcode);
    values.add("the number of all crystals bought", player().CashSavePoint, stored.CaratAccrue);
    values.add("the rewards taken for buying crystals", player().CaratReward, stored.Carat_Reward);
}

// Claimed achievements are left out: of a chain, the game only knows the current one.
void addAchievements(Values& values, const StoredData& stored) {
    auto& manager = achievements();
    const auto note = [](auto& side, std::int64_t code, std::int64_t count) {
        side[fmt::format("achievement {}", code)] = std::to_string(count);
    };
    for (const auto tab : {AchievementMgr::Daily, AchievementMgr::Week, AchievementMgr::Normal})
        for (const auto* one : manager.listOf(tab))
            if (!manager.isTaken(*one)) note(values.game, one->MemCode, one->MemNowValue);
    for (auto& one : stored.AchievementList)
        if (one.achievement_state != CServerAchievement::taken)
            note(values.server, one.achievement_code, one.now_count);
    values.add("the next free keys", events().ProgressCount(), stored.Tr_KeyReward.process_count);
    for (int i = 0; i < CAsscessTimeManager::steps; ++i)
        values.add(fmt::format("gift {} for time online", i + 1), CAsscessTimeManager::GetInst().GetGetReward(i),
                   stored.TR_AccessTime.process_count >> i & 1);
}

void addArena(Values& values, const StoredData& stored) {
    values.add("arena attacks", CArenaDataManager::GetInst().MemArenaData.AtkCount, stored.Arena_AtkCount);
}

// Friend requests are left out: the game gets them only at the next login.
void addFriends(Values& values, const StoredData& stored) {
    const auto futureTicks = [&](DateTime time) { return time > stored.ServerTime ? time.ticks : 0; };
    const auto note = [&](auto& side, std::int64_t pk, DateTime lends, DateTime honor) {
        side[fmt::format("friend {}", pk)] =
            fmt::format("lends from {}, honor from {}", futureTicks(lends), futureTicks(honor));
    };
    values.add("whether the traveller has helped today", CAutoFomationMgr::GetInst().MemSampleFriendUse,
               stored.UserData.dailybot);
    for (auto& one : friends().GetMyFriendList()) note(values.game, one.key, one.FriendRent, one.FriendHonorTime);
    for (auto& one : stored.AcceptFriendList)
        note(values.server, one.frienduser_pk, one.friendrent, one.friendhonortime);
}

// Openings that have ended are left out: the game keeps them until the next one.
void addWeeklyDungeons(Values& values, const StoredData& stored) {
    const auto note = [&](auto& side, int dungeon, DateTime end) {
        if (end > stored.ServerTime)
            side[fmt::format("the opening of weekly dungeon {}", dungeon)] = fmt::format("{}", end.ticks);
    };
    for (auto& [dungeon, end] : weekly().MemSerCloseTime) note(values.game, dungeon + 1, end);
    for (auto& one : stored.openings) note(values.server, one.map_index, one.closetime);
}

void addCrusade(Values& values, const StoredData& stored) {
    const auto& game = CBurningCrusadeManager::GetInst();
    values.add("the crusade's last stage", game.MemClearDunCode, stored.crusade.dungeoncode);
    values.add("the crusade's last box", game.MemOpenBox, stored.crusade.boxcode);
    values.add("the crusade's healings", game.MemRecoveryCnt, stored.crusade.recoverycount);
    for (int kind = 0; const int count : {stored.pieces.item_1, stored.pieces.item_2, stored.pieces.item_3}) {
        values.add(fmt::format("pieces of puzzle {}", kind + 1), game.MemItem[kind], count);
        ++kind;
    }
}

void addTowers(Values& values, const StoredData& stored) {
    const auto note = [](auto& side, const SDestinyTower& won) {
        side[fmt::format("floor {}", won.mapid)] = fmt::format("won as {}", won.tower_pk);
    };
    for (auto& one : player().MemDestinyTowerList) note(values.game, one);
    for (auto& one : stored.DestinyTowerList) note(values.server, one);

    const auto& vevuve = stored.vevuve;
    values.add("climbs of Vevuve's tower", player().VevuveTower_AtkCount, vevuve.VevuveTower_AtkCount);
    values.add("stars of Vevuve's tower", player().TowerInfo.starcnt, vevuve.TowerInfo.starcnt);
    values.add("the star goal of Vevuve's tower", player().TowerInfo.starcode_progress,
               vevuve.TowerInfo.starcode_progress);
}

// The game gets the player's gallons along with the guild's buildings, on the way into the town. Only then does it also
// learn that a guild has accepted the player.
void addGuild(Values& values, const StoredData& stored) {
    const auto& game = CGuildManager::GetInst();
    if (!game.exists() && !game.MemRequestGuildList.empty()) return;
    const auto note = [&](auto& side, const std::vector<SGuildMember>& members) {
        const auto own = std::ranges::find(members, player().userpk, &SGuildMember::user_pk);
        if (own != members.end())
            side["part in the guild"] =
                fmt::format("rank {}, gave {}, blessings {} {} {} {}", int{own->position}, own->donategold,
                            own->skill_1, own->skill_2, own->skill_3, own->skill_4);
        if (own != members.end() && game.levelOf(Common::eBuildingType::Castle))
            side["gallons"] = std::to_string(&side == &values.game ? player().Gallon : own->coin);
    };
    values.add("guild", game.MemGuildInfo.guild_pk, stored.GuildInfo.guild_pk);
    note(values.game, game.MemGuildMemberList);
    note(values.server, stored.GuildMemberList);

    // A 0 from the server isn't compared: after midnight, the game keeps yesterday's number of fights until the player
    // opens the guild battle.
    const auto& battle = CGuildBattleManager::GetInst();
    if (const int fought = stored.guildFights.fightcount)
        values.add("fights in the guild battle", battle.MemFightKeyMax - battle.MemFightKeyCnt, fought);
}

void addSiegeEngines(Values& values, const StoredData& stored) {
    auto& town = CTownUnitManager::GetInst();
    const auto note = [&](SiegeRules::Side side, int number, int enchant, int rank) {
        const auto own = town.unit(side, number);
        const auto which = fmt::format("engine {} of side {}", number, static_cast<int>(side));
        values.game[which] = fmt::format("+{}, rank {}", own.Enchant, own.UnitID % 10);
        values.server[which] = fmt::format("+{}, rank {}", enchant, rank);
    };
    for (auto& one : stored.SiegeAtkWeaponList)
        note(SiegeRules::Side::Siege, one.siegeatkweapon_code, one.enchant, one.advance);
    for (auto& one : stored.SiegeDefWeaponList)
        note(SiegeRules::Side::Garrison, one.siegedefweapon_code, one.enchant, one.advance);
}

// Only raids in which the player takes part: the game learns about the others only when the player looks at them.
void addRaids(Values& values, const StoredData& stored) {
    for (auto& one : stored.hunts) {
        if (!std::ranges::count(one.UC, player().userpk)) continue;
        const auto* known = raids().GetRaidBossRoomData(one.UP);
        const auto what = fmt::format("beast {}", one.UP);
        values.server[what] = fmt::format("{}{}", one.BC, one.RS ? ", beaten" : "");
        if (known) values.game[what] = fmt::format("{}{}", known->BossCode, known->RoomState ? ", beaten" : "");
    }
}

// A new feature adds a function for the data that both sides keep.
constexpr void (*subjects[])(Values&, const StoredData&) = {
    addPlayer, addKeys,    addSoldiers,   addItems,        addSiegeEngines, addStacks,         addPurchases,
    addStages, addQuests,  addCollection, addAchievements, addArena,        addWeeklyDungeons, addCrusade,
    addMails,  addFriends, addTowers,     addGuild,        addRaids};

Words differences(Walker& walker) {
    const StoredData stored(walker.server.sendCommand({"stored", std::to_string(player().userpk)}));

    Values values;
    for (auto addValues : subjects) addValues(values, stored);
    for (auto& [what, value] : values.game) values.server.try_emplace(what, "none");
    Words all;
    for (auto& [what, onServer] : values.server)
        if (const auto inGame = values.game.try_emplace(what, "none").first->second; inGame != onServer)
            all.push_back(fmt::format("game and server disagree on {}: the game has {}, the server has {}", what,
                                      inGame, onServer));
    return all;
}
}

void checkAgreement(Walker& walker) {
    if (CTutorialMngr::GetInst().lendingQuest())
        lessons().stop();  // otherwise the data made up by the lesson would differ
    // The game handles one message per frame. As long as the differences change, more messages are on their way.
    for (auto before = differences(walker); !before.empty();) {
        walker.wait(2);
        const auto now = differences(walker);
        if (now == before) break;
        before = now;
    }
    if (!ServerManager::GetInst().isLoggedIn()) return;
    for (auto& difference : differences(walker)) Log::warning("{}", difference);
    walker.checkLog();
}
}
