#include "features/arena/arena_data_manager.h"
#include "features/formation/formation_base.h"
#include "features/special/requests.h"
#include "net/notice.h"

namespace {
// Lets the player arrange the nine soldiers that climb Vevuve's tower.
class CGUIVevuveFormation : public CGUIFormationBase {
public:
    CGUIVevuveFormation()
        : CGUIFormationBase({.slot = Common::eFormationSlot::VevuveBattleAtt,
                             .limit = 9,
                             .automatic = &CAutoFomationMgr::VevuveFomationSetting,
                             .lines = FormationKind::Lines::none,
                             .marksByAlpha = true}) {}

private:
    void start() override {
        if (!checkTeamSize()) return;
        const std::vector<std::int64_t> team(formation().begin(), formation().end());
        if (std::ranges::count(team, 0)) return void(notice(838, 2924));  // every place has to be filled
        VevuveTowerStart(team);
    }

    // The tower has no battle of its own, so this loads the arena's. The stand-in server always refuses the start.
    void enterBattle() override { CArenaDataManager::loadBattle(); }
};
const WindowClass<CGUIVevuveFormation> known{"CGUIVevuveFormation"};
}
