#pragma once
#include "data/soldier_tables.h"
#include "engine/log.h"
#include "engine/singleton.h"
#include "net/server_manager.h"

// What players have written about a soldier.
class CSoldierBoardManager : public CSingleton<CSoldierBoardManager> {
public:
    // Asks for its posts. The answer opens the board.
    void visit(const MercenaryBase& soldier) {
        notBuiltYet("telling the window of the comment board its soldier");
        ServerManager::GetInst().SendSoldierBoardData(soldier.MemBoardNum, 1);
    }
};
