#pragma once
#include "features/guild/guild_manager.h"

// A building of the guild's town, as its plate, its window and its upgrade need to know it.
struct TownBuilding {
    Common::eBuildingType type;
    int plate;           // the text on its name plate
    int name;            // the title of its window
    int help;            // the topic that explains it
    const char* window;  // opens when it is touched
    const char* upgrade = nullptr;
    bool (*stands)() = [] { return true; };

    int level() const { return guild().levelOf(type); }  // 0: it has none
    std::string_view picture() const;                    // as it looks at its level
    std::string_view description() const;
    std::string title() const;  // "Lv.3 Castle"
};
std::span<const TownBuilding> townBuildings();
const TownBuilding& townBuilding(Common::eBuildingType type);

// What the windows of the buildings begin with: name and level, picture, description, and the ways to the help and the
// upgrade, which only those see who may raise buildings. In a layout "include building_head", below "Body".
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
