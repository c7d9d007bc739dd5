// Accounts: the login, the check of the game's version, and the link to a platform account.
#include "devserver/handler.h"
#include "devserver/repeats.h"
#include "devserver/rules.h"

namespace Server {
namespace {
using enum Session::State;

const Account* findAccount(const World& world, std::string Account::*key, const String& value) {
    for (auto& [pk, account] : world.accounts())
        if (value && !value->empty() && account.*key == *value) return &account;
    return nullptr;
}

constexpr std::size_t longestAddress = 320;

// Returns the account to log in. Account_Type 0 creates a guest, 1 names an account's id, and 2 the address of a
// platform account, for which an account is created if it is new.
const Account& accountOf(World& world, const C2G_ACCOUNT_LOGIN_REQ& request) {
    if (request.Account_Type == 0) return world.newAccount();
    if (request.Account_Type != 2) return require(findAccount(world, &Account::id, request.Account), ERR_ACCOUNT_EMPTY);
    if (const auto* existing = findAccount(world, &Account::linkedId, request.Account)) return *existing;
    const auto length = request.Account.value_or("").size();
    require(length > 0 && length <= longestAddress, ERR_ACCOUNT_EMPTY);
    auto& account = world.newAccount();
    account.linkedId = *request.Account;
    account.accessType = 4;
    return account;
}

C2G_ACCOUNT_LOGIN_ACK login(World& world, Session& session, const C2G_ACCOUNT_LOGIN_REQ& request) {
    require(!request.ModelName.value_or("").empty(), ERR_NODATA_COUNTRYCODE_OR_MODELNAME);
    const auto& account = accountOf(world, request);

    for (auto* other : world.sessions)
        if (other != &session && other->account == account.pk) {
            other->send(C2G_ACCOUNT_KICKOUT_ACK{.Check = 1});
            other->account = other->user = 0;
            other->closing = true;
        }
    session.account = account.pk;
    session.user = account.user_pk;
    session.loaded = false;
    session.repeats.reset();
    if (session.user) {
        auto& user = world.user(session.user);
        world.beginDay(user);
        Repeats::expect(world, session);
        session.send(user.flags);
    }
    if (!world.events.empty()) session.send(world.eventsOfToday());  // the game asks for them only after a battle
    return {.UserExist = session.user != 0, .Account = account.id, .AccessType = account.accessType};
}

C2G_SERVER_VERSION_ACK version(World&, Session&, const C2G_SERVER_VERSION_REQ& request) {
    const std::array clientVersion{request.Version_First, request.Version_Second, request.Version_Third};
    require(clientVersion >= gameVersion(), ERR_CLIENTVERSION_ISLOWER);
    require(clientVersion <= gameVersion(), ERR_CLIENTVERSION_ISHIGHER);
    return {};
}

C2G_ACCOUNT_INTERLOCK_ACK link(World& world, Session& session, const C2G_ACCOUNT_INTERLOCK_REQ& request) {
    auto& account = world.account(session.account);
    const auto length = request.ChangeID.value_or("").size();
    require(length > 0 && length <= longestAddress, ERR_NOT_SUCCESS_ACCESSTYPE);
    require(account.linkedId.empty(), ERR_NEWACCOUNT_TYPE_ONLY_GUEST);
    require(!findAccount(world, &Account::linkedId, request.ChangeID), ERR_NEWACCOUNT_EXIST_ACCESSTYPE);
    account.linkedId = *request.ChangeID;
    account.accessType = request.AccessType;
    return {};
}

// Saves only that there is an address, not the address itself.
C2G_ACCOUNT_EMAIL_INSERT_ACK addEmail(World& world, Session& session, const C2G_ACCOUNT_EMAIL_INSERT_REQ& request) {
    require(!request.Email.value_or("").empty(), ERR_NOT_SUCCESS_ACCESSTYPE);
    world.account(session.account).hasEmail = true;
    return {};
}

C2G_ACCOUNT_EMAIL_INFO_ACK emailInfo(World& world, Session& session, const C2G_ACCOUNT_EMAIL_INFO_REQ&) {
    return {.FaceBook = world.account(session.account).hasEmail};
}

C2G_ACCOUNT_LEAVE_ACK leave(World& world, Session& session, const C2G_ACCOUNT_LEAVE_REQ&) {
    world.remove(world.account(session.account));
    return {};
}

const Handler handlers[] = {{login, connected},   {version, connected},  {link, loggedIn},
                            {addEmail, loggedIn}, {emailInfo, loggedIn}, {leave, loggedIn}};
}
}
