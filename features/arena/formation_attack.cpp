#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "features/formation/formation_base.h"

namespace {
// Arranges the team for the arena, and looks for opponents. Whether anybody stands in it is asked at the attack.
class CGUIArenaFormationAttack : public CGUIFormationBase {
public:
    CGUIArenaFormationAttack() : CGUIFormationBase({.slot = Common::eFormationSlot::ArenaAtt}) {}

private:
    void start() override { SendArenaFind(); }
    void marched() override { CArenaDataManager::loadBattle(); }
};

const WindowClass<CGUIArenaFormationAttack> known{"CGUIArenaFormationAttack"};
}
