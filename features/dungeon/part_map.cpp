#include "features/dungeon/part_map.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/log.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/lobby/running_lesson.h"
#include "features/quest/quest_manager.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
using Common::eMapType;

const auto& cleared() { return player().MemClearDungoenData; }

bool isOpen(std::uint32_t stage) {
    const int world = StageId::world(stage);
    return stage <= std::max(dungeons().LastDungeonOf(world), nextStageToPlay(world));
}

bool questLeadsTo(std::uint32_t stage) {
    return std::ranges::any_of(quests().m_AcceptQuestState,
                               [&](auto& quest) { return tables().GetQuestData(quest.first).m_DungoenID == stage; });
}

void openStagePopup(std::uint32_t stage, bool open) {
    if (open)
        windows().OpenWindow("CGUIDungeonPopup", stage);
    else
        notice(847, 857);  // the stage before it must be cleared first
}
}

// In the second world, LastDungeonOf returns the first stage even before that has been won.
std::uint32_t nextStageToPlay(int world) {
    const auto last = dungeons().LastDungeonOf(world);
    return world == 1 || cleared().contains(last) ? DungeonDataMgr::NextStage(last) : last;
}

Chapter Chapter::of(std::uint32_t stage) {
    return {StageId::world(stage), StageId::difficulty(stage), StageId::partMap(stage)};
}
std::uint32_t Chapter::key() const { return StageId::partMapKey(StageId::of(world, difficulty, number)); }
const PartMapData* Chapter::row() const { return tables().MemPartMapData.find(key()); }

void CGUIPartMap::ObjectInit(std::function<void()> anyTapped) {
    for (auto& stage : MemStageBt)
        stage.onClick([&stage, anyTapped] {
            anyTapped();
            StageClick(stage.id);
        });
}

const DungeonBase* CGUIPartMap::SelectStageData(Chapter chapter, std::uint32_t naviStage) {
    StageBtAllHide();
    const DungeonBase* next = nullptr;
    const auto* map = chapter.row();
    for (int i = 0; map && i < std::min<int>(std::ssize(map->PartMapInDungeonID), MemStageBt.size()); ++i) {
        const auto id = map->PartMapInDungeonID[i];
        const auto* row = tables().GetDungeonBaseData(id);
        if (!row) {
            Log::note("part map {} contains the unknown stage {}, which is left out", chapter.key(), id);
            continue;
        }
        if (id == nextStageToPlay(chapter.world)) next = row;
        if (row->Type == eMapType::Hell)
            Log::error("part map {} of the story contains the hell stage {}", chapter.key(), id);
        if (row->Type != eMapType::Normal && row->Type != eMapType::Boss) continue;

        auto& stage = MemStageBt[i];
        stage.id = id;
        stage.show();
        stage.object().place(row->StagePos);
        stage.lock->show(!isOpen(id));
        stage.MemBossPanel->show(row->Type == eMapType::Boss);
        stage.MemQuestEffect->show(questLeadsTo(id));
        for (auto* name : {&stage.MemStageName, &stage.nextName}) (*name)->text(chapter.number, "-", i + 1);
        stage.DungoenIconSelect(chapter.difficulty);
        if (id == naviStage) navi().SetQuestNaviOn(stage.object());
    }
    placeRoads();
    showLessonProgress();
    return next;
}

void CGUIPartMap::StageBtAllHide() {
    for (auto& stage : MemStageBt) stage.show(false);
}

void CGUIPartMap::Stage::DungoenIconSelect(int difficulty) {
    const auto record = cleared().get(id);
    const int world = StageId::world(id);
    if (record.Clearcount > 0 && world <= 2 && id <= dungeons().LastDungeonOf(world))
        showCleared(difficulty, record.Star);
    else
        MemClearPanel->show(false);
}

void CGUIPartMap::Stage::showCleared(int difficulty, int stars) {
    constexpr float filled[] = {0, 0.304f, 0.682f, 1};
    MemClearPanel->sellectIconNum(difficulty);
    MemClearPanel->show();
    MemStar->fill(filled[std::clamp(stars, 0, 3)]);
}

// A road that leads to a locked stage is faint.
void CGUIPartMap::placeRoads() {
    for (int i = 0; i < roads.size(); ++i) {
        auto &from = MemStageBt[i], &to = MemStageBt[i + 1];
        auto& road = *roads[i];
        road.show(from.shown() && to.shown());
        const vec3 direction = to.object().place() - from.object().place();
        road.place(from.object().place() + direction / 2.f);
        road.size(glm::length(direction), road.size().y);
        road.turn(glm::degrees(std::atan2(direction.y, direction.x)));
        road.alpha(to.lock->shown() ? 0.4f : 1);
    }
}

// The made-up player of the first lessons has won the stages before the one that the lesson is about.
void CGUIPartMap::showLessonProgress() {
    if (!runningLesson.MemBattleTutorialEnd) return;
    const auto lesson = runningLesson.MemTutorialState;
    const int won = lesson == Common::eTutorial::SoldierFormation_Two ? 1
                    : lesson == Common::eTutorial::Auto_BattleReady   ? 2
                                                                      : 0;
    for (int i = 0; i < won; ++i) MemStageBt[i].showCleared(0, 3);
}

void CGUIPartMap::StageClick(std::uint32_t stage) {
    navi().QuestNaviOff();
    openStagePopup(stage, isOpen(stage));
}

const Object* CLoadAssetbundle_PartMap::Load(const std::string& name) {
    return dungeons().MemPartMapAsset[name] = CLoadAssetBundle::GetInstance().LoadPartMap(name);
}

void CLoadAssetbundle_PartMap::DestroyAsset(const std::string& name) {
    if (dungeons().MemPartMapAsset.erase(name)) CLoadAssetBundle::GetInstance().DestroyAsset(name);
}
