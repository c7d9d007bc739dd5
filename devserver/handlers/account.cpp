#include "devserver/handler.h"

namespace Server {
namespace {
using enum Session::State;

Account* findAccount(World& world, std::string Account::*key, const String& value) {
    for (auto& [pk, account] : world.accounts)
        if (value && !value->empty() && account.*key == *value) return &account;
    return nullptr;
}

// Account_Type: 0 a new guest, 1 an account's id, 2 the id of a linked service.
C2G_ACCOUNT_LOGIN_ACK login(World& world, Session& session, const C2G_ACCOUNT_LOGIN_REQ& request) {
    if (request.ModelName.value_or("").empty()) return {.Result = ERR_NODATA_COUNTRYCODE_OR_MODELNAME};
    const auto key = request.Account_Type == 2 ? &Account::linkedId : &Account::id;
    auto* account = request.Account_Type == 0 ? &world.newAccount() : findAccount(world, key, request.Account);
    if (!account) return {.Result = ERR_ACCOUNT_EMPTY};
    const auto user = world.users.find(account->user_pk);
    if (account->user_pk && user == world.users.end()) return {.Result = ERR_USER_EMPTY_FROM_USERPK};

    for (auto* other : world.sessions)
        if (other != &session && other->account == account) {
            other->send(C2G_ACCOUNT_KICKOUT_ACK{.Check = 2});
            other->account = nullptr, other->user = nullptr;
            other->over = true;
        }
    session.account = account;
    session.user = account->user_pk ? &user->second : nullptr;
    if (session.user) session.send(session.user->flags);
    if (!world.events.empty()) session.send(world.eventsOfToday());  // the game only asks after a battle
    return {.UserExist = session.user != nullptr, .Account = account->id, .AccessType = account->accessType};
}

C2G_SERVER_VERSION_ACK version(World&, Session&, const C2G_SERVER_VERSION_REQ& request) {
    const auto order = std::array{request.Version_First, request.Version_Second, request.Version_Third} <=> gameVersion;
    if (order < 0) return {.Result = ERR_CLIENTVERSION_ISLOWER};
    if (order > 0) return {.Result = ERR_CLIENTVERSION_ISHIGHER};
    return {};
}

C2G_ACCOUNT_INTERLOCK_ACK link(World& world, Session& session, const C2G_ACCOUNT_INTERLOCK_REQ& request) {
    if (request.ChangeID.value_or("").empty()) return {.Result = ERR_NOT_SUCCESS_ACCESSTYPE};
    if (!session.account->linkedId.empty()) return {.Result = ERR_NEWACCOUNT_TYPE_ONLY_GUEST};
    if (findAccount(world, &Account::linkedId, request.ChangeID)) return {.Result = ERR_NEWACCOUNT_EXIST_ACCESSTYPE};
    auto linked = *session.account;
    linked.linkedId = *request.ChangeID;
    linked.accessType = request.AccessType;
    world.save(linked);
    *session.account = linked;
    return {};
}

// Only that there is an address is kept.
C2G_ACCOUNT_EMAIL_INSERT_ACK addEmail(World&, Session& session, const C2G_ACCOUNT_EMAIL_INSERT_REQ& request) {
    if (request.Email.value_or("").empty()) return {.Result = ERR_NOT_SUCCESS_ACCESSTYPE};
    session.account->hasEmail = true;
    return {};
}

C2G_ACCOUNT_EMAIL_INFO_ACK tellEmail(World&, Session& session, const C2G_ACCOUNT_EMAIL_INFO_REQ&) {
    return {.FaceBook = session.account->hasEmail};
}

C2G_ACCOUNT_LEAVE_ACK leave(World& world, Session& session, const C2G_ACCOUNT_LEAVE_REQ&) {
    world.remove(*session.account);
    return {};
}

const Handler handlers[] = {{login, connected},   {version, connected},  {link, loggedIn},
                            {addEmail, loggedIn}, {tellEmail, loggedIn}, {leave, loggedIn}};
}
}
