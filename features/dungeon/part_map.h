#pragma once
#include "data/dungeon_tables.h"
#include "engine/widgets.h"
#include "ui/images_icon.h"

// One chapter of a world at one difficulty, as the story's map shows it.
struct Chapter {
    int world = 1, difficulty = 0, number = 0;  // number 0: no chapter yet

    static Chapter of(std::uint32_t stage);
    std::uint32_t key() const;       // increases along the story of a world
    const PartMapData* row() const;  // null: there is no such chapter
    bool operator==(const Chapter&) const = default;
};

std::uint32_t nextStageToPlay(int world);  // the next stage to win in this world; 0: all are won

// The stages of a chapter along their road, with the stars that the player has won there.
class CGUIPartMap : public Piece {
public:
    CGUIPartMap(Ref<Object> layer) { put(std::move(layer)); }

    void ObjectInit(std::function<void()> anyTapped);

    // Shows the chapter, with a hint at naviStage. Returns the stage to play next, or null if it isn't in this chapter.
    const DungeonBase* SelectStageData(Chapter chapter, std::uint32_t naviStage);

private:
    struct Stage : Piece {
        Ref<Object> lock = at("Lock");
        Ref<UIImagesIcon> MemClearPanel = at("ClearIcon");
        Ref<Picture> MemStar = at("ClearIcon/Star01");
        Ref<Label> MemStageName = at("ClearIcon/StageName");
        Ref<Label> nextName = at("Next/StageName");  // shown until the stage is won
        Ref<Object> MemBossPanel = at("BossPack");
        Ref<Object> MemQuestEffect = at("QuestEft");
        std::uint32_t id = 0;

        void DungoenIconSelect(int difficulty);
        void showCleared(int difficulty, int stars);
    };

    Pieces<Stage, 10> MemStageBt{at("SelectDungeon{}"), 1};
    Pieces<Ref<Object>, 9> roads{at("Roads/{}"), 1};  // from each stage to the next

    void StageBtAllHide();
    void placeRoads();
    void showLessonProgress();
    static void StageClick(std::uint32_t stage);
};

// Loads the templates of the chapters' sceneries, and keeps them in DungeonDataMgr::MemPartMapAsset.
struct CLoadAssetbundle_PartMap {
    static const Object* Load(const std::string& name);  // null: there is none
    static void DestroyAsset(const std::string& name);
};
