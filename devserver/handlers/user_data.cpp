#include "data/tables.h"
#include "devserver/handler.h"

namespace Server {
namespace {
// As UTF-16 counts.
std::size_t lengthOf(std::string_view text) {
    std::size_t units = 0;
    for (const unsigned char byte : text) units += ((byte & 0xC0) != 0x80) + (byte >= 0xF0);
    return units;
}

ERR_CODE checkNickname(const World& world, const std::string& name) {
    const auto has = [&](std::string_view part) { return name.find(part) != name.npos; };
    if (has(" ") || has("　")) return ERR_USER_NICK_CONTAIN_SPACE;
    const auto unfit = [](unsigned char letter) {
        return letter < ' ' || letter == '/' || letter == '\\' || letter == '[';
    };
    if (name.empty() || lengthOf(name) > 8 || std::ranges::any_of(name, unfit)) return ERR_USER_NICK_NOTMAKE;
    for (auto& banned : COtherXMLParser::GetInst().MemBannedWord)
        if (has(banned.Word)) return ERR_USER_NICK_NOTMAKE;
    for (auto& [pk, user] : world.users)
        if (user.data.UserData.nickname == name) return ERR_USER_NICK_EQUAL;
    return ERR_SUCCESS;
}

C2G_USER_CREATE_ACK create(World& world, Session& session, const C2G_USER_CREATE_REQ& request) {
    if (session.user) return {.Result = ERR_USER_EXIST};
    const auto name = request.NickName.value_or("");
    if (const auto fault = checkNickname(world, name)) return {.Result = static_cast<std::uint16_t>(fault)};
    session.user = &world.newUser(*session.account, name, world.newPlayer);
    session.send(session.user->flags);
    return {};
}

// Earned crystals are spent before bought ones.
C2G_USER_NICKNAME_CHANGE_ACK changeName(World& world, User& user, const C2G_USER_NICKNAME_CHANGE_REQ& request) {
    const auto name = request.NickName.value_or("");
    if (const auto fault = checkNickname(world, name)) return {.Result = static_cast<std::uint16_t>(fault)};
    auto& own = user.data.UserData;
    const int price = std::stoi(CStringManager::GetInst().GetString(5481, Common::eStringType::ja));
    const int earned = std::min(own.cash, price);
    if (own.buycash < price - earned) return {.Result = ERR_USER_WANT_CASH};
    own.cash -= earned;
    own.buycash -= price - earned;
    own.nickname = name;
    return {.ChangeCash = own.cash, .ChangeBuyCash = own.buycash, .NickName = name};
}

C2G_USER_DATA_ACK load(World& world, User& user, const C2G_USER_DATA_REQ&) {
    bringUpToDate(user.data, world.now);
    user.data.UserData.last_access_time = world.now;
    world.attend(user);
    return user.data;
}

const Handler created{create, Session::State::loggedIn};
const Handler renamed{changeName};
const Handler loaded{load};
}
}
