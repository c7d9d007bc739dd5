#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "battle/engine/recruit.h"
#include "engine/object.h"
#include "engine/singleton.h"

class CBattleChr;
struct MercenaryBase;

// Creates the figures of soldiers and other fighters.
class CCharMngr : public CSingleton<CCharMngr> {
public:
    std::map<std::string, std::vector<std::int32_t>> MemPreLoadEfc;  // effects to preload, by figure name
    std::map<std::string, std::vector<std::int32_t>> MemPreLoadSnd;  // sounds to preload, by figure name

    // Models (content/include/figure.txt). Create adds one to the root of the scene; if that fails, it logs an error
    // and returns null. `variation` is the rank that it shows.
    std::map<std::string, Ref<Object>> MemChrAsset;  // templates by bundle name
    std::map<std::string, int> MemCharObjCnt;        // number of copies in screens outside the battle
    Object* Create(const std::string& resName, int variation);

    // Fighters. Each is created below a wrapper at its place, and added to the battle.
    CBattleChr* Create(const Recruit& recruit);
    void CreateSiege(std::uint32_t dataID, std::int64_t serID, int slot, int level);     // a weapon of the besiegers
    void CreateGarrison(std::uint32_t dataID, std::int64_t serID, int slot, int level);  // a weapon of the town

    void dismissAll();  // called when the battle ends

    // Models for screens outside the battle, which own them. In a window, scale `modelUnit` shows a model as large as
    // in a battle.
    static constexpr float modelUnit = 72;
    // A soldier or a siege weapon. `option`: 0 for the lobby, otherwise the town.
    Object* LobbyCharCreate(std::uint32_t dataID, int option, bool shadow);
    void LoadWeaponOBJ(std::uint32_t dataID);
    Object* CreateWeaponOBJ(std::uint32_t dataID) { return Create(std::to_string(dataID), 0); }
    static Object* addBlobShadow(Object& model, vec3 scale);  // replaces its own shadow by a blob at its feet
    static void showRank(Object* art, int rank);  // adds what the soldier in this picture wears at a rank; 0: nothing

    void DeleteCharAsset(const std::string& name);
    void DeleteUnUsingCharAsset(const MercenaryBase& mer);  // call when a display model is destroyed
    void DeleteUnusingCharAsset();                          // unloads all that are in no formation

    // Not called by the game:
    void CreateDoor(int level);  // adds the town's gate to the battle
    Object* TownCharCreate(std::uint32_t dataID, std::uint32_t serID);
    Object* TownUnitCreate(std::uint32_t unitCode, int index);
};
const MercenaryBase* recordOf(std::uint32_t code);  // null if there is none, which is logged
