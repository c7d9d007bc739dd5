#pragma once
#include <nlohmann/json.hpp>

#include "devserver/web_message.h"
#include "devserver/world.h"

namespace Server {

// Thrown to refuse a web call; everything that the call has changed is rolled back. The game takes every response with
// status 200 for a success, so a refusal needs another status.
enum class Status { badRequest = 400, noToken = 401, forbidden = 403, notFound = 404, conflict = 409 };
struct WebRefusal {
    Status status;
};
inline void require(bool holds, Status otherwise) {
    if (!holds) throw WebRefusal{otherwise};
}

// Handles a call to the publisher's web service, in one transaction, for the user whose account it names:
//   const WebCall calls[] = {{"GET /api/app/bazzo/items", items}};
// `params` is the query of a GET, or the body of a POST.
struct WebCall {
    using Run = nlohmann::json (*)(World&, User&, const nlohmann::json& params);
    WebCall(std::string methodAndPath, Run run);
};

// Serves HTML to the player's browser, which has no token. `subpath` is what follows `path` in the address.
struct WebPage {
    using Run = std::string (*)(World&, const std::string& subpath);
    WebPage(std::string path, Run run);
};

WebAnswer answer(World& world, const std::string& token, const WebRequest& request);

// Return a parameter of a call. Refuse the call unless it is a string; for numberAt(), the string must be a number.
std::string textAt(const nlohmann::json& params, const char* key);
std::int64_t numberAt(const nlohmann::json& params, const char* key);

}
