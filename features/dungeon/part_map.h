#pragma once
#include "data/dungeon_tables.h"
#include "engine/widgets.h"
#include "ui/images_icon.h"

// What the story's map shows: one chapter of one world at one difficulty.
struct Chapter {
    int world = 1, difficulty = 0, number = 0;  // number 0: none yet

    static Chapter of(std::uint32_t stage);
    std::uint32_t key() const;       // grows along the story of a world
    const PartMapData* row() const;  // null: there is no such chapter
    bool operator==(const Chapter&) const = default;
};

std::uint32_t toPlay(int world);  // the stage that the player has to win next there; 0: all are won

// The stages of a chapter along their road, with the stars that the player has won there.
class CGUIPartMap : public Piece {
public:
    CGUIPartMap(Ref<Object> layer) { put(std::move(layer)); }

    void ObjectInit(std::function<void()> anyTapped);

    // naviStage gets the hint where to tap. Gives the stage to play next, if it is one of this chapter.
    const DungeonBase* SelectStageData(Chapter chapter, std::uint32_t naviStage);

private:
    struct Stage : Piece {
        Ref<Object> lock = at("Lock");
        Ref<UIImagesIcon> MemClearPanel = at("ClearIcon");
        Ref<Picture> MemStar = at("ClearIcon/Star01");
        Ref<Label> MemStageName = at("ClearIcon/StageName");
        Ref<Label> toPlayName = at("Next/StageName");  // until it is won
        Ref<Object> MemBossPanel = at("BossPack");
        Ref<Object> MemQuestEffect = at("QuestEft");
        std::uint32_t id = 0;

        void DungoenIconSelect(int difficulty);
        void showCleared(int difficulty, int stars);
    };

    Pieces<Stage, 10> MemStageBt{at("SelectDungeon{}"), 1};
    Pieces<Ref<Object>, 9> roads{at("Roads/{}"), 1};  // from each stage to the next

    void StageBtAllHide();
    void layRoads();
    void showLesson();
    static void StageClick(std::uint32_t stage);
};

// Keeps the templates of the chapters' sceneries in DungeonDataMgr::MemPartMapAsset.
struct CLoadAssetbundle_PartMap {
    static const Object* Load(const std::string& name);  // null: there is none
    static void DestroyAsset(const std::string& name);
};
