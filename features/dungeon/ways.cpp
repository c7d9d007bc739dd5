// Jump targets that lead to the story's stages.
#include "data/stage_id.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/part_map.h"
#include "ui/frame_load.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using enum Common::eReturnLobby;

void openMap(std::uint32_t stage) { windows().OpenWindow("CGUINormalDungoen", stage, 1); }
void openStage(const Jump& jump) { jump.dungeon ? openMap(jump.dungeon) : windows().OpenWindow("CGUINormalDungoen"); }

// If the target stage isn't reachable yet, the map opens at the next stage to play in the same world.
void openReachedStage(Jump jump) {
    if (const auto next = nextStageToPlay(StageId::world(jump.dungeon))) jump.dungeon = std::min(jump.dungeon, next);
    openStage(jump);
}

void openHellStage() {
    const auto stage = dungeons().HellDungeonMapID();
    if (!stage) return showNotice(847, GetString(1378));
    closeAll();
    openMap(stage);
}

// The highest cleared stage of the first world or, once all hard stages there are cleared, of the second one.
std::uint32_t bossStage() {
    return dungeons().LastDungeon < 1306010 ? dungeons().LastDungeon : dungeons().LastDungeon2;
}

// Makes the map point at the stage when the player gets there.
void hintAt(std::uint32_t stage) {
    navi().m_QuestNaviOn = true;
    navi().m_DunID = stage;
    navi().m_QuestNaviType = eQuestNaviType::Dungeon;
}
void hintAtStage(const Jump& jump) {
    if (jump.dungeon) hintAt(jump.dungeon);
}

void loadLobby() {
    frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load, false,
                                                Common::eSceneEffectType::CutChange);
}

const Ways known{
    {eLast_Battle_Ready_Window, {closeAll, returnTo(NowStage), loadLobby}},
    {eDungeon_Window, {closeAll, lobby({openReachedStage}), town({hintAtStage, returnTo(StageSelect)})}},
    {eDungeon_Chapter1_Window, {closeAll, lobby({openStage}), town({hintAtStage, returnTo(StageSelect)})}},
    {eDungeon_Chapter_2_Window, {openHellStage}},
    {Boss_Dungeon,
     {closeAll, lobby({[] { openMap(bossStage()); }}), town({[] { hintAt(bossStage()); }, returnTo(StageSelect)})}}};
}
