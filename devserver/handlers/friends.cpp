#include "devserver/handler.h"

namespace Server {
namespace {
const FillIn named{[](const World& world, const User&, C2G_USER_DATA_ACK& data) {
    std::erase_if(data.AcceptFriendList, [&](auto& one) { return !world.findUser(one.frienduser_pk); });
    for (auto& one : data.AcceptFriendList) {
        const auto& other = world.findUser(one.frienduser_pk)->own();
        one.otheruser_nickname = other.nickname;
        one.otheruser_level = other.level;
        one.otheruser_leadersoldier_code = other.leadersoldier_code;
        one.otheruser_leadersoldier_level = other.leadersoldier_level;
        one.otheruser_leadersoldier_enchant = other.leadersoldier_enchant;
        one.otheruser_lastlogouttime = other.last_access_time;
    }
}};

const Leaving parted{[](World& world, const User& user) {
    for (auto& one : user.data.AcceptFriendList)
        if (world.findUser(one.frienduser_pk))
            std::erase_if(world.user(one.frienduser_pk).data.AcceptFriendList,
                          [&](auto& theirs) { return theirs.frienduser_pk == user.pk(); });
}};
}
}
