#include "features/arena/arena_data_manager.h"
#include "features/arena/frame_arena.h"

static constexpr Versus sides{"CGUIBattleReady_BattleStartFX"};

void CFrameLoad_Arena::Initialize() { sides.open(); }

void CFrameLoad_Arena::step() {
    bool done = true;
    switch (MemLoadState) {
        case 0: done = sides.hasOpened(); break;
        case 1:
            addFormation(Common::eFormationSlot::ArenaAtt);
            for (auto& enemy : arena().GetMatchList().DuelUserSoldier)
                if (enemy.SoldierPK > 0) add(enemy.SoldierCode);
            break;
        case 2: loadAll(); break;
        case 3:
            if (auto* map = placeMap("Map_DG_Arena")) {
                applyMapLight(*map);
                map->place(vec3(0));
            }
            break;
        case 4: sides.close(); break;
        case 5: done = sides.hasClosed(); break;
        default: return goTo(Common::eSceneID::Frame_Arena);
    }
    SelectProgressBar(static_cast<float>(MemLoadState += done) / 5);
}
