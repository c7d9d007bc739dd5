// Invitation codes: players enter the code of the player who has invited them, who collects rewards for that.
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"

namespace Server {
namespace {
constexpr std::array rewards{4030, 1030, 4100, 5004, 4300, 5005};  // mail rewards, named by the texts 2696 to 2701

struct Invitations {
    std::string entered;     // code of the player who has invited the user
    std::int32_t taken = 0;  // a bit for each collected reward
};
const PerUser<Invitations> invitations{"invitations"};

// Multiplying by an odd number gives each user a different code.
std::string codeOf(const User& user) { return fmt::format("{:010X}", user.pk() * 0x9E3779B97Full & 0xFF'FFFF'FFFF); }

C2G_FRIEND_REFER_INFO_ACK invitationState(World& world, User& user, const C2G_FRIEND_REFER_INFO_REQ& = {}) {
    const auto& own = invitations.read(world, user);
    return {
        .unique_code = codeOf(user), .refer_code = own.entered, .count = user.invitedCount, .rewardstate = own.taken};
}
const Loaded sendInvitations{[](World& world, User& user) { world.send(user, invitationState(world, user)); }};

C2G_FRIEND_REFER_CODE_INSERT_ACK enterCode(World& world, User& user, const C2G_FRIEND_REFER_CODE_INSERT_REQ& request) {
    auto& entered = invitations.edit(world, user).entered;
    require(entered.empty(), ERR_FRIEND_REFER_REGISTERED_CODE);
    entered = request.refer_code.value_or("");
    require(entered != codeOf(user), ERR_FRIEND_REFER_MY_CODE_INSERT);
    const auto found = std::ranges::find_if(world.users(), [&](auto& one) { return codeOf(one.second) == entered; });
    require(found != world.users().end(), ERR_FRIEND_REFER_UNIQUE_CODE_NOT_EXISTS);

    auto& inviter = world.user(found->first);
    ++inviter.invitedCount;
    world.send(inviter, invitationState(world, inviter));
    sendMail(world, user, rule(2776));
    return {};
}

C2G_FRIEND_REFER_REWARD_ACK claimReward(World& world, User& user, const C2G_FRIEND_REFER_REWARD_REQ& request) {
    auto& taken = invitations.edit(world, user).taken;
    require(request.index >= 1 && request.index <= std::ssize(rewards), ERR_FRIEND_REFER_REWARD_STATE);
    const int step = request.index - 1;
    require(user.invitedCount >= rule(2763 + step) && !(taken >> step & 1), ERR_FRIEND_REFER_REWARD_STATE);
    taken |= 1 << step;
    sendMail(world, user, rewards[step]);
    return {.rewardstate = taken};
}

const Handler handlers[] = {invitationState, enterCode, claimReward};
}
}
