#pragma once
#include "engine/widgets.h"
#include "ui/images_icon.h"

// The hell stages of one map: which are open, how difficult they are, and whether tries are left today.
class CGUIHellPartMap : public Piece {
public:
    CGUIHellPartMap(Ref<Object> layer) { put(std::move(layer)); }

    void ObjectInit();
    void SelectStageData(int map, std::uint32_t naviStage = 0);  // naviStage: the stage that gets a hint; 0: none

private:
    struct HellIconPack : Piece {
        Ref<UIImagesIcon> HellIcon = at("Icon");
        Ref<Grid> StarGrid = at("Star");
        Pieces<Ref<UIImagesIcon>, 3> HellStarIcon = at("Star/{}");
        Ref<Label> HellName = at("Title");
        Ref<Object> HellClear = at("ClearTxt");
        Ref<Object> MemHellDungeonEffect = at("jfx-ui@select_hell_fire");
        std::uint32_t id = 0;
    };
    Pieces<HellIconPack, 10> stages = at("SelectDungeon{}");

    void StageBtAllHide();
    static void HellIconSelect(HellIconPack& stage, std::string_view name);
    static void HellStageClick(std::uint32_t stage);
};
