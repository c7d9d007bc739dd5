#include "devserver/play_events.h"

#include "data/limits.h"
#include "data/shop_rules.h"
#include "devserver/handler.h"
#include "devserver/raid.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/siege.h"
#include "devserver/story.h"

namespace Server {
namespace {
constexpr int pointsPerWin = 10, winsPerDay = Limits::festivalWins;
constexpr std::int64_t festivalSwitch = 1 << 5;
enum : std::uint8_t { locked, ready, taken };

using Taken = std::set<std::int32_t>;
struct Progress {
    std::int32_t exchange = 0;  // the exchange that `coins` and `trades` belong to
    std::int32_t coins = 0;
    Taken trades;
    std::int32_t entered = 0, promised = 0;  // stage entered last, and the coins for winning it
    std::int32_t points = 0, spins = 0;      // for the wheel of fortune: points held, and spins today
    Taken levels, growth, goals;             // taken rewards: levels, steps of the growth package, festival goals
    std::array<std::uint8_t, 4> clears{};    // wins today, for each group of festival stages
    std::int32_t plays = 0;                  // all wins of festival stages so far
};
const PerUser<Progress> progress{"play events"};

// Returns a number for the running exchange of old coins, or 0 if there is none. It consists of the month and four
// digits for the event's code, so a new exchange begins each month. The month is that of the week's Sunday, so that no
// exchange ends in the middle of a weekend.
constexpr int codeRange = 10000;
int runningExchange(const World& world) {
    const auto* event = world.event(EVENT_TYPE::AUREL_PIECE);
    const auto sunday = nextMonday(world.now) - std::chrono::days(1);
    return event ? static_cast<int>(event->value) + codeRange * static_cast<int>(unsigned(sunday.date().month())) : 0;
}

// Returns the user's progress for changes. Its coins and trades are reset if another exchange has begun.
Progress& progressOf(World& world, User& user) {
    auto& own = progress.edit(world, user);
    const int code = runningExchange(world);
    if (own.exchange == code % codeRange) own.exchange = code;  // older saves lack the month
    if (code && code != own.exchange) {
        own.exchange = code;
        own.coins = own.promised = 0;
        own.trades.clear();
    }
    return own;
}

void claimOnce(World& world, User& user, Taken& all, std::int32_t which, std::int32_t reward) {
    require(all.insert(which).second, ERR_TRDATA_REWARD_ALREADYGET);
    sendMail(world, user, reward);
}

int groupOf(std::int32_t festivalStage) { return festivalStage / 10 % 10 - 1; }

bool ownsGrowthPackage(const User& user) {
    const auto* bought = find(user.data.ShopList, &SShopData::shop_index, std::int32_t{Shop::growthPackage});
    return bought && bought->count > 0;
}

std::uint8_t levelState(const User& user, const Progress& own, int level) {
    return own.levels.contains(level) ? taken : user.own().level >= level ? ready : locked;
}

SPlayEventDungeon festivalState(const Progress& own) {
    SPlayEventDungeon festival{own.clears[0], own.clears[1], own.clears[2], own.clears[3], own.plays};
    for (const auto* goal : tables().GetStarDataList(Common::eStarType::EventDun))
        festival.rewardInfo.push_back({static_cast<std::uint8_t>(goal->ID), own.goals.contains(goal->ID)  ? taken
                                                                            : own.plays >= goal->MaxValue ? ready
                                                                                                          : locked});
    return festival;
}

void sendPlayEvents(World& world, User& user) {
    const auto& own = progressOf(world, user);
    C2G_PLAY_EVENT_LOAD_ACK all{.AurelPiece = {own.coins, static_cast<std::int32_t>(own.trades.size())},
                                .Roulette = {own.points, own.spins},
                                .Dungeon = festivalState(own)};
    for (std::uint8_t slot = 1; slot <= 6; ++slot)
        all.AurelPiece.rewardInfo.push_back({slot, own.trades.contains(slot) ? taken : locked});
    for (auto& row : tables().MemEventType2) all.LevelUp.Info.push_back({row.Level, levelState(user, own, row.Level)});
    world.send(user, all);
}

void sendGrowthPackage(World& world, const User& user) {
    const auto step = [&](int index) -> std::uint8_t { return progress.read(world, user).growth.contains(index); };
    world.send(user, C2G_GROW_PACKAGE_LOAD_ACK{0, step(2), step(3), step(4), step(5), step(6)});
}

const Loaded sendAtLogin{[](World& world, User& user) {
    sendPlayEvents(world, user);
    if (ownsGrowthPackage(user)) sendGrowthPackage(world, user);
}};

const NewDay resetEventDay{[](World& world, User& user, Day day) {
    if (day.passed > 35) progress.edit(world, user).exchange = -1;  // last year's exchange had the same number
    auto& own = progressOf(world, user);
    own.spins = 0;
    own.clears = {};
}};

const Changed sendEventChanges{[](World& world, const User& before, User& user) {
    using Update = C2G_PLAY_EVENT_UPDATE_ACK;
    const auto &was = progress.before(world, user), &now = progress.read(world, user);
    if (now.exchange != was.exchange) world.sendBeforeResponse(user, C2G_EC_NTF{});
    if (before.day != user.day) {
        sendPlayEvents(world, user);
        return world.send(user, world.eventsOfToday());
    }
    if (now.coins != (now.exchange == was.exchange ? was.coins : 0)) world.send(user, Update{1, now.coins});
    if (now.points > was.points) world.send(user, Update{2, now.points});
    // Sent before the response to a spin, since the game shows the points when that arrives.
    if (now.points < was.points) world.sendBeforeResponse(user, Update{2, now.points});
    for (auto& row : tables().MemEventType2)
        if (const auto state = levelState(user, now, row.Level); state != levelState(before, was, row.Level))
            world.send(user, Update{4, 0, row.Level, state});
    if (now.plays != was.plays) world.send(user, C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK{festivalState(now)});
    if (ownsGrowthPackage(user) && !ownsGrowthPackage(before)) sendGrowthPackage(world, user);
}};

const Counted countEventWins{[](World& world, User& user, Deed deed, int times, std::int32_t stage) {
    if (deed != Deed::stageWon) return;
    auto& own = progressOf(world, user);
    own.points += pointsPerWin * times;
    if (stage == own.entered) own.coins += std::exchange(own.promised, 0);
    if (!PlayEvents::isFestival(stage)) return;
    auto& clears = own.clears.at(groupOf(stage));
    clears = static_cast<std::uint8_t>(std::min(clears + times, winsPerDay));
    own.plays += times;
}};

C2G_PLAY_EVENT_AUREL_PIECE_REWARD_ACK trade(World& world, User& user,
                                            const C2G_PLAY_EVENT_AUREL_PIECE_REWARD_REQ& request) {
    require(runningExchange(world) != 0, ERR_PLAY_EVENT_END);
    auto& own = progressOf(world, user);
    const auto isRequested = [&](auto& row) {
        return row.Index == request.Index && row.PriceIcon == std::to_string(own.exchange % codeRange);
    };
    const auto& row = require(tables().MemEventType1.first(isRequested), ERR_NOFIND_REWARD);
    claimOnce(world, user, own.trades, row.Index, row.RewardCode);
    require(own.coins >= row.Price, ERR_ITEM_NOTENOUGH_COUNT);
    own.coins -= row.Price;
    return {.Index = row.Index, .State = taken};
}

C2G_PLAY_EVENT_LEVEL_UP_REWARD_ACK levelReward(World& world, User& user,
                                               const C2G_PLAY_EVENT_LEVEL_UP_REWARD_REQ& request) {
    const auto isRequested = [&](auto& row) { return row.Level == request.Level; };
    const auto& row = require(tables().MemEventType2.first(isRequested), ERR_NOFIND_REWARD);
    require(user.own().level >= row.Level, ERR_PLAY_EVENT_LEVEL_UP_REWARD);
    claimOnce(world, user, progressOf(world, user).levels, row.Level, row.RewardCode);
    return {};
}

const CRouletteRewardData& drawPrize(Dice& dice) {
    const auto& prizes = tables().GetRouletteRewardData();
    int totalWeight = 0;
    for (auto& prize : prizes) totalWeight += prize.Percent;
    int roll = dice.between(1, totalWeight);
    return require(prizes.first([&](auto& prize) { return (roll -= prize.Percent) <= 0; }), ERR_NOFIND_REWARD);
}

C2G_PLAY_EVENT_SPIN_ROLLETE_ACK spin(World& world, User& user, const C2G_PLAY_EVENT_SPIN_ROLLETE_REQ&) {
    const auto wheel = tables().GetRouletteInfo();
    auto& own = progressOf(world, user);
    require(own.points >= wheel.MinusCount, ERR_ITEM_NOTENOUGH_COUNT);
    require(own.spins < wheel.MaxValue, ERR_PLAY_EVENT_ROULETTE_NO_COUNT_TODAY);
    own.points -= wheel.MinusCount;
    const auto& prize = drawPrize(world.dice);
    sendMail(world, user, prize.RewardCode);
    return {.Index = prize.Index, .Buy_count = ++own.spins};
}

C2G_PLAY_EVENT_DUNGEON_REWARD_ACK goalReward(World& world, User& user,
                                             const C2G_PLAY_EVENT_DUNGEON_REWARD_REQ& request) {
    const auto* goal = tables().GetStarData(request.Index);
    require(goal && goal->Type == Common::eStarType::EventDun, ERR_NOFIND_REWARD);
    auto& own = progressOf(world, user);
    require(own.plays >= goal->MaxValue, ERR_DUNGEON_STARCOUNT_NEED3);
    claimOnce(world, user, own.goals, request.Index, goal->MailRewardCode);
    return {.Check = request.Index};
}

// Mails the reward for a step of the growth package. The reward for the first step came with the purchase.
C2G_GROW_PACKAGE_REWARD_ACK growthReward(World& world, User& user, const C2G_GROW_PACKAGE_REWARD_REQ& request) {
    require(ownsGrowthPackage(user), ERR_GROW_PACKAGE_DATA_NULL);
    const auto isRequested = [&](auto& step) { return step.Level == request.Level; };
    const auto& step = require(tables().MemGrowPackageData.first(isRequested), ERR_NOFIND_REWARD);
    require(step.Index > 1, ERR_TRDATA_REWARD_ALREADYGET);
    require(user.own().level >= step.Level, ERR_PLAY_EVENT_LEVEL_UP_REWARD);
    claimOnce(world, user, progressOf(world, user).growth, step.Index, step.RewardCode);
    return {.Level = step.Level, .State = 1};
}

// Platforms have no quests on this server.
C2G_GOOGLE_QUEST_REWARD_ACK platformReward(World&, User&, const C2G_GOOGLE_QUEST_REWARD_REQ&) {
    throw Refusal(ERR_NOFIND_REWARD);
}

// A cheat for play events, raids and sieges. The response has all four counts, since the game takes over each of them.
C2G_CHEAT_PLAY_EVENT_ACK cheatEvent(World& world, User& user, const C2G_CHEAT_PLAY_EVENT_REQ& request) {
    enum { spins = 1, points, coins, festivalPlays, festival, raids, siegePoints };
    require(request.value >= 0, ERR_CHEAT_MONEY_ISDOWN);
    auto& own = progressOf(world, user);
    switch (request.type) {
        case spins: own.spins = 0; break;
        case points: own.points = request.value; break;
        case coins: own.coins = request.value; break;
        case festivalPlays: own.plays = request.value; break;
        case festival:
            own.clears = {};
            own.plays = 0;
            own.goals.clear();
            world.send(user, C2G_PLAY_EVENT_UPDATE_DUNGEON_ACK{festivalState(own)});
            break;
        case raids: Raids::resetHunts(world, user); break;
        case siegePoints: multiplySiegePoints(world, user, request.value != 0); break;
        default: throw Refusal(ERR_PLAY_EVENT_END);
    }
    return {.Roulette = {own.points, own.spins}, .Piece = {own.coins, static_cast<std::int32_t>(own.trades.size())}};
}

const Handler handlers[] = {trade, levelReward, spin, goalReward, growthReward, platformReward, cheatEvent};
}

bool PlayEvents::isFestival(std::int32_t stage) {
    const auto* base = tables().GetDungeonBaseData(stage);
    return base && base->Type == Common::eMapType::Event && !tables().GetDungeonMonsterDB(stage).empty();
}

// Story stages bring 5 to 8 coins, multiplied by the difficulty of the stage.
int PlayEvents::enter(World& world, User& user, std::int32_t stage) {
    auto& own = progressOf(world, user);
    if (isFestival(stage)) {
        require((user.flags.PlayEventFlags & festivalSwitch) != 0, ERR_PLAY_EVENT_END);
        require(own.clears.at(groupOf(stage)) < winsPerDay, ERR_PLAY_EVENT_DUNGEON_BASE_NULL);
    }
    own.entered = stage;
    const bool drops = runningExchange(world) && !isFestival(stage) && stage >= Story::first;
    return own.promised = drops ? world.dice.between(5, 8) * (stage / 100000 % 10) : 0;
}

}
