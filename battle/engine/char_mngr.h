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

// The one place where soldiers become figures.
class CCharMngr : public CSingleton<CCharMngr> {
public:
    std::map<std::string, std::vector<std::int32_t>> MemPreLoadEfc;  // the effects that a figure shows
    std::map<std::string, std::vector<std::int32_t>> MemPreLoadSnd;  // the sounds that a figure makes

    // Models (content/include/figure.txt). A new one stands at the top of the scene; null, and a log line, when it
    // can't be made. Each has one look, so a variation changes nothing.
    std::map<std::string, Ref<Object>> MemChrAsset;  // templates by the name of their bundle
    std::map<std::string, int> MemCharObjCnt;        // how many of each the screens have made
    Object* Create(const std::string& resName, int variation);

    // Fighters: each stands below a wrapper at its place, and on the battle's roster.
    CBattleChr* Create(const Recruit& recruit);
    void CreateSiege(std::uint32_t dataID, std::int64_t serID, int slot, int level);     // a weapon of the besiegers
    void CreateGarrison(std::uint32_t dataID, std::int64_t serID, int slot, int level);  // one of the town
    void CreateDoor(int level);
    void dismissAll();  // the battle is over

    // For screens outside the battle; they own what they get. Below a window, scale `modelUnit` is the battle's size.
    static constexpr float modelUnit = 72;
    // A soldier or a siege engine. Option 0: lobby; else town.
    Object* LobbyCharCreate(std::uint32_t dataID, int option, bool shadow);
    Object* TownCharCreate(std::uint32_t dataID, std::uint32_t serID);
    Object* TownUnitCreate(std::uint32_t unitCode, int index);
    void LoadWeaponOBJ(std::uint32_t dataID);
    Object* CreateWeaponOBJ(std::uint32_t dataID) { return Create(std::to_string(dataID), 0); }
    static Object* addBlobShadow(Object& model, vec3 scale);  // at its feet, in place of its own

    void DeleteCharAsset(const std::string& name);
    void DeleteUnUsingCharAsset(const MercenaryBase& mer);  // one of its display models has gone
    void DeleteUnusingCharAsset();                          // all that stand in no formation
};
const MercenaryBase* recordOf(std::uint32_t code);  // null, and logged, when there is none
