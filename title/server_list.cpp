#include "title/server_list.h"

#include <nlohmann/json.hpp>

#include "data/string_manager.h"
#include "engine/letters.h"
#include "engine/log.h"
#include "net/server_manager.h"

using nlohmann::json;

namespace {
// Both functions throw if the key is missing or its value is invalid.
std::string text(const json& element, const char* key) { return element.at(key).get<std::string>(); }

int number(const json& element, const char* key, double least = -1e9, double most = 1e9) {
    const auto& value = element.at(key);
    if (!value.is_number() || value.get<double>() < least || value.get<double>() > most)
        throw std::range_error(fmt::format("\"{}\" is not a number from {} to {}", key, least, most));
    return static_cast<int>(value.get<double>());
}

// Existing server lists write "t" or "ture" (sic), never "true".
bool flag(const json& element, const char* key) {
    const auto word = lower(text(element, key));
    return word == "t" || word == "ture";
}

ServerEntry parseServer(const json& element) {
    return {.index = number(element, "index"),
            .name = text(element, "name"),
            .ip = text(element, "ip"),
            .port = number(element, "port", 1, 65535),
            .cdn = text(element, "cdn"),
            .bzo = element.contains("bzo") ? std::optional(number(element, "bzo")) : std::nullopt,
            .plug = flag(element, "plug"),
            .clause = flag(element, "clause"),
            .gglogin = flag(element, "gglogin"),
            .fblogin = flag(element, "fblogin"),
            .gelogin = flag(element, "gelogin"),
            .time = number(element, "time"),
            .country = element.contains("country") ? text(element, "country") : ""};
}
}

bool ServerEntry::suggestedIn(const std::string& where) const {
    return !where.empty() && lower("," + country + ",").find(lower("," + where + ",")) != std::string::npos;
}

void ServerEntry::apply() const {
    server().MemCDN = cdn + "/Windows/";
    server().MemSerIP = ip;
    server().MemSerPort = port;
    server().MemSerName = name;
    server().MemPlug = plug;
    server().MemClause = clause;
    server().MemGoogleLogin = gglogin;
    server().MemFaceBookLogin = fblogin;
    server().MemGuestLogin = gelogin;
    CStringManager::GetInst().MemSerTime = (time > 0 ? "+" : "") + std::to_string(time);
}

std::vector<ServerEntry> ServerList::offered(const std::string& list) {
    std::vector<ServerEntry> all;
    const auto elements = json::parse(list, nullptr, false);
    if (!elements.is_array()) return all;
    for (auto& element : elements) {
        try {
            if (element.contains("index") && number(element, "index") > 0) all.push_back(parseServer(element));
        } catch (const std::exception& fault) {
            Log::note("an invalid server in the server list is ignored: {}", fault.what());
        }
    }
    return all;
}

bool ServerList::applyDefault(const std::string& list) {
    bool found = false;
    for (auto& entry : offered(list)) {
        if (entry.index != 1) continue;
        entry.apply();
        if (entry.bzo) server().m_bazzoCheckFlag = *entry.bzo;
        found = true;
    }
    return found;
}
