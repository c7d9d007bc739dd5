#pragma once
#include <functional>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/number.h"

// Calls to the publisher's web service, which keeps the item market and the dungeons of guilds and raids. They carry
// the token in the setting MARKET_TOKEN, and fail at once without it. Their routines run on the object "Main".
namespace WebApi {
using Json = nlohmann::json;          // for responses
using Body = nlohmann::ordered_json;  // for requests; keeps the order of keys

// `answer` is null if the call has failed or another player has logged in meanwhile. If the response isn't JSON,
// `is_discarded` is true.
using Answered = std::function<void(const Json* answer)>;

// `name` is for the log. `secret` keeps the text of the response out of it.
struct Call {
    std::string name, path;
    bool secret = false;
};
void get(Call call, Answered then);
void post(Call call, const Body& body, Answered then);

// Each call names the player's account: a GET as the first parameter in its path, a POST in its body.
std::string ofAccount(std::string_view path);
Body withAccountID();

// Returns the value of a key; a JSON null if there is none, or if `object` is no object.
const Json& member(const Json& object, const char* key);

// Returns a whole number, which can also be written as a string; nullopt for anything else, or if it doesn't fit.
template <class T>
std::optional<T> number(const Json& object, const char* key) {
    const auto& value = member(object, key);
    if (!value.is_string() && !value.is_number_integer()) return {};
    return parseNumber<T>(value.is_string() ? value.get<std::string>() : value.dump());
}
}
