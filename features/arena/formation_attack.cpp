#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "features/formation/formation_base.h"

namespace {
// Arranges the arena team and leads to the list of opponents, which refuses an empty team.
class CGUIArenaFormationAttack : public CGUIFormationBase {
public:
    CGUIArenaFormationAttack() : CGUIFormationBase({.slot = Common::eFormationSlot::ArenaAtt}) {}

private:
    void start() override { SendArenaFind(); }
    void enterBattle() override { CArenaDataManager::loadBattle(); }
};

const WindowClass<CGUIArenaFormationAttack> known{"CGUIArenaFormationAttack"};
}
