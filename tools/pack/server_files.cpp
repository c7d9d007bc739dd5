// Packs the files of the stand-in server: the bundle "server" contains all files of content/server/ unchanged. They are
// checked here, because the server reads them only while it is running, which is too late to report errors.
#include <fmt/core.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <sstream>

#include "data/tables.h"
#include "tools/pack/pack.h"

using nlohmann::json;

namespace {
constexpr std::string_view soldiers = "FriendBase", items = "ItemData";
// JSON members that contain a code or a list of codes. A code may have an amount or a level beside it.
const std::map<std::string, std::string_view> codes{{"code", soldiers}, {"engines", soldiers}, {"items", items},
                                                    {"wears", items},   {"stones", items},     {"book", items}};

void check(const path& file, const std::string& text) {
    std::istringstream in(text);  // its position gives the line
    const auto report = [&](std::size_t read, const std::string& reason) {
        const auto line = std::count(text.begin(), text.begin() + std::min(read, text.size()), '\n') + 1;
        reportError(file, static_cast<int>(line), reason);
    };
    const auto requireCode = [&](std::string_view table, int code) {
        const bool exists = table == items ? !!tables().GetItemData(code) : !!tables().GetMercenaryData(code);
        if (!exists) report(in.tellg(), fmt::format("{}.txt has no row with the code {}", table, code));
    };

    std::vector<std::string> names;  // of the members being read, by depth
    const auto checkEvent = [&](std::size_t depth, json::parse_event_t event, const json& read) {
        using enum json::parse_event_t;
        if (event == key) {
            names.resize(depth + 1);
            names[depth] = read;
        } else if (event == object_end && (read.contains("kinds") || read.contains("soldier"))) {
            // The code is the sum of kind and grade.
            for (const int grade : read.value("grades", json::array({read.value("grade", 0)}))) {
                for (const int kind : read.value("kinds", json::array())) requireCode(items, kind + grade);
                if (read.contains("soldier")) requireCode(soldiers, read["soldier"].get<int>() + grade);
            }
        } else if ((event == value || event == array_end) && depth < names.size() && codes.contains(names[depth])) {
            for (auto& entry : read.is_array() ? read : json::array({read}))
                requireCode(codes.at(names[depth]), entry.is_array() ? entry.at(0) : entry);
        }
        return true;
    };
    try {
        std::ignore = json::parse(in, checkEvent, true, true);
    } catch (const json::parse_error& fault) {
        report(fault.byte, fault.what());
    } catch (const json::exception& fault) {
        report(in.tellg(), fault.what());
    }
}
}

void packServer(const path& source, Bundles& bundles) {
    for (auto& file : files(source / "server")) {
        auto bytes = readFile(file);
        if (file.extension() == ".json") check(file, bytes);
        bundles.add("server", file.filename().string() + ".bytes", std::move(bytes));
    }
}
