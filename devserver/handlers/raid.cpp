// Raids: winning a boss stage can wake a beast. The player who found it and their friends attack it in separate battles
// until its time is up. Once it is beaten, all who have joined get a share of the spoils. Bots find and attack beasts
// too.
#include "devserver/raid.h"

#include "data/raid.h"
#include "data/stage_id.h"
#include "devserver/bots.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/run.h"
#include "devserver/saved.h"

using std::chrono::minutes, std::chrono::hours;

namespace Server {
namespace {
constexpr hours spoilsTime{24};
constexpr minutes gracePeriod{15};  // how long after the end the results of battles that began in time still count
constexpr std::size_t maxHunters = 30;

struct Hunter {
    Key user = 0;
    std::int32_t attacks = 0, damage = 0;
    bool rewarded = false;
};
struct Hunt {
    std::int32_t beast = 0, hp = 0;
    Key finder = 0;
    DateTime end{};                 // end of the hunt or, once it is won, of the time to collect the spoils
    std::vector<Hunter> hunters{};  // includes the finder from the start
    DateTime nextBotAttack{};       // when the next bot attacks
    DateTime foundAt{};

    bool isBeaten() const { return hp == 0; }
    bool isRunning(DateTime now) const { return !isBeaten() && now < end; }
    bool isBotAttackDue(DateTime now) const { return !isBeaten() && nextBotAttack <= std::min(now, end); }
};
const Saved<Hunt> hunts{"raid"};

struct RaidBattle {
    Key hunt = 0;  // 0: none is open
};
const PerUser<RaidBattle> battles{"raid battle"};

int maxHp(std::int32_t beast) { return static_cast<int>(soldierKind(beast).MemHp); }
const CRaidChanceLimitData& rulesOf(std::int32_t beast) {
    return *tables().MemRaidChanceLimitData.find(Raid::kindOf(beast));
}

bool areFriends(const User& user, Key other) {
    return find(user.data.AcceptFriendList, &SAcceptFriend::frienduser_pk, other);
}
bool mayJoin(const Hunt& hunt, const User& user) { return hunt.finder == user.pk() || areFriends(user, hunt.finder); }
// Returns whether the user can see a hunt. Those who have joined can, even if the friendship has ended.
bool canSee(const Hunt& hunt, const User& user) {
    return mayJoin(hunt, user) || find(hunt.hunters, &Hunter::user, user.pk());
}

SRaidRoomInfo roomInfo(const World& world, Key pk, const Hunt& hunt) {
    const auto* finder = world.findUser(hunt.finder);
    const auto& rules = rulesOf(hunt.beast);
    SRaidRoomInfo room{.BC = hunt.beast,
                       .LV = Raid::levelOf(hunt.beast),
                       .Hp = hunt.hp,
                       .MH = maxHp(hunt.beast),
                       .ET = hunt.end,
                       .UP = pk,
                       .UL = finder ? finder->own().level : 0,
                       .UN = finder ? finder->own().nickname : "",
                       .RS = hunt.isBeaten(),
                       .NK = static_cast<std::uint8_t>(rules.KeyValue),
                       .MJ = static_cast<std::uint8_t>(rules.ChallengeCount),
                       .MU = maxHunters};
    for (auto& one : hunt.hunters) {
        room.UC.push_back(one.user);
        if (one.rewarded) room.PL.push_back(one.user);
    }
    return room;
}

// Returns the hunts that the user sees: first those with spoils to collect, then those that end soonest.
std::vector<SRaidRoomInfo> roomsOf(const World& world, const User& user) {
    std::vector<SRaidRoomInfo> rooms;
    for (auto& [pk, hunt] : hunts.all(world))
        if (world.now < hunt.end && canSee(hunt, user)) rooms.push_back(roomInfo(world, pk, hunt));
    std::ranges::stable_sort(rooms, {}, [&](const SRaidRoomInfo& room) {
        const auto hasSpoils =
            room.RS && std::ranges::count(room.UC, user.pk()) && !std::ranges::count(room.PL, user.pk());
        return std::pair(!hasSpoils, room.ET);
    });
    return rooms;
}

const Loaded sendRaidRooms{
    [](World& world, User& user) { world.send(user, C2G_USER_DATA_RAID_ACK{.RoomInfoList = roomsOf(world, user)}); }};
const ExtraMessages listRaidRooms{[](const World& world, const User& user, std::vector<Message>& all) {
    all.push_back(Message::of(C2G_USER_DATA_RAID_ACK{.RoomInfoList = roomsOf(world, user)}));
}};

// Deletes hunts for beasts that are no longer in the tables. Otherwise nobody who sees such a hunt could log in.
const Started deleteUnknownBeasts{[](World& world) {
    std::vector<Key> unknown;
    for (auto& [pk, hunt] : hunts.all(world))
        if (!tables().GetMercenaryData(hunt.beast)) unknown.push_back(pk);
    for (const auto pk : unknown) hunts.erase(world, pk);
}};

// Finding a beast

// Returns whether the user has found no beast that is still being hunted. Everybody can have only one at a time.
bool canFindBeast(const World& world, Key user) {
    return std::ranges::none_of(
        hunts.all(world), [&](auto& one) { return one.second.finder == user && one.second.isRunning(world.now); });
}

SRaidRoomInfo beginHunt(World& world, const User& finder, int level, minutes duration, Dice& dice) {
    const auto beast = Raid::codeOf(dice.between(1, 3), level);
    const auto pk = world.nextPk();
    auto& hunt = hunts.edit(world, pk);
    hunt = {.beast = beast,
            .hp = maxHp(beast),
            .finder = finder.pk(),
            .end = world.now + duration,
            .hunters = {{finder.pk()}},
            .nextBotAttack = world.now + minutes(10),
            .foundAt = world.now};
    const auto room = roomInfo(world, pk, hunt);
    for (auto& [other, user] : world.users())
        if (mayJoin(hunt, user)) world.send(user, C2G_RAID_FIND_NTF{room});
    return room;
}

// The list of hunts, and their details

C2G_RAID_SEARCH_ACK listHunts(World& world, User& user, const C2G_RAID_SEARCH_REQ&) {
    return {.RoomInfoList = roomsOf(world, user)};
}

C2G_RAID_SEARCH_DETAIL_ACK huntDetails(World& world, User& user, const C2G_RAID_SEARCH_DETAIL_REQ& request) {
    const auto& hunt = require(hunts.find(world, request.RoomNum), ERR_NOT_OPEN_RAIDROOM);
    require(canSee(hunt, user) && world.now < hunt.end, ERR_NOT_OPEN_RAIDROOM);
    C2G_RAID_SEARCH_DETAIL_ACK ack{.RoomInfo = roomInfo(world, request.RoomNum, hunt)};
    for (auto& one : hunt.hunters)
        if (const auto* other = world.findUser(one.user); other && one.attacks)
            ack.RoomUserList.push_back({.PK = one.user,
                                        .UL = other->own().level,
                                        .UN = other->own().nickname,
                                        .LC = other->own().leadersoldier_code,
                                        .AC = static_cast<std::uint8_t>(one.attacks),
                                        .DM = one.damage});
    return ack;
}

// Hunting

Hunter& joinHunt(Hunt& hunt, Key user) {
    if (auto* joined = find(hunt.hunters, &Hunter::user, user)) return *joined;
    require(hunt.hunters.size() < maxHunters, ERR_RAID_PARTUSER_MAX);
    return hunt.hunters.emplace_back(Hunter{user});
}

void spendAttack(Hunt& hunt, Hunter& hunter) {
    require(hunter.attacks < rulesOf(hunt.beast).ChallengeCount, ERR_RAID_PARTATKCOUNT_MAX);
    ++hunter.attacks;
}

// Applies the damage of an attack. Without hit points left, the beast is beaten, and all who have joined are told.
void damageBeast(World& world, Key pk, Hunt& hunt, Hunter& hunter, int damage) {
    damage = std::min(damage, hunt.hp);
    hunter.damage += damage;
    hunt.hp -= damage;
    if (!hunt.isBeaten()) return;
    hunt.end = world.now + spoilsTime;
    for (auto& one : hunt.hunters)
        if (const auto* user = world.findUser(one.user)) world.send(*user, C2G_RAID_BATTLEEND_NTF{pk, hunt.end});
}

C2G_RAID_BATTLESTART_ACK startRaidBattle(World& world, User& user, const C2G_RAID_BATTLESTART_REQ& request) {
    require(hunts.find(world, request.RoomNum), ERR_NOT_OPEN_RAIDROOM);
    auto& hunt = hunts.edit(world, request.RoomNum);
    require(canSee(hunt, user), ERR_RAID_NOT_MYFRIEND);
    require(!hunt.isBeaten(), ERR_RAID_ALREADYEND);
    require(hunt.isRunning(world.now), ERR_RAIDTIMEOVER_START);
    require(!request.EnterSoldierPKList.empty(), ERR_NOT_ENTERSOLDIER_RAID);
    requireTeam(user, request.EnterSoldierPKList, ERR_NOT_ENTERSOLDIER_RAID);
    spendAttack(hunt, joinHunt(hunt, user.pk()));
    pay(world, user, Goods::keys, rulesOf(hunt.beast).KeyValue);
    battles.edit(world, user).hunt = request.RoomNum;
    return {};
}

C2G_RAID_BATTLEEND_ACK finishRaidBattle(World& world, User& user, const C2G_RAID_BATTLEEND_REQ& request) {
    const auto open = std::exchange(battles.edit(world, user).hunt, 0);
    require(open && open == request.RoomNum && hunts.find(world, open), ERR_NOT_OPEN_RAIDROOM);
    auto& hunt = hunts.edit(world, open);
    require(!hunt.isBeaten(), ERR_RAID_ALREADYEND);
    require(world.now < hunt.end + gracePeriod, ERR_RAIDTIMEOVER_END);
    require(request.Damage >= 0, ERR_NOT_OPEN_RAIDROOM);
    damageBeast(world, open, hunt, joinHunt(hunt, user.pk()), request.Damage);
    return {};
}

// Spoils

struct HuntSpoils {
    std::int32_t damage = 0, finding = 0, joining = 0;  // mail rewards; 0: none
};

// Returns the spoils of a hunter. A hunter gets the reward for damage if fewer than three others have done more.
HuntSpoils spoilsOf(const Hunt& hunt, const Hunter& hunter) {
    const auto& rewards = *tables().MemRaidRewardData.find(hunt.beast);
    const auto better = std::ranges::count_if(hunt.hunters, [&](auto& one) { return one.damage > hunter.damage; });
    const std::array best{rewards.Reward_Damage1, rewards.Reward_Damage2, rewards.Reward_Damage3};
    return {.damage = hunter.damage && better < std::ssize(best) ? best[better] : 0,
            .finding = hunter.user == hunt.finder ? rewards.Reward_Find : 0,
            .joining = hunter.attacks ? rewards.Reward_Join : 0};
}

HuntSpoils collect(World& world, User& user, const Hunt& hunt, Hunter& hunter) {
    hunter.rewarded = true;
    const auto spoils = spoilsOf(hunt, hunter);
    for (const auto reward : {spoils.damage, spoils.finding, spoils.joining})
        if (reward) sendMail(world, user, reward);
    return spoils;
}

C2G_RAID_REWARD_ACK collectSpoils(World& world, User& user, const C2G_RAID_REWARD_REQ& request) {
    require(hunts.find(world, request.RoomNum), ERR_RAIDREWARD_NOTEXIST);
    auto& hunt = hunts.edit(world, request.RoomNum);
    auto& hunter = require(find(hunt.hunters, &Hunter::user, user.pk()), ERR_RAIDREWARD_NOTJOIN);
    require(hunt.isBeaten(), ERR_RAID_NOTSTATE_REWARD);
    require(!hunter.rewarded, ERR_RAIDREWARD_ALREADY);
    const auto spoils = collect(world, user, hunt, hunter);
    return {.RewardCode_Damage = spoils.damage, .RewardCode_Search = spoils.finding, .RewardCode_Join = spoils.joining};
}

const Handler handlers[] = {listHunts, huntDetails, startRaidBattle, finishRaidBattle, collectSpoils};

// Deletes a hunt. Spoils that were not collected are mailed.
void closeHunt(World& world, Key pk) {
    auto& hunt = hunts.edit(world, pk);
    for (auto& hunter : hunt.hunters)
        if (const auto* user = world.findUser(hunter.user);
            hunt.isBeaten() && user && !hunter.rewarded && !isBot(*user))
            collect(world, world.user(hunter.user), hunt, hunter);
    hunts.erase(world, pk);
}

const Deleting removeHunter{[](World& world, const User& user) {
    std::vector<Key> joined;
    for (auto& [pk, hunt] : hunts.all(world))
        if (find(hunt.hunters, &Hunter::user, user.pk())) joined.push_back(pk);
    for (const auto pk : joined) {
        auto& hunt = hunts.edit(world, pk);
        std::erase_if(hunt.hunters, [&](auto& one) { return one.user == user.pk(); });
        if (hunt.finder == user.pk()) closeHunt(world, pk);
    }
}};

// Bots

// Picks a bot that can attack, and returns null if there is none. Besides the finder's friends, these are the bots of
// the finder's group: a bot whose only friend is a player would hardly ever see its beast beaten.
Hunter* pickBotAttacker(const World& world, Hunt& hunt, Dice& dice) {
    const auto* finder = find(bots(), &Bot::pk, hunt.finder);  // null: a player has found the beast
    std::vector<Key> candidates;
    for (auto& bot : bots()) {
        const auto* user = world.findUser(bot.pk);
        const auto* hunter = find(hunt.hunters, &Hunter::user, bot.pk);
        const bool helps = user && (mayJoin(hunt, *user) || (finder && finder->group == bot.group));
        if (helps && (!hunter || hunter->attacks < rulesOf(hunt.beast).ChallengeCount)) candidates.push_back(bot.pk);
    }
    return candidates.empty() || hunt.hunters.size() == maxHunters ? nullptr : &joinHunt(hunt, dice.pick(candidates));
}

// Carries out all attacks by bots that are due, including those from the time when the server wasn't running.
void letBotsAttack(World& world, Key pk) {
    auto& hunt = hunts.edit(world, pk);
    while (hunt.isBotAttackDue(world.now)) {
        Dice dice(pk + hunt.nextBotAttack.ticks);
        hunt.nextBotAttack += minutes(dice.between(10, 25));
        auto* hunter = pickBotAttacker(world, hunt, dice);
        if (!hunter)
            return void(hunt.nextBotAttack = world.now + minutes(10));  // the finder may have a new friend then
        ++hunter->attacks;
        damageBeast(world, pk, hunt, *hunter, maxHp(hunt.beast) / 1000 * dice.between(20, 80));
    }
}

// Returns the level of beasts that a player of this level finds in the story.
int beastLevelFor(int finder) {
    static constexpr int from[] = {9, 15, 23, 30, 36, 44};
    return 1 + static_cast<int>(std::ranges::upper_bound(from, finder) - from);
}

// Returns whether a bot finds a beast now. Each bot finds one a day, at a random time. Only the bot's friends can see
// the beast, so it appears when one of these is online, up to two hours later.
bool findsBeastNow(const World& world, Key bot) {
    const auto findsOn = [&](std::chrono::sys_days day) {
        Dice dice(bot + day.time_since_epoch().count());
        const auto when = DateTime(day) + minutes(dice.between(0, 24 * 60 - 1));
        const auto hasFound = [&](auto& hunt) { return hunt.second.finder == bot && hunt.second.foundAt >= when; };
        return when <= world.now && world.now < when + hours(2) && std::ranges::none_of(hunts.all(world), hasFound);
    };
    const auto today = world.now.day();
    return (findsOn(today) || findsOn(today - std::chrono::days(1))) && canFindBeast(world, bot);
}

void letBotsFindBeasts(World& world) {
    const auto hasFriendOnline = [&](Key bot) {
        return std::ranges::any_of(world.sessions, [&](const Session* session) {
            const auto* user = session->loaded ? world.findUser(session->user) : nullptr;
            return user && areFriends(*user, bot);
        });
    };
    for (auto& bot : bots())
        if (const auto* finder = world.findUser(bot.pk);
            finder && findsBeastNow(world, bot.pk) && hasFriendOnline(bot.pk))
            world.transact([&] {
                Dice dice(bot.pk + world.now.ticks);
                beginHunt(world, *finder, beastLevelFor(finder->own().level), hours(4), dice);
            });
}

const EachSecond runHunts{[](World& world) {
    letBotsFindBeasts(world);
    std::vector<Key> ended, due;
    for (auto& [pk, hunt] : hunts.all(world))
        if (hunt.isBotAttackDue(world.now))
            due.push_back(pk);
        else if (hunt.end + (hunt.isBeaten() ? minutes(0) : gracePeriod) <= world.now ||
                 hunt.end > world.now + 2 * spoilsTime)  // created while the clock was far ahead
            ended.push_back(pk);
    for (const auto pk : ended) world.transact([&] { closeHunt(world, pk); });
    for (const auto pk : due) world.transact([&] { letBotsAttack(world, pk); });
}};
}

void Raids::resetHunts(World& world, const User& user) {
    std::vector<Key> running;
    for (auto& [pk, hunt] : hunts.all(world))
        if (hunt.isRunning(world.now) && find(hunt.hunters, &Hunter::user, user.pk())) running.push_back(pk);
    for (const auto pk : running) {
        auto& hunt = hunts.edit(world, pk);
        hunt.hp = maxHp(hunt.beast);
        for (auto& hunter : hunt.hunters) hunter = {hunter.user};
    }
}

int Raids::beastLevel(std::int32_t stage) {
    static constexpr std::uint32_t from[] = {1104, 1106, 1301, 1401, 2103, 2203};  // first chapters of levels 2 to 7
    const auto chapter = StageId::partMapKey(static_cast<std::uint32_t>(stage));
    return 1 + static_cast<int>(std::ranges::upper_bound(from, chapter) - from);
}

std::optional<SRaidRoomInfo> Raids::wake(World& world, const User& user, std::int32_t stage, bool firstWin,
                                         minutes duration) {
    constexpr int last = 10, odds = 5;
    const auto* row = tables().GetDungeonBaseData(stage);
    if (!row || row->Type != Common::eMapType::Boss || !canFindBeast(world, user.pk())) return {};
    const bool always = firstWin && StageId::number(static_cast<std::uint32_t>(stage)) == last;
    Dice dice(user.pk() + stage + world.now.ticks);  // separate dice, so that other random results stay the same
    if (!always && !dice.oneIn(odds)) return {};
    return beginHunt(world, user, beastLevel(stage), duration, dice);
}

}
