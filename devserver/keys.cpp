#include "devserver/keys.h"

#include "devserver/hooks.h"
#include "devserver/rules.h"

using std::chrono::minutes;

namespace Server {
namespace {
minutes each(KeyKind kind) { return minutes(rule(kind == KeyKind::siege ? 3136 : 3134)); }

std::pair<std::int32_t&, DateTime&> ofKind(SKeyData& keys, KeyKind kind) {
    if (kind == KeyKind::siege) return {keys.siege_key_count, keys.siege_key_Max_time};
    return {keys.key_count, keys.key_Max_time};
}

const FillIn counted{[](const World& world, const User& user, C2G_USER_DATA_ACK& data) {
    data.KeyDataList = {keysOf(user, world.now)};
}};

// After the clock was ahead, the saved time at which the keys are full can be later than the missing keys need. The
// game would then show too few keys, so this corrects it.
const Loaded inTime{[](World& world, User& user) {
    for (const auto kind : {KeyKind::dungeon, KeyKind::siege}) {
        const auto [count, full] = ofKind(user.data.KeyDataList.at(0), kind);
        full = std::min(full, world.now + std::max(0, mostKeys(user, kind) - count) * each(kind));
    }
}};

const Changed known{[](World& world, const User& before, User& user) {
    const auto state = [](const User& of) {
        auto& keys = of.data.KeyDataList.at(0);
        return std::tie(keys.key_count, keys.key_Max_time, keys.siege_key_count, keys.siege_key_Max_time);
    };
    if (state(before) != state(user)) world.tell(user, keyNotice(world, user));
}};
}

int mostKeys(const User& user, KeyKind kind) {
    if (kind == KeyKind::siege) return rule(3133);
    const auto* level = tables().MemPlayerExpData.find(user.own().level);
    return level ? level->MaxKey : 0;
}

SKeyData keysOf(const User& user, DateTime now) {
    auto keys = user.data.KeyDataList.at(0);
    for (const auto kind : {KeyKind::dungeon, KeyKind::siege}) {
        const auto [count, full] = ofKind(keys, kind);
        const auto missing = full > now ? (full - now + each(kind) - DateTime::Ticks(1)) / each(kind) : 0;
        count = std::max(count, mostKeys(user, kind) - static_cast<int>(missing));
    }
    return keys;
}

void setKeys(User& user, KeyKind kind, int count, DateTime now) {
    const int most = mostKeys(user, kind);
    auto& keys = user.data.KeyDataList.at(0) = keysOf(user, now);
    const auto [held, full] = ofKind(keys, kind);
    if (count >= most)
        full = std::min(full, now);
    else if (held >= most)
        full = now + (most - count) * each(kind);
    else
        full += (held - count) * each(kind);
    held = count;
}

C2G_KEY_LOAD_ACK keyNotice(const World& world, const User& user) {
    return {.KeyData = keysOf(user, world.now), .ServerTime = world.now};
}

}
