// The daily gifts: those of the calendar, gifts for time online, free keys after a wait, and the welcome gifts for new
// and returning players.
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/welcome.h"

namespace Server {
namespace {
using namespace std::chrono_literals;

// The calendar

const PerUser<SAttendance> attendance{"attendance"};

void sendAttendance(World& world, User& user) {
    world.send(user, C2G_ATTENDANCE_CHECK_ACK{.AttendanceData = attendance.read(world, user)});
}

void mailGifts(World& world, User& user, const SAttendance& days) {
    const int vip = user.own().vip_level;
    const auto isDoubled = [&](auto& row) { return row.Day == days.chacknum && row.VipLevel <= vip; };
    if (const auto* gift = tables().GetAttendanceData(days.chacknum, vip))
        for (int times = tables().MemAttendanceVipinfo.first(isDoubled) ? 2 : 1; times > 0; --times)
            sendMail(world, user, gift->MailRewardCode);
    for (auto& bonus : tables().Mem7AttendanceData)
        if (bonus.Day > 0 && days.straight % bonus.Day == 0) sendMail(world, user, bonus.MailRewardCode);
}

// After its last day, the calendar starts again. Players whose preset begins in the middle of the game don't get the
// first day's gift, as if they had received it already.
const NewDay countAttendance{[](World& world, User& user, Day day) {
    auto& days = attendance.edit(world, user);
    days.chacknum =
        static_cast<std::int16_t>(tables().MemAttendanceData.contains(days.chacknum + 1) ? days.chacknum + 1 : 1);
    days.straight = static_cast<std::int16_t>(day.passed == 1 ? days.straight + 1 : 1);
    days.gettime = world.now;
    if (day.passed > 0 || user.own().town_pk == Welcome::newcomer) mailGifts(world, user, days);
    sendAttendance(world, user);
}};

// Time online. It is saved every ten seconds, so a broken connection loses less than that.

const PerUser<DateTime> onlineCountedUntil{"time online noted"};
constexpr auto onlineSaveInterval = 10s;

void addOnlineTime(World& world, User& user) {
    auto& countedUntil = onlineCountedUntil.edit(world, user);
    const auto passed = std::chrono::floor<std::chrono::seconds>(world.now - countedUntil);
    if (passed > 0s) user.own().accesssec += static_cast<std::int32_t>(passed.count());
    countedUntil += passed;
    user.own().last_access_time = world.now;  // shown to other players
}

// Saves the time of all players in one transaction, since each transaction waits for the disk.
const EachSecond countOnlineTime{[](World& world) {
    std::vector<Key> online;
    for (const auto* session : world.sessions)
        if (session->loaded && world.findUser(session->user)) online.push_back(session->user);
    const auto isDue = [&](Key pk) {
        return world.now - onlineCountedUntil.read(world, *world.findUser(pk)) >= onlineSaveInterval;
    };
    if (std::ranges::any_of(online, isDue))
        world.transact([&] {
            for (const Key pk : online) addOnlineTime(world, world.user(pk));
        });
}};

C2G_TR_ACCESSTIME_REWARD_ACK claimTime(World& world, User& user, const C2G_TR_ACCESSTIME_REWARD_REQ& request) {
    const auto& step = require(tables().MemAccessTimeRewardData.find(request.Process_Index), ERR_NOFIND_REWARD);
    auto& taken = user.data.TR_AccessTime.process_count;
    const int bit = 1 << (step.Index - 1);
    addOnlineTime(world, user);
    require(!(taken & bit), ERR_TRDATA_REWARD_ALREADYGET);
    require(user.own().accesssec >= step.Time, ERR_TRDATA_TIMEISSHORT);
    taken |= bit;

    const auto kind = [&](int i) { return static_cast<std::int8_t>(step.ItemType[i]); };
    const auto give = [&](int i) { return grant(world, user, Gift::ofAccessTime(kind(i), step.ItemValue[i])); };
    const auto first = give(0), second = give(1);
    return {.TR_AccessTime = user.data.TR_AccessTime,
            .Item1_Type = kind(0),
            .Item1_Value = first.total,
            .Item2_Type = kind(1),
            .Item2_Value = second.total,
            .MaterialItem1 = first.stack,
            .MaterialItem2 = second.stack};
}

// Free keys after a wait

C2G_TR_KEYREWARD_REWARD_ACK claimKeys(World& world, User& user, const C2G_TR_KEYREWARD_REWARD_REQ& request) {
    auto& next = user.data.Tr_KeyReward;
    const auto& step = require(tables().MemKeyRewardData.find(request.Process_Index), ERR_NOFIND_REWARD);
    require(step.Index >= next.process_count, ERR_TRDATA_REWARD_ALREADYGET);
    require(step.Index == next.process_count && world.now >= next.lastrewardtime + std::chrono::seconds(step.Time),
            ERR_TRDATA_TIMEISSHORT);
    grant(world, user, {Goods::keys, step.Key});
    next = {static_cast<std::int8_t>(step.Index + 1), world.now};
    return {.TR_KeyReward = next};
}

const NewDay resetGiftTimers{[](World& world, User& user, Day) {
    user.own().accesssec = 0;
    user.data.TR_AccessTime = {};
    user.data.Tr_KeyReward = {1, world.now};
    onlineCountedUntil.edit(world, user) = world.now;
}};

// Welcome gifts

struct WelcomeGifts {
    std::uint8_t taken = 0;
    DateTime last{};
};
const PerUser<WelcomeGifts> welcomeGifts{"welcome"};
constexpr int longAbsence = 14;  // days

bool hasWelcome(const World& world, const User& user, Welcome::Kind kind) {
    return user.own().town_pk == kind && world.now <= user.own().last_townout_time;
}

const NewDay welcomeBack{[](World& world, User& user, Day day) {
    if (day.passed < longAbsence) return;
    Welcome::begin(user, Welcome::comeback, world.now);
    welcomeGifts.edit(world, user) = {};
}};

// A newcomer sees many windows on the first day. So the window of the welcome gifts opens by itself only from the
// second day on; until then, a button opens it.
constexpr std::int64_t autoOpenFlag = 1 << 13;
const NewDay autoOpenWelcome{[](World&, User& user, Day day) {
    if (day.passed > 0 && user.own().town_pk == Welcome::newcomer) user.flags.PlayEventFlags |= autoOpenFlag;
}};

template <class Ack>
Ack claimGift(World& world, User& user, Welcome::Kind kind, ERR_CODE notEligible, int number) {
    require(hasWelcome(world, user, kind), notEligible);
    const auto gifts = tables().MemPlayEventAttendanceData.group(kind);
    auto& progress = welcomeGifts.edit(world, user);
    require(number >= 1 && number <= std::ssize(gifts), ERR_NOFIND_REWARD);
    require(progress.last.day() != world.now.day(), ERR_ALREADY_REWARD_TODAY);
    require(number == progress.taken + 1, ERR_NOT_REWARD_STATE_USER);
    sendMail(world, user, gifts[progress.taken++]->RewardCode);
    progress.last = world.now;
    return {.Reward_Num = progress.taken, .Reward_Date = progress.last};
}
C2G_NEWUSER_REWARD_ACK claimAsNewcomer(World& world, User& user, const C2G_NEWUSER_REWARD_REQ& request) {
    return claimGift<C2G_NEWUSER_REWARD_ACK>(world, user, Welcome::newcomer, ERR_NOT_NEWUSER, request.Reward_Num);
}
C2G_COMEBACKUSER_REWARD_ACK claimOnReturn(World& world, User& user, const C2G_COMEBACKUSER_REWARD_REQ& request) {
    return claimGift<C2G_COMEBACKUSER_REWARD_ACK>(world, user, Welcome::comeback, ERR_NOT_COMEBACKUSER,
                                                  request.Reward_Num);
}

// The title screen goes on when the attendance arrives, so the gifts are sent before it.
const Loaded sendGiftProgress{[](World& world, User& user) {
    onlineCountedUntil.edit(world, user) = world.now;
    const auto& progress = welcomeGifts.read(world, user);
    if (hasWelcome(world, user, Welcome::newcomer))
        world.send(user, C2G_USER_DATA_NEW_ATTENDANCE_ACK{progress.taken, progress.last});
    if (hasWelcome(world, user, Welcome::comeback))
        world.send(user, C2G_USER_DATA_REWARD_ATTENDANCE_ACK{progress.taken, progress.last});
    sendAttendance(world, user);
}};

const Handler handlers[] = {claimTime, claimKeys, claimAsNewcomer, claimOnReturn};
}
}
