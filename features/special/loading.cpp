#include "features/special/loading.h"

#include "data/crusade.h"
#include "data/string_manager.h"
#include "features/special/burning_crusade_manager.h"

CFrameLoad_Opponent::Setup CFrameLoad_BurningCrusade::setup() const {
    constexpr int firstMapText = 2431;
    return {Common::eFormationSlot::HellDun, crusade().MemBCEnemyData.DuelUserSoldier,
            GetString(static_cast<int>(crusade().MemProgDun - Crusade::firstStage) + firstMapText),
            crusade().MemProgDun, Common::eSceneID::Frame_BurningCrusade};
}
