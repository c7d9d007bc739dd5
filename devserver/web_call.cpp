#include "devserver/web_call.h"

#include "devserver/secret.h"
#include "engine/log.h"
#include "engine/number.h"

using nlohmann::json;

namespace Server {
namespace {
template <class Kind>
std::map<std::string, typename Kind::Run>& registry() {
    static std::map<std::string, typename Kind::Run> entries;
    return entries;
}

// Finds the user of an account. In a query (`inQuery`), the account's id is in Base64.
User& userOf(World& world, const std::string& accountId, bool inQuery) {
    for (auto& [pk, account] : world.accounts())
        if (account.user_pk && accountId == (inQuery ? urlSafe(base64(account.id)) : account.id))
            return world.user(account.user_pk);
    throw WebRefusal{Status::notFound};
}

WebAnswer run(World& world, const std::string& token, const WebRequest& request) {
    const bool isGet = request.method == "GET";
    for (auto& [path, page] : registry<WebPage>())
        if (isGet && request.path.starts_with(path))
            return {.body = page(world, request.path.substr(path.size())), .type = "text/html; charset=utf-8"};

    require(request.authorization == "Bearer " + token, Status::noToken);
    const auto call = registry<WebCall>().find(request.method + " " + request.path);
    require(call != registry<WebCall>().end(), Status::notFound);
    const auto params = isGet ? json(request.query) : json::parse(request.body, nullptr, false);
    return {.body = call->second(world, userOf(world, textAt(params, "account"), isGet), params).dump()};
}
}

WebCall::WebCall(std::string methodAndPath, Run run) { registry<WebCall>()[std::move(methodAndPath)] = run; }
WebPage::WebPage(std::string path, Run run) { registry<WebPage>()[std::move(path)] = run; }

WebAnswer answer(World& world, const std::string& token, const WebRequest& request) {
    const auto refused = [](int status) {
        return WebAnswer{status, fmt::format("Refused ({})", status), "text/plain"};
    };
    try {
        WebAnswer response;
        world.transact([&] { response = run(world, token, request); });
        return response;
    } catch (const WebRefusal& refusal) {
        return refused(static_cast<int>(refusal.status));
    } catch (const Refusal&) {
        return refused(static_cast<int>(Status::conflict));
    } catch (const std::exception& fault) {
        Log::error("a web call failed: {}", fault.what());
        return refused(500);
    }
}

std::string textAt(const json& params, const char* key) {
    const auto found = params.find(key);
    require(found != params.end() && found->is_string(), Status::badRequest);
    return found->get<std::string>();
}

std::int64_t numberAt(const json& params, const char* key) {
    const auto number = parseNumber<std::int64_t>(textAt(params, key));
    require(number.has_value(), Status::badRequest);
    return *number;
}

}
