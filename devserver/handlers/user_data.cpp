// Creates and renames players, and sends all data of a player when the game loads it.
#include "data/limits.h"
#include "devserver/handler.h"
#include "devserver/repeats.h"
#include "devserver/rules.h"
#include "devserver/text.h"

namespace Server {
namespace {
std::string freeNickname(const World& world, const String& wanted) {
    const auto name = wanted.value_or("");
    require(name.find(" ") == name.npos && name.find("　") == name.npos, ERR_USER_NICK_CONTAIN_SPACE);
    require(isLegible(name) && lengthOf(name) <= Limits::nickname && name.find_first_of("/\\[") == name.npos &&
                !hasBannedWord(name),
            ERR_USER_NICK_NOTMAKE);
    for (auto& [pk, user] : world.users()) require(user.own().nickname != name, ERR_USER_NICK_EQUAL);
    return name;
}

C2G_USER_CREATE_ACK create(World& world, Session& session, const C2G_USER_CREATE_REQ& request) {
    require(!session.user, ERR_USER_EXIST);
    auto& user =
        world.newUser(world.account(session.account), freeNickname(world, request.NickName), world.newPlayerPreset);
    session.user = user.pk();
    session.send(user.flags);
    return {};
}

C2G_USER_NICKNAME_CHANGE_ACK changeName(World& world, User& user, const C2G_USER_NICKNAME_CHANGE_REQ& request) {
    auto& own = user.own();
    own.nickname = freeNickname(world, request.NickName);
    pay(world, user, Goods::crystals, rule(5481));
    return {.ChangeCash = own.cash, .ChangeBuyCash = own.buycash, .NickName = own.nickname};
}

// In a dungeon (type 2), the game keeps the soldiers and items it has, to show later what they gain from the battle.
C2G_USER_DATA_ACK load(World& world, Session& session, const C2G_USER_DATA_REQ& request) {
    auto& user = world.user(session.user);
    user.own().last_access_time = world.now;
    session.loaded = true;
    Loaded::run(world, user);
    Repeats::markEnd(session);

    auto data = dataOf(world, user);
    if (request.Type == 2) {
        data.SoldierDataList = {};
        data.ItemDataList = {};
        data.MaterialItemDataList = {};
    }
    return data;
}

const Handler handlers[] = {{create, Session::State::loggedIn}, changeName, {load, Session::State::inGame}};
}
}
