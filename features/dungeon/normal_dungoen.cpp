#include "features/dungeon/normal_dungoen.h"

#include "battle/effects/effect_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "data/tables.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/lobby_manager.h"
#include "features/lobby/running_lesson.h"
#include "net/notice.h"
#include "player/content_open_manager.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
enum { easy, normal, hard, veryHard };
constexpr int difficultyNames[] = {262, 263, 264, 2324};

// The last chapters of the worlds.
constexpr Chapter endOfHard{1, hard, 6}, endOfVeryHard{1, veryHard, 6}, endOfWorld2{2, hard, 4};

constexpr std::uint32_t stageBeforeHell = StageId::of(1, easy, 2, 10);
constexpr int hellStageNumber = 11;  // in its chapter

// The stage after the highest cleared one; 0: all are cleared.
std::uint32_t stageAfterLast(int world) { return DungeonDataMgr::NextStage(dungeons().LastDungeonOf(world)); }
void setDifficulty(int difficulty) { dungeons().DifficultType = static_cast<Common::eDifficultType>(difficulty); }

bool isEnabled(int content) { return CContentOpenManager::GetInst().CheckContentOpen(content); }
bool veryHardIsOn() { return isEnabled(CContentOpenManager::DUNGEON_VERYHARD); }
bool world2IsOpen() {
    return dungeons().LastDungeon >= StageId::of(1, hard, 6, 10) && isEnabled(CContentOpenManager::New_World);
}

const WindowClass<CGUINormalDungoen> known{"CGUINormalDungoen"};
}

// All sceneries are loaded at the first visit, so that the player can change chapters without a delay. A missing
// scenery is left out.
bool CGUINormalDungoen::BeforeLoading() {
    if (!MemInit)
        for (auto& row : tables().MemPartMapData) LoadDungeon(row.PartMapID, std::string(row.ResourceName));
    if (!MemModelObject) LoadChar();
    return true;
}

void CGUINormalDungoen::LoadDungeon(std::uint32_t partMap, const std::string& resource) {
    const auto target = Chapter::of(partMap * 1000);
    auto& scenery = DungeonPartMap[{target.world, target.number}];
    if (scenery) return;
    if (const auto* found = CLoadAssetbundle_PartMap::Load(resource)) scenery = &found->copy(*sceneries);
}

void CGUINormalDungoen::LoadChar() {
    const auto leader = roster().FindSoldierPKData(roster().MemLeaderServerID);
    MemModelObject =
        leader ? CCharMngr::GetInst().LobbyCharCreate(leader->MemMercenaryBase->MemCode, 1, true) : nullptr;
    if (!MemModelObject) return;
    MemModelObject->moveTo(*at("PartMap/LeaderChar/Model"));
    MemModelObject->layer(MemCharPos->layer());
    MemModelObject->place(vec3(0));
    MemModelObject->scale(CCharMngr::modelUnit);
}

void CGUINormalDungoen::Init() {
    MemPartMapUI.ObjectInit([this] { DifficultyDown(); });
    Ref<Label>(at("TopBar/NameTex/Text"))->showText(95410);  // the story
    MemStarCollection.Init(Common::eStarType::Dungeon);
    spawnEffect("hfx-ui-ground01", *leaderLight);

    at("TopBar/Btn_Close")->onClick([this] {
        ButtonTouch();
        windows().ClouseWindow(MemClassName);
    });
    MemArrowLeft->onClick([this] { turnPage(-1); });
    MemArrowRight->onClick([this] { turnPage(1); });
    MemWorldMapBtn->onClick([this] { switchWorld(); });
    hellButton->onClick([] {
        navi().QuestNaviOff();
        windows().OpenWindow("CGUIHellDungoen");
    });
    MemDifObjUpDwon_btn->onClick([this] { MemDifficulty->shown() ? DifficultyDown() : DifficultyUP(); });
    for (int i = easy; i <= veryHard; ++i) difficulties[i]->onClick([this, i] { DifficultyChoiceBtn(i); });
}

// Opening

