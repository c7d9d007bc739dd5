#include "devserver/rules.h"

#include <fmt/core.h>

#include <mutex>

#include "data/formula.h"
#include "engine/assets.h"

namespace Server {

int rule(int text, std::initializer_list<double> values) {
    const auto formula = CStringManager::GetInst().GetString(text, Common::eStringType::ja);
    if (values.size() == 0) return std::stoi(formula);
    if (const auto result = CAurelFunction::FunctionA(formula, values)) return static_cast<int>(*result);
    throw std::runtime_error(fmt::format("the text {} should be a formula, but isn't a valid one", text));
}

const MercenaryBase& soldierKind(std::int32_t code) {
    if (const auto* kind = tables().GetMercenaryData(code)) return *kind;
    throw std::runtime_error(fmt::format("the tables have no soldier {}", code));
}

const CItemData& itemKind(std::int32_t code) {
    if (const auto* kind = tables().GetItemData(code)) return *kind;
    throw std::runtime_error(fmt::format("the tables have no item {}", code));
}

std::string serverContent(const std::string& name) {
    static const auto bundle = Bundle::open(Assets::read("server.assetbundle").value_or(""), "server.assetbundle");
    static std::mutex guard;
    const std::lock_guard lock(guard);
    const auto* bytes = bundle ? bundle->get<std::string>(name) : nullptr;
    if (!bytes) throw std::runtime_error("the built content lacks server/" + name);
    return *bytes;
}

std::array<int, 3> gameVersion() {
    const auto* settings = Assets::builtin<std::string>("build_setting");
    std::istringstream lines(settings ? *settings : "");
    std::array<int, 3> numbers{};
    for (std::string line; std::getline(lines, line);)
        if (std::sscanf(line.c_str(), " GameVer \"V %d.%d.%d", &numbers[0], &numbers[1], &numbers[2]) == 3)
            return numbers;
    throw std::runtime_error("content/build_setting.txt has no GameVer such as \"V 0.4.2\"");
}

}
