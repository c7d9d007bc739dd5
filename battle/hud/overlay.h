#pragma once
#include "battle/rules/field.h"
#include "engine/log.h"
#include "engine/object.h"
#include "engine/singleton.h"

class CBattleChr;

// What floats over the field: gauges, numbers and names. A gauge reads hit points and shield from its fighter.
class CBattleUIManager : public CSingleton<CBattleUIManager> {
public:
    void Update() { notBuiltYet("gauges and numbers"); }
    void Release() {}
    void show(bool) {}  // all of it
    Object* MemAnchorCen() const { return nullptr; }

    void CreateHP(CBattleChr&) {}
    void CreateWeaponHp(CBattleChr&) {}
    void showGauge(const CBattleChr&, bool) {}  // a cut-in hides the bystanders
    void showTopBar(bool) {}
    void Delete(const CBattleChr&) {}

    void CreateDamage(CBattleChr&, Show::Number, int /*amount*/, float /*delay*/) {}
    void CreateBuffName(CBattleChr&, std::string_view, Show::Name) {}
    void CreateSkillBoard(CBattleChr&, std::string_view /*skill*/) {}
    void CreateCountAttack(CBattleChr&) {}
    bool CreateUIEffect(CBattleChr&, std::string_view) { return false; }  // false: there is none of this name

    void SetSkillTile(CBattleChr&, int /*slot*/) {}
    void CloseSkillTile() {}
    void StartExpEffect() {}
};
