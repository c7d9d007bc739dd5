#include "features/arena/arena_data_manager.h"

#include "app/time_manager.h"
#include "data/player_tables.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

bool CArenaDataManager::ChackAreanInitTime() const {
    return CPlayerManager::GetInst().unlocked(Common::eContent::Arena) &&
           CTimeManager::GetInst().GetNowTime().timeOfDay().hours().count() == 0;
}

bool CArenaDataManager::ChackWarfareInitTime() const {
    return ChackAreanInitTime() && CTimeManager::GetInst().GetNowTime().weekday() == std::chrono::Monday;
}

bool CArenaDataManager::ChackBattle() const {
    return !ChackAreanInitTime() && CPlayerManager::GetInst().unlocked(Common::eContent::Arena) &&
           MemArenaData.AtkCount != 0;
}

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
