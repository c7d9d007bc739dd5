#include "prefs.h"

#include <nlohmann/json.hpp>
#include <optional>

#include "assets.h"
#include "log.h"

namespace {
constexpr auto file = "preferences.json";

nlohmann::json& preferences() {
    static nlohmann::json values;
    static std::filesystem::path from;
    if (const auto& folder = Assets::saveFolder(); from != folder) {
        from = folder;
        values = nlohmann::json::object();
        std::error_code fault;
        if (!std::filesystem::exists(folder / file, fault)) return values;
        auto read = nlohmann::json::parse(Assets::read(file).value_or(""), nullptr, false);
        if (read.is_object()) return values = std::move(read);
        std::filesystem::rename(folder / file, folder / "preferences.damaged", fault);
        Log::error("{} is damaged; the game starts without it and keeps it as preferences.damaged",
                   (folder / file).string());
    }
    return values;
}

// The values to restore after TemporaryChanges; nullopt: changes are permanent
std::optional<nlohmann::json> savedValues;

void write() {
    if (!savedValues) Assets::write(file, preferences().dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
}

template <class T>
void change(const std::string& key, const T& value) {
    auto& stored = preferences()[key];
    if (stored.is_null() || stored != value || stored.type() != nlohmann::json(value).type()) {
        stored = value;
        write();
    }
}
}

int Prefs::get(const std::string& key, int otherwise) {
    const auto found = preferences().find(key);
    return found != preferences().end() && found->is_number_integer() ? found->get<int>() : otherwise;
}
std::string Prefs::get(const std::string& key, const std::string& otherwise) {
    const auto found = preferences().find(key);
    return found != preferences().end() && found->is_string() ? found->get<std::string>() : otherwise;
}
void Prefs::set(const std::string& key, int value) { change(key, value); }
void Prefs::set(const std::string& key, const std::string& value) { change(key, value); }
bool Prefs::has(const std::string& key) { return preferences().contains(key); }
void Prefs::remove(const std::string& key) {
    if (preferences().erase(key)) write();
}

Prefs::TemporaryChanges::TemporaryChanges() { savedValues = preferences(); }
Prefs::TemporaryChanges::~TemporaryChanges() { preferences() = *std::exchange(savedValues, std::nullopt); }

// Not called by the game

float Prefs::get(const std::string& key, float otherwise) {
    const auto found = preferences().find(key);
    return found != preferences().end() && found->is_number_float() ? found->get<float>() : otherwise;
}

void Prefs::set(const std::string& key, float value) { change(key, value); }

void Prefs::clear() {
    preferences().clear();
    write();
}