void CGUINormalDungoen::Open() {
    if (!chapter.number) selectNextChapter();
    showMap();
}

// Selects the chapter of the next stage to play, in the second world once that is open.
void CGUINormalDungoen::selectNextChapter() {
    const int world = world2IsOpen() ? 2 : 1;
    const auto next = stageAfterLast(world);
    chapter = next ? Chapter::of(next) : world == 1 ? endOfVeryHard : endOfWorld2;
    if (next) setDifficulty(chapter.difficulty);
    if (chapter.difficulty == veryHard && !veryHardIsOn()) chapter = world == 1 ? endOfHard : endOfWorld2;
}

void CGUINormalDungoen::openAt(const Value& data, bool point) {
    const auto stage = data.get<std::uint32_t>();
    chapter = stage ? Chapter::of(stage) : endOfVeryHard;
    if (chapter.world != 2) chapter.world = 1;  // stages of events and towers are on no map
    TutorialChack();
    showMap(point ? stage : 0);
}

// The first lessons take place in the first chapter. Their player is made up, and has cleared as many stages as the
// lesson needs.
void CGUINormalDungoen::TutorialChack() {
    constexpr Chapter first{1, easy, 1};
    switch (runningLesson.MemBattleTutorialEnd ? runningLesson.MemTutorialState : Common::eTutorial::None) {
        using enum Common::eTutorial;
        case Auto_BattleReady:
            chapter = first;
            dungeons().LastDungeon = 1101002;
            break;
        case SoldierFormation_Two:
            chapter = first;
            dungeons().LastDungeon = 1101001;
            break;
        case DungeonStage: chapter = first; break;
        default:
            if (chapter.number) break;
            const auto next = stageAfterLast(1);
            chapter = next ? Chapter::of(next) : endOfHard;
            if (next) setDifficulty(chapter.difficulty);
    }
}

void CGUINormalDungoen::showMap(std::uint32_t naviStage) {
    MemWorldMapBtn->show(world2IsOpen());
    hellButton->show(player().MemClearDungoenData.contains(stageBeforeHell));
    StarDataUpdate();
    showChapter(naviStage);
    if (StageId::number(naviStage) == hellStageNumber) navi().SetQuestNaviOn(*hellButton);
    CLobbyManager::GetInst().MemLobbyDungeonOpeon = true;
}

// A stage's popup is hidden and shown together with the map.
void CGUINormalDungoen::HideWindow(bool hide) {
    if (!hide) showChapter();
    if (auto* popup = windows().find("CGUIDungeonPopup"); popup && popup->MemOpen) windows().HideWindow(*popup, hide);
}

void CGUINormalDungoen::LanguageSetting() {
    MemStarCollection.TextSetting();
    if (const auto* row = chapter.row())
        MemPartMapName->text(chapter.number, ". ", row->PartMapName.localized());
    else
        MemPartMapName->text("");
}

void CGUINormalDungoen::Close() {
    CLobbyManager::GetInst().MemLobbyDungeonOpeon = false;
    if (MemModelObject) MemModelObject->destroy();
}

void CGUINormalDungoen::Destroy() {
    for (auto& row : tables().MemPartMapData) CLoadAssetbundle_PartMap::DestroyAsset(std::string(row.ResourceName));
}

// The chapter

void CGUINormalDungoen::showChapter(std::uint32_t naviStage) {
    DifficultyDown();
    CharPosToStateSelect(MemPartMapUI.SelectStageData(chapter, naviStage));
    PartMapUISetting();
}

void CGUINormalDungoen::PartMapUISetting() {
    LanguageSetting();
    MemPartMapNameBg->sellectIconNum(chapter.difficulty);
    MemWorldMapBtnText->showText(chapter.world == 1 ? 2594 : 2593);  // names the other world
    ArrowBtState();
    for (auto& [key, scenery] : DungeonPartMap)
        if (scenery) scenery->show(key == std::pair(chapter.world, chapter.number));
}

