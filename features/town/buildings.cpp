#include "features/town/buildings.h"

#include "data/tables.h"
#include "player/content_open_manager.h"
#include "ui/window_manager.h"

using Common::eBuildingType;

namespace {
bool isUnlocked(CContentOpenManager::eContentOpen content) {
    return CContentOpenManager::GetInst().CheckContentOpen(content);
}

// In the order of eBuildingType.
const TownBuilding buildings[] = {
    {eBuildingType::Castle, 1921, 1935, 28, "CNGUITownGuildCastle", "CNGUITownGuildCastleUpPopup"},
    {eBuildingType::Market, 2020, 1951, 30, "CNGUITownGuildMarket", "CNGUITownGuildMarketUpPopup"},
    {eBuildingType::Temple, 2021, 1943, 31, "CNGUITownGuildAltar", "CNGUITownGuildAltarUpPopup"},
    {eBuildingType::Lab, 2023, 1955, 29, "CNGUITownGuildMakeGallon", "CNGUITownGuildMakeGallonUpPopup"},
    {eBuildingType::Remains, 2022, 1952, 32, "CNGUITownGuildPuzzle"},
    {eBuildingType::Factory, 2547, 2548, 38, "CNGUITownGuildFactory", nullptr,
     [] { return isUnlocked(CContentOpenManager::SkillBook); }},
};
static_assert(std::size(buildings) + 1 == static_cast<std::size_t>(eBuildingType::Max));
}

std::span<const TownBuilding> townBuildings() { return buildings; }
const TownBuilding& townBuilding(eBuildingType type) { return buildings[static_cast<int>(type) - 1]; }

std::string_view TownBuilding::picture() const {
    const auto* row = tables().MemGuildBullingData.find(static_cast<int>(type));
    if (!row || row->ImgName.empty()) return "";
    return row->ImgName[std::clamp<std::size_t>(level(), 1, row->ImgName.size()) - 1];
}

std::string_view TownBuilding::description() const {
    const auto* row = tables().MemGuildBullingData.find(static_cast<int>(type));
    return row ? row->Text.localized() : "";
}

std::string TownBuilding::title() const {
    return level() ? fmt::format("Lv.{} {}", level(), GetString(name)) : GetString(name);
}

void BuildingHead::Init() {
    MemHelpBtn->onClick([this] { windows().OpenWindow("CGUIHelp", building.help); });
    if (building.upgrade) MemUpgradeBtn->onClick([this] { windows().OpenWindow(building.upgrade); });
}

void BuildingHead::show() {
    MemTitleText->text(building.title());
    MemText->text(building.description());
    MemBuildingImg->name(building.picture());
    if (building.upgrade)
        MemUpgradeBtn->show(guild().isMaster() ||
                            (isUnlocked(CContentOpenManager::GuildUpgrade) && guild().isOfficer()));
}
