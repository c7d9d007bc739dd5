#pragma once
#include "features/guild/guild_manager.h"

// A building of the guild's town, with the data for its name plate, its window and its upgrade.
struct TownBuilding {
    Common::eBuildingType type;
    int plate;           // id of the text on its name plate
    int name;            // id of its window's title
    int help;            // the help topic about it
    const char* window;  // opens when it is touched
    const char* upgrade = nullptr;
    bool (*isBuilt)() = [] { return true; };

    int level() const { return guild().levelOf(type); }  // 0: it has no levels, or the guild's data hasn't arrived yet
    std::string_view picture() const;                    // depends on the level
    std::string_view description() const;
    std::string title() const;  // "Lv.3 Castle"
};
std::span<const TownBuilding> townBuildings();
const TownBuilding& townBuilding(Common::eBuildingType type);

// The upper part of the buildings' windows, except the factory's: name, level, picture and description, and the buttons
// for the help and the upgrade. The latter is hidden from members who may not raise buildings. In a layout it is
// "include building_head", below "Body".
class BuildingHead : public Piece {
public:
    BuildingHead(Ref<Object> body, Common::eBuildingType type) : building(townBuilding(type)) { put(std::move(body)); }
    void Init();
    void show();
    const TownBuilding& building;

private:
    Ref<Label> MemTitleText = at("Title/Label"), MemText = at("Info_1/Label_Info");
    Ref<Picture> MemBuildingImg = at("Texture_Building");
    Ref<Object> MemHelpBtn = at("Btn_Help"), MemUpgradeBtn = at("Btn_Upgrade");
};
