#pragma once
#include <map>

#include "engine/object.h"
#include "engine/singleton.h"

class Clips;
struct DropKind;

// Whatever the events of a blow's clip can reach: a character, or an effect that strikes for one.
class IEffect : public Component {
public:
    virtual void Effect(int efcID) = 0;
    virtual void Hit(const std::string& TokenID) = 0;
};

// Makes the effects and missiles of the tables (content/tables/EffectData.txt, MissileData.txt).
class CEffectManager : public CSingleton<CEffectManager> {
public:
    // What has fallen and is still to be picked up (drops.h); the newest first.
    struct DropItemInfo {
        Ref<Object> Obj;
        int Value = 0;
        const DropKind* kind = nullptr;
    };
    std::vector<DropItemInfo> MemLastDropItem;

    // Null, and a log line, when something is missing. DelTime: milliseconds, in place of the table's when above 0.
    Object* Create(std::uint32_t efcID, Object* Dummy, float DelTime, int team);
    Object* CreateMissile(std::uint32_t efcID, Object* Dummy);

    // Templates, by their name in any case.
    const Object* LoadEffect(std::string_view name);  // a missing one is an error
    const Object* probe(std::string_view name);       // null without a word; a name is looked for once a battle
    const Object* probeBuff(std::string_view name, bool enemy);  // the enemies' "_e" forms first; then name, name_02
    const Clips* LoadAnimator(std::string_view name);
    void ALLDestroyAsset();  // the battle is over

private:
    struct Known {
        Ref<Object> found;
        bool missing = false, told = false;
    };
    Known& lookUp(std::string_view name);
    std::map<std::string, Known, std::less<>> MemEfcAsset;
};

// A copy of a template below a parent, at its origin and scale, for so many seconds of game time (0: it stays).
// Null when there is no template.
Object* spawnEffect(const Object* effect, Object& parent, float seconds = 0);
Object* spawnEffect(std::string_view name, Object& parent, float seconds = 0);  // through LoadEffect

// Turns a missile in the plane of the screen, so that it flies head first to a place of the world.
void aimAt(Object& missile, vec3 target);
