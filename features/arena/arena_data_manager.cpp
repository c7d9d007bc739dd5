#include "features/arena/arena_data_manager.h"

#include "player/soldier_data_manager.h"

void CArenaDataManager::MyDefFormationServerLoad(const ArenaDefence& board,
                                                 const std::vector<Defence_SoldierData>& soldiers) {
    using enum Common::eFormationSlot;
    auto& own = CSoldierDataManager::GetInst();
    auto& formation = own.GetFormation(ArenaAtt);
    formation = {};
    for (auto& soldier : soldiers)
        if (soldier.Place >= 0 && soldier.Place < std::ssize(formation)) formation[soldier.Place] = soldier.PK;
    if (!soldiers.empty() && board.User_BoardType >= 0 && board.User_BoardType < 3)
        own.SetFormationTap(ArenaAtt, static_cast<Common::eFormationTab>(board.User_BoardType));
}
