#include "devserver/deeds.h"

namespace Server {

void count(World& world, User& user, Deed deed, int times, std::int32_t target) {
    Counted::run(world, user, deed, times, target);
}

void announce(World& world, const User& user, Gain how, std::int32_t code, std::int32_t stage) {
    Announced::run(world, user, how, code, stage);
}

}
