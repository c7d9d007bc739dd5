#include "devserver/keys.h"

#include "devserver/hooks.h"
#include "devserver/rules.h"

using std::chrono::minutes;

namespace Server {
namespace {
minutes refillTime(KeyKind kind) { return minutes(rule(kind == KeyKind::siege ? 3136 : 3134)); }

std::pair<std::int32_t&, DateTime&> ofKind(SKeyData& keys, KeyKind kind) {
    if (kind == KeyKind::siege) return {keys.siege_key_count, keys.siege_key_Max_time};
    return {keys.key_count, keys.key_Max_time};
}

const FillIn fillKeys{[](const World& world, const User& user, C2G_USER_DATA_ACK& data) {
    data.KeyDataList = {keysOf(user, world.now)};
}};

// After the clock was ahead, the saved time at which the keys are full can be later than the missing keys need. The
// game would then show too few keys, so this corrects it.
const Loaded limitFullTime{[](World& world, User& user) {
    for (const auto kind : {KeyKind::dungeon, KeyKind::siege}) {
        const auto [count, full] = ofKind(user.data.KeyDataList.at(0), kind);
        full = std::min(full, world.now + std::max(0, maxKeys(user, kind) - count) * refillTime(kind));
    }
}};

const Changed sendKeys{[](World& world, const User& before, User& user) {
    const auto state = [](const User& owner) {
        auto& keys = owner.data.KeyDataList.at(0);
        return std::tie(keys.key_count, keys.key_Max_time, keys.siege_key_count, keys.siege_key_Max_time);
    };
    if (state(before) != state(user)) world.send(user, keyNotice(world, user));
}};
}

int maxKeys(const User& user, KeyKind kind) {
    if (kind == KeyKind::siege) return rule(3133);
    const auto* level = tables().MemPlayerExpData.find(user.own().level);
    return level ? level->MaxKey : 0;
}

SKeyData keysOf(const User& user, DateTime now) {
    auto keys = user.data.KeyDataList.at(0);
    for (const auto kind : {KeyKind::dungeon, KeyKind::siege}) {
        const auto [count, full] = ofKind(keys, kind);
        const auto missing = full > now ? (full - now + refillTime(kind) - DateTime::Ticks(1)) / refillTime(kind) : 0;
        count = std::max(count, maxKeys(user, kind) - static_cast<int>(missing));
    }
    return keys;
}

void setKeys(User& user, KeyKind kind, int count, DateTime now) {
    const int max = maxKeys(user, kind);
    auto& keys = user.data.KeyDataList.at(0) = keysOf(user, now);
    const auto [held, full] = ofKind(keys, kind);
    if (count >= max)
        full = std::min(full, now);
    else if (held >= max)
        full = now + (max - count) * refillTime(kind);
    else
        full += (held - count) * refillTime(kind);
    held = count;
}

C2G_KEY_LOAD_ACK keyNotice(const World& world, const User& user) {
    return {.KeyData = keysOf(user, world.now), .ServerTime = world.now};
}

}
