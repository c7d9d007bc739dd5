#pragma once
#include <vector>

#include "engine/singleton.h"
#include "player/formation.h"
#include "player/friend_data.h"
#include "player/soldier_data_base.h"

// Another player whose soldier can be borrowed.
struct CBattleFriendData {
    CFriendData Memdata;
    bool MemUse = false;  // the player has chosen this soldier for the next battle
};

// Arranges formations automatically. It also provides the traveller: a made-up player whose soldier can be borrowed
// once a day.
class CAutoFomationMgr : public CSingleton<CAutoFomationMgr> {
public:
    using Soldiers = std::vector<SoldierPtr>;
    CAutoFomationMgr() { SetSampleFriend(); }

    // A formation of the best soldiers in the list. Each call uses the next of three patterns.
    Formation DungeonFomationSetting(const Soldiers& list);         // leaves a place for a friend's soldier
    Formation BurningCrusadeFomationSetting(const Soldiers& list);  // the same, without fallen soldiers
    Formation FomationSetting(const Soldiers& list);                // without a place for a friend's soldier
    int MemSelectIndex = 0;                                         // index of the next pattern

    Formation VevuveFomationSetting(const Soldiers& list);  // the best three by defence, then the best six by attack

    // Choose and place the siege engines for the attack, and those for the defence.
    static void AttackUnitFormationSetting();
    static void DefenceUnitFormationSetting();

    CBattleFriendData MemSampleFriend;  // the traveller
    void SetSampleFriend();             // sets the traveller's soldier for today
    bool MemSampleFriendUse = false;    // the traveller's soldier has been borrowed today
};
