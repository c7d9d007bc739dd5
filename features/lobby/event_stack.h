#pragma once
#include <vector>

#include "engine/singleton.h"

namespace Common {
enum class eReturnLobby;
// Popups that the lobby shows by itself. Some are only ever reported as finished.
enum class eEventStack {
    None,
    Attendance,
    PlayerLevelUp,
    TownEnter,
    DailyDungeon,
    DestinyTower,
    ArenaDefencInfo,
    HellDungeon,
    SiegeDefencInfo,
    Panther,
    RaidBoss,
    QuestComplete = 2001,
    Packeage_FirstConnent,
    Packeage_RunPack,
    Packeage_UserLevel,
    Packeage_NewUserPack,
    Guild,
    ReturnUser,
    NewUser,
    Tutorial_Area2,
    Tutorial_VevuveTower,
    Capter_Easy,
    Capter_Normal,
    Capter_Hard
};
}

// The popups that are due when the player comes to the lobby: shown one at a time, and only while nothing else is open
// and no lesson runs. Behind them the player comes to where they wanted to go.
// What was not shown waits for the next visit.
class INGUIEventStack : public CSingleton<INGUIEventStack> {
public:
    using eEventStack = Common::eEventStack;

    bool FristPowerON = false;  // a login has just ended: the offers to newcomers are looked at once

    void ChackLobbyOpenStack();                                            // collects what is due
    void Update();                                                         // shows the next one, when it is time
    void ProgressEndEventStack(eEventStack Type);                          // a popup is over
    bool EventStackState() const { return StackProgressState; }            // one of them shows
    bool leadsOn() const { return afterwards != Common::eReturnLobby{}; }  // to a screen that the player has chosen

    std::vector<eEventStack> MemFirstStackList;  // attendance, offers, cleared chapters, a beast
    std::vector<eEventStack> MemThirdStackList;  // finished quests, which wait for all of these

private:
    void checkNewcomer();
    void checkAttendance();
    void checkQuests();
    void checkChapters();
    void add(std::vector<eEventStack>& list, eEventStack Type);
    void serve(eEventStack Type);

    bool StackProgressState = false;
    Common::eReturnLobby afterwards{};  // where the player wanted to go: behind the first list
};
