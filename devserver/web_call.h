#pragma once
#include <nlohmann/json.hpp>

#include "devserver/web_message.h"
#include "devserver/world.h"

namespace Server {

// Ends a web call: all that it did is taken back. The game takes every 200 for a success, so each refusal is a status.
enum class Status { badRequest = 400, noToken = 401, forbidden = 403, notFound = 404, conflict = 409 };
struct WebRefusal {
    Status status;
};
inline void require(bool holds, Status otherwise) {
    if (!holds) throw WebRefusal{otherwise};
}

// What a call to the publisher's web service does, in one transaction, for the user whose account it names:
//   const WebCall calls[] = {{"GET /api/app/bazzo/items", items}};
// It is given the query of a GET, or the body of a POST.
struct WebCall {
    using Run = nlohmann::json (*)(World&, User&, const nlohmann::json& asked);
    WebCall(std::string methodAndPath, Run run);
};

// A page for the player's browser, which has no token. It is given what follows its path, and gives HTML.
struct WebPage {
    using Run = std::string (*)(World&, const std::string& rest);
    WebPage(std::string path, Run run);
};

WebAnswer answer(World& world, const std::string& token, const WebRequest& request);

// What a call has under a key; it is refused when that is no text, or no number written as one.
std::string textAt(const nlohmann::json& asked, const char* key);
std::int64_t numberAt(const nlohmann::json& asked, const char* key);

}
