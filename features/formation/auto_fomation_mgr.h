#pragma once
#include <vector>

#include "engine/singleton.h"
#include "player/formation.h"
#include "player/friend_data.h"
#include "player/soldier_data_base.h"

// Somebody whose soldier can be borrowed.
struct CBattleFriendData {
    CFriendData Memdata;
    bool MemUse = false;  // the one that is chosen
};

// Chooses a formation for the player, and lends a friend once a day.
class CAutoFomationMgr : public CSingleton<CAutoFomationMgr> {
public:
    using Soldiers = std::vector<SoldierPtr>;
    CAutoFomationMgr() { SetSampleFriend(); }

    // The best of the list, in the next of three patterns.
    Formation DungeonFomationSetting(const Soldiers& list);         // with a place for the friend
    Formation BurningCrusadeFomationSetting(const Soldiers& list);  // the same without the fallen
    Formation FomationSetting(const Soldiers& list);                // without that place
    int MemSelectIndex = 0;                                         // the pattern that comes next

    Formation VevuveFomationSetting(const Soldiers& list);  // the three toughest in front, then the six strongest

    // The siege weapons that go with the formation.
    static void AttackUnitFormationSetting();
    static void DefenceUnitFormationSetting();

    CBattleFriendData MemSampleFriend;
    void SetSampleFriend();           // today's
    bool MemSampleFriendUse = false;  // it was there today
};
