#pragma once
#include "engine/tween.h"
#include "features/dungeon/part_map.h"
#include "features/dungeon/star_collection.h"
#include "features/quest/star_data_manager.h"
#include "ui/window.h"

// The story's map: a chapter with its stages, the leader's figure at the next one, and buttons for the other chapters,
// difficulties and worlds. Opened with a stage, it shows that stage's chapter; with a number as well, it also points at
// the stage.
class CGUINormalDungoen : public INGUIWin, public StarDisplay {
public:
    void StarDataUpdate() override { MemStarCollection.DataUpdate(); }

    // Not called by the game:
    void Area2Tutorial_MoveArea2();                // shows the player's chapter in the second world
    void SetQuestNaviEffect(std::uint32_t stage);  // selects the stage's chapter, but in the current world

private:
    Ref<Object> sceneries = at("Scenery");
    CGUIPartMap MemPartMapUI = at("PartMap");
    Ref<Object> MemCharPos = at("PartMap/LeaderChar");
    Ref<Object> leaderLight = at("PartMap/LeaderLight");  // drawn below the stages
    Ref<Object> MemArrowLeft = at("MainWindow/LeftButton");
    Ref<Object> MemArrowRight = at("MainWindow/RightButton");
    Ref<UIImagesIcon> MemPartMapNameBg = at("MainWindow/DunName");
    Ref<Label> MemPartMapName = at("MainWindow/DunName/PartMapName");
    Ref<Object> MemWorldMapBtn = at("MainWindow/Btn_WorldMap");
    Ref<Label> MemWorldMapBtnText = at("MainWindow/Btn_WorldMap/Label");
    Ref<Object> hellButton = at("MainWindow/Btn_Hell");  // shown once the stage before the first hell stage is cleared
    CGUIStarCollection MemStarCollection = at("MainWindow/StarCollection");

    // The top button shows the current difficulty. While the list is open, it is the entry for Easy.
    Ref<Motion> MemDifficulty = at("MainWindow/dif_btn_part/List");
    Ref<Label> MemEasyButtonText = at("MainWindow/dif_btn_part/Button_s/Label");
    Ref<UIImagesIcon> MemDifObjUpDwon_btn = at("MainWindow/dif_btn_part/btn_bg");
    Ref<UIImagesIcon> difficulties[4] = {
        at("MainWindow/dif_btn_part/Button_s"), at("MainWindow/dif_btn_part/List/Button_n"),
        at("MainWindow/dif_btn_part/List/Button_h"), at("MainWindow/dif_btn_part/List/Button_vh")};

    Chapter chapter;                                            // kept while the window is closed
    std::map<std::pair<int, int>, Ref<Object>> DungeonPartMap;  // sceneries by world and chapter
    Ref<Object> MemModelObject;

    bool BeforeLoading() override;
    void Init() override;
    void Open() override;
    void Open(const Value& stage) override { openAt(stage, false); }
    void Open(const Value& stage, int) override { openAt(stage, true); }
    void HideWindow(bool hide) override;
    void LanguageSetting() override;
    void Close() override;
    void Destroy() override;

    void LoadDungeon(std::uint32_t partMap, const std::string& resource);
    void LoadChar();

    void selectNextChapter();
    void openAt(const Value& stage, bool point);
    void TutorialChack();
    void showMap(std::uint32_t naviStage = 0);  // naviStage: the stage that gets a hint; 0: none
    void showChapter(std::uint32_t naviStage = 0);
    void PartMapUISetting();
    void ArrowBtState();
    void CharPosToStateSelect(const DungeonBase* stage);

    void ButtonTouch();
    void turnPage(int by);
    void switchWorld();

    void DifficultyUP();
    void DifficultyDown();
    void DifficultIconNum(int lit);
    void DifficultyChoiceBtn(int difficulty);
    bool DifficultyChoiceClearChack(int difficulty) const;
    std::pair<int, int> refusal(int difficulty) const;  // title and text of the reason against it; 0: none
};
