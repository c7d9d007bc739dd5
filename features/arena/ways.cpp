// The jump targets that lead to the arena.
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "ui/navi_steps.h"

namespace {
using namespace Navi;
using enum Common::eNaviPosType;
using Common::eFormationSlot::ArenaAtt;

void enterArena() {
    if (unlocked(Common::eContent::Arena, forTown)) SendArenaEnter();
}
void expectArena() { expectBattle(arena().ChackBattle()); }
void questArena() { hasSoldiers(ArenaAtt) ? SendArenaEnter() : ArenaDefFormationInitSave(); }

const Step fromTown = town({returnTo(Common::eReturnLobby::GoArena)});
const Ways known{
    {eArena_Window, {closeAll, lobby({enterArena}), fromTown}},
    {Quest_Arena,
     {QuestNaviSetting(eQuestNaviType::Arena), closeAll, expectArena, lobby({questArena}), fromTown, lobbyOrTown}}};
}
