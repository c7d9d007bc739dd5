#pragma once
#include <map>

#include "engine/object.h"
#include "engine/singleton.h"

class Clips;
struct DropKind;

// Receives the events of an attack's clips. Fighters implement it, and area effects that hit on their behalf.
class IEffect : public Component {
public:
    virtual void Effect(int efcID) = 0;
    virtual void Hit(const std::string& TokenID) = 0;
};

// Creates the effects and missiles of content/tables/EffectData.txt and MissileData.txt.
class CEffectManager : public CSingleton<CEffectManager> {
public:
    // Drops that lie on the field (drops.h), the newest first.
    struct DropItemInfo {
        Ref<Object> Obj;
        int Value = 0;
        const DropKind* kind = nullptr;
    };
    std::vector<DropItemInfo> MemLastDropItem;

    // These return null if anything is missing, and log it. DelTime: lifetime in milliseconds; 0: the table's.
    Object* Create(std::uint32_t efcID, Object* Dummy, float DelTime, int team);
    Object* CreateMissile(std::uint32_t efcID, Object* Dummy);

    // Templates. Upper and lower case in the name don't matter.
    const Object* LoadEffect(std::string_view name);  // logs an error if it is missing
    const Object* findEffect(std::string_view name);  // logs nothing; searches for each name once a battle
    // Tries name_e and name_e_02 for an enemy, then name and name_02.
    const Object* findBuffEffect(std::string_view name, bool enemy);
    void ALLDestroyAsset();  // called when the battle ends

    // Not called by the game:
    const Clips* LoadAnimator(std::string_view name);

private:
    struct CachedEffect {
        Ref<Object> effect;
        bool missing = false, logged = false;
    };
    CachedEffect& lookUp(std::string_view name);
    std::map<std::string, CachedEffect, std::less<>> MemEfcAsset;
};

// Adds a copy of a template to `parent`, at its origin. The copy is destroyed after this many seconds of game time; 0:
// never. Returns null if the template is null.
Object* spawnEffect(const Object* effect, Object& parent, float seconds = 0);
Object* spawnEffect(std::string_view name, Object& parent, float seconds = 0);  // finds the template by LoadEffect

// Rotates a missile in the plane of the screen, so that it flies head first towards a place in world space.
void aimAt(Object& missile, vec3 target);
