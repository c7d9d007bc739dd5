#pragma once
#include <charconv>
#include <functional>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

// The publisher's web service, which keeps the item market and the dungeons of guilds and raids. Calls carry the token
// of the setting MARKET_TOKEN; without one they fail at once. They wait on the object "Main".
namespace WebApi {
using Json = nlohmann::json;          // what comes
using Body = nlohmann::ordered_json;  // what goes, with its keys in the order given

// Null: the call failed, or the player has changed meanwhile. An answer that is no JSON `is_discarded`.
using Answered = std::function<void(const Json* answer)>;

// The log hears of a call by its name; `secret` keeps the answer's text out of it.
struct Call {
    std::string name, path;
    bool secret = false;
};
void get(Call call, Answered then);
void post(Call call, const Body& body, Answered then);

// Each call names the player: a GET in its path, as the first thing that it asks with, a POST in its body.
std::string ofAccount(std::string_view path);
Body withAccountID();

// What an object has under a key; null when it has nothing there, or is no object.
const Json& member(const Json& object, const char* key);

// A whole number, written as one or as a text. Nothing when it is anything else, or does not fit.
template <class T>
std::optional<T> number(const Json& object, const char* key) {
    const auto& value = member(object, key);
    if (!value.is_string() && !value.is_number_integer()) return {};
    const auto text = value.is_string() ? value.get<std::string>() : value.dump();
    T read{};
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), read);
    return fault == std::errc() && end == text.data() + text.size() ? std::optional(read) : std::nullopt;
}
}