// The player can't turn pages beyond the chapter of the next stage.
void CGUINormalDungoen::ArrowBtState() {
    const auto frontier = StageId::partMapKey(stageAfterLast(chapter.world));
    MemArrowLeft->show(chapter.number > 1);
    const int last = chapter.world == 1 ? dungeons().GetMaxPartMapCount() : dungeons().GetMaxPartMapCount2();
    MemArrowRight->show(chapter.number < last && (!frontier || chapter.key() < frontier));
}

// Figures are flat, so only the stage's angle in the screen plane is used.
void CGUINormalDungoen::CharPosToStateSelect(const DungeonBase* stage) {
    for (auto* part : {&MemCharPos, &leaderLight}) (*part)->show(stage != nullptr);
    if (!stage) return;
    for (auto* part : {&MemCharPos, &leaderLight}) (*part)->place(stage->StagePos);
    if (!MemModelObject) return;
    MemModelObject->turn(static_cast<float>(stage->CharAngle[2]));
    MemModelObject->get<LobbyChr>()->MemAnimator->play("Move");
}

// Removes the hint that shows the way to a quest's stage, since the player goes somewhere else.
void CGUINormalDungoen::ButtonTouch() {
    navi().QuestNaviOff();
    navi().QuestNaviClear();
}

void CGUINormalDungoen::turnPage(int by) {
    ButtonTouch();
    chapter.number += by;
    showChapter();
}

void CGUINormalDungoen::switchWorld() {
    ButtonTouch();
    const int other = chapter.world == 1 ? 2 : 1;
    const auto next = stageAfterLast(other);
    chapter = Chapter::of(next ? next : dungeons().LastDungeonOf(other));
    showChapter();
}

// The difficulties

void CGUINormalDungoen::DifficultyUP() {
    MemDifficulty->show();
    MemDifficulty->rewind();
    MemDifficulty->forward();
    MemDifObjUpDwon_btn->sellectIconNum(0);
    MemEasyButtonText->showText(difficultyNames[easy]);
    DifficultIconNum(chapter.difficulty);
}

void CGUINormalDungoen::DifficultyDown() {
    MemDifficulty->show(false);
    MemDifObjUpDwon_btn->sellectIconNum(1);
    MemEasyButtonText->showText(difficultyNames[std::clamp<int>(chapter.difficulty, easy, veryHard)]);
    DifficultIconNum(easy);
}

void CGUINormalDungoen::DifficultIconNum(int lit) {
    for (int i = easy; i <= veryHard; ++i) {
        difficulties[i]->sellectIconNum(i == lit);
        difficulties[i]->object().alpha(refusal(i).second ? 0.5f : 1);
    }
}

void CGUINormalDungoen::DifficultyChoiceBtn(int difficulty) {
    if (!MemDifficulty->shown()) return DifficultyUP();
    if (!DifficultyChoiceClearChack(difficulty)) return DifficultyDown();
    ButtonTouch();
    setDifficulty(difficulty);
    chapter = {chapter.world, difficulty, 1};
    showChapter();
}

// Returns false after telling the player why not.
bool CGUINormalDungoen::DifficultyChoiceClearChack(int difficulty) const {
    const auto [title, text] = refusal(difficulty);
    if (text) notice(title, text);
    return !text;
}

std::pair<int, int> CGUINormalDungoen::refusal(int difficulty) const {
    const auto next = stageAfterLast(chapter.world);
    if (difficulty == veryHard && chapter.world == 2) return {854, 901};    // this world has no very hard stages
    if (next && StageId::difficulty(next) < difficulty) return {847, 852};  // the easier difficulties come first
    if (difficulty == veryHard && !veryHardIsOn()) return {854, 882};       // closed at the moment
    return {};
}

// Not called by the game

void CGUINormalDungoen::Area2Tutorial_MoveArea2() {
    chapter = Chapter::of(dungeons().LastDungeon2);
    showChapter();
}

void CGUINormalDungoen::SetQuestNaviEffect(std::uint32_t stage) {
    chapter = {chapter.world, StageId::difficulty(stage), StageId::partMap(stage)};
}
