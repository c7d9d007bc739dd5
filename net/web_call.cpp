#include "net/web_call.h"

#include "app/news.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/web.h"
#include "engine/world.h"
#include "net/server_manager.h"

namespace WebApi {
namespace {
std::string token() { return Device::setting("MARKET_TOKEN"); }

// Returns a response for the log: withheld if it repeats a secret of the request, and cut if it is long.
std::string forLog(const std::string& answer) {
    constexpr std::size_t longest = 2000;
    for (auto& secret : {server().GetAccountID(), server().GetBazzoAccountID(), token()})
        if (!secret.empty() && answer.find(secret) != answer.npos) return "(withheld)";
    return answer.substr(0, longest);
}

Routine await(Call call, Web::Reply reply, std::string account, Answered then) {
    co_await reply.finished();
    if (!reply.ok() || account != server().GetAccountID()) {
        Log::note("error {} www: {}", call.name, reply.ok() ? "the player has changed" : reply.error());
        then(nullptr);
        co_return;
    }
    if (!call.secret) Log::note("success {} :  {}", call.name, forLog(reply.text()));
    const auto answer = Json::parse(reply.text(), nullptr, false);
    then(&answer);
}

void start(Call call, const Body* body, Answered then) {
    bool pretended = false;
    News::isDataSimulated.announce(pretended);
    if (pretended) return then(nullptr);
    if (token().empty()) {
        Log::note("error {} www: HEARTHMARCH_MARKET_TOKEN is not set", call.name);
        return then(nullptr);
    }
    const auto address = server().BAZZO_ADRESS() + call.path;
    Web::Headers headers{{"Authorization", "Bearer " + token()}};
    if (body) headers["Content-Type"] = "application/json";
    const auto reply = body ? Web::post(address, body->dump(-1, ' ', false, Body::error_handler_t::replace), headers)
                            : Web::get(address, headers);
    auto* main = World::find("Main");
    (main ? *main : World::root()).start(await(std::move(call), reply, server().GetAccountID(), std::move(then)));
}
}

void get(Call call, Answered then) { start(std::move(call), nullptr, std::move(then)); }
void post(Call call, const Body& body, Answered then) { start(std::move(call), &body, std::move(then)); }

std::string ofAccount(std::string_view path) {
    return fmt::format("{}?account={}", path, server().GetBazzoAccountID());
}
Body withAccountID() { return {{"account", server().GetAccountID()}}; }

const Json& member(const Json& object, const char* key) {
    static const Json none;
    const auto found = object.find(key);
    return found == object.end() ? none : *found;
}
}
