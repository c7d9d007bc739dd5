#include <fmt/format.h>

#include "app/news.h"
#include "app/text_file.h"
#include "engine/assets.h"
#include "engine/number.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"

using Common::eFormationSlot;

namespace {
using enum Common::eFormationSlot;
constexpr eFormationSlot siegeAttack{-1}, siegeDefence{-2};  // stand for the placed siege engines, not for formations

// The order of the sections in both files, and in the file that older versions wrote.
constexpr eFormationSlot sections[] = {Dungeon,      infiniteTower,  ArenaAtt,       TownAtt,        WeekDun1_1,
                                       WeekDun1_2,   WeekDun1_3,     WeekDun1_4,     WeekDun2_1,     WeekDun2_2,
                                       WeekDun2_3,   WeekDun2_4,     HellDun,        RaidDun,        siegeAttack,
                                       siegeDefence, GuildBattleAtt, GuildBattleDef, VevuveBattleAtt};
constexpr eFormationSlot oldSections[] = {Dungeon,    infiniteTower,  ArenaAtt,       TownAtt,        WeekDun1_1,
                                          WeekDun1_2, WeekDun1_3,     WeekDun1_4,     WeekDun2_1,     WeekDun2_2,
                                          WeekDun2_3, WeekDun2_4,     siegeAttack,    siegeDefence,   HellDun,
                                          RaidDun,    GuildBattleAtt, GuildBattleDef, VevuveBattleAtt};
constexpr std::size_t oldLines = 161;  // lines of a complete file of an older version, which has one number per line

template <class Visitor>
void visitSection(CSoldierDataManager& soldiers, eFormationSlot section, Visitor visitor) {
    auto& town = CTownUnitManager::GetInst();
    if (section == siegeAttack) return visitor(town.GetAttUnitSlot);
    if (section == siegeDefence) return visitor(town.GetDefUnitSlot);
    visitor(soldiers.GetFormation(section));
}

std::string fileName(const std::string& kind) {
    auto name = kind + player().Nick;
    std::ranges::replace_if(
        name, [](char c) { return c == '/' || c == '\\'; }, '_');
    return name;
}
std::string keysFile() { return fileName("FormationD") + ".dat"; }
std::string oldFile() { return fileName("FormationD") + ".txt"; }
std::string tabsFile() { return fileName("FormationSlot") + ".txt"; }

// Returns 0 and sets `damaged` if the text isn't a number.
template <class Number>
Number readNumber(std::string_view text, bool& damaged) {
    const auto number = parseNumber<Number>(text);
    if (!number) damaged = true;
    return number.value_or(0);
}
}

bool CSoldierDataManager::HaveFormationFile() const {
    return TextFile::exists(keysFile()) || TextFile::exists(oldFile());
}

void CSoldierDataManager::LoadFormationData() {
    const auto arena = GetFormation(ArenaAtt);  // received from the server
    ClearFormations();
    bool damaged = false;
    if (const auto lines = TextFile::read(keysFile())) {
        for (std::size_t line = 0; line < std::min(lines->size(), std::size(sections)); ++line)
            visitSection(*this, sections[line], [&](auto& numbers) {
                std::size_t index = 0;
                for (const auto part : std::views::split((*lines)[line], ','))
                    if (index < numbers.size())
                        numbers[index++] = readNumber<std::remove_reference_t<decltype(numbers[0])>>(
                            std::string_view(part.begin(), part.end()), damaged);
            });
        GetFormation(ArenaAtt) = arena;
        if (damaged) {
            TextFile::setAside(keysFile());
            SaveFormationKeys();
        }
    } else if (const auto old = TextFile::read(oldFile())) {
        auto line = old->begin();
        for (auto section : oldSections)
            visitSection(*this, section, [&](auto& numbers) {
                if (line != old->end()) numbers = {};
                for (auto& number : numbers)
                    if (line != old->end())
                        number = readNumber<std::remove_reference_t<decltype(number)>>(*line++, damaged);
            });
        std::error_code error;  // the old file is removed only if the new one holds all its data
        const bool saved = SaveFormationKeys();
        if (saved && damaged)
            TextFile::setAside(oldFile());
        else if (saved && old->size() >= oldLines)
            std::filesystem::remove(Assets::saveFolder() / oldFile(), error);
    }
    LoadFormationTabs();
}

void CSoldierDataManager::LoadFormationTabs() {
    const auto lines = TextFile::read(tabsFile());
    if (!lines) return;
    bool damaged = false;
    auto line = lines->begin();
    for (auto section : sections) {
        if (section == siegeAttack || section == siegeDefence) continue;
        if (line == lines->end()) break;
        const int tab = readNumber<int>(*line++, damaged);
        if (tab >= 0 && tab < 3) SetFormationTap(section, static_cast<eFormationTab>(tab));
    }
    if (!damaged) return;
    TextFile::setAside(tabsFile());
    SaveFormationTabs();
}

bool CSoldierDataManager::SaveFormationKeys() {
    std::string text;
    for (auto section : sections)
        visitSection(*this, section, [&](auto& numbers) { text += fmt::format("{}\n", fmt::join(numbers, ",")); });
    return TextFile::write(keysFile(), text);
}

bool CSoldierDataManager::SaveFormationTabs() {
    std::string tabs;
    for (auto section : sections)
        if (section != siegeAttack && section != siegeDefence)
            tabs += fmt::format("{}\n", static_cast<int>(GetFormationTap(section)));
    return TextFile::write(tabsFile(), tabs);
}

bool CSoldierDataManager::SaveFormationData() {
    bool pretended = false;
    News::isDataSimulated.announce(pretended);
    if (pretended) return true;
    const bool saved = SaveFormationKeys();
    return SaveFormationTabs() && saved;
}
