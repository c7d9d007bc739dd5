#pragma once
#include "features/town/buildings.h"
#include "features/town/guild_camera.h"

// The six buildings that stand in the town, as the guild has raised them, on land that follows its castle. A touch on a
// building or on its plate opens its window.
class CGuildBuildingBase {
public:
    void ObjectInit(const CGuildCamera& view);  // finds them in the scene
    void ObjectDataSet();                       // every frame: the guild may raise one at any time
    void TownObjHide(bool state) { MemTownSet->show(state); }

private:
    struct CGuildBuildingSet : Piece {
        Ref<Object> Touch = at("Touch"), NameTouch = at("NamePos/TownNamePanel/SelectBG");
        Ref<Picture> Icon = at("Touch/Img");
        Ref<Label> LevelTxt = at("NamePos/TownNamePanel/Level"), NameTxt = at("NamePos/TownNamePanel/Name");
    };

    Ref<Object> MemTownSet;
    std::array<CGuildBuildingSet, static_cast<int>(Common::eBuildingType::Max) - 1> MemBuildingObject;  // by type
    std::array<Ref<Picture>, 2> MemBGTexture;  // the land, and what stands around it
};
