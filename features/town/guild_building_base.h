#pragma once
#include "features/town/buildings.h"
#include "features/town/guild_camera.h"

// The six buildings in the town, at their current levels, and the land, which depends on the castle's level. A touch on
// a building or its name plate opens its window.
class CGuildBuildingBase {
public:
    void ObjectInit(const CGuildCamera& view);  // finds the buildings in the scene
    void ObjectDataSet();                       // every frame, since the guild may raise a building at any time
    void TownObjHide(bool state) { MemTownSet->show(state); }

private:
    struct CGuildBuildingSet : Piece {
        Ref<Object> Touch = at("Touch"), NameTouch = at("NamePos/TownNamePanel/SelectBG");
        Ref<Picture> Icon = at("Touch/Img");
        Ref<Label> LevelTxt = at("NamePos/TownNamePanel/Level"), NameTxt = at("NamePos/TownNamePanel/Name");
    };

    Ref<Object> MemTownSet;
    std::array<CGuildBuildingSet, static_cast<int>(Common::eBuildingType::Max) - 1> MemBuildingObject;  // by type
    std::array<Ref<Picture>, 2> MemBGTexture;  // the land and its surroundings
};
