#pragma once
#include <list>

#include "battle/hud/floating_label.h"
#include "battle/hud/gauge.h"
#include "battle/rules/field.h"
#include "engine/camera.h"
#include "engine/singleton.h"

// Everything that floats over the field: gauges, numbers and names. Gauges read their values from their fighters.
class CBattleUIManager : public CSingleton<CBattleUIManager>, Holder {
public:
    void Update();
    void follow();  // called late in every frame, and again by cameras that move even later
    void Release();
    void show(bool on) { ensureRoot().show(on); }  // shows or hides everything
    void showTopBar(bool on);                      // only the soldiers' gauges, the numbers and the effects

    void CreateHP(CBattleChr& chr);  // visible while the figure is; a raid's boss has no gauge here
    void CreateWeaponHp(CBattleChr& weapon);
    void Delete(const CBattleChr& chr);

    void CreateDamage(CBattleChr& chr, Show::Number kind, int amount, float delay);
    void CreateBuffName(CBattleChr& chr, std::string_view name, Show::Name style, float delay = 0);
    void CreateSkillBoard(CBattleChr& chr, std::string_view skill);
    void CreateCountAttack(CBattleChr& chr);
    bool CreateUIEffect(CBattleChr& chr, std::string_view name);  // false: there is no effect of this name

    void SetSkillTile(CBattleChr& chr, int slot);  // marks the places that the skill would hit
    void CloseSkillTile();

private:
    class Follower;
    Object* top() const override { return root.get(); }
    Object& ensureRoot();
    Object& make(const char* layout, const Ref<Object>& parent);
    void write(CBattlePlaneControler& number, Show::Number kind, int amount);
    void CreateBlow(CBattlePlaneControler& sum, int amount, Colour colour);
    CBattlePlaneControler& addPlate(CBattleChr& chr, const char* layout, std::string_view text);
    Camera* activeCamera();
    FieldView view();

    Ref<Object> root;
    Ref<Object> MemHpBarTop = at("Top");
    Ref<Object> gaugeLayer = at("Top/Gauges"), numberLayer = at("Top/Numbers");
    Ref<Object> weaponLayer = at("Weapons"), wordLayer = at("Words");
    Ref<Camera> MemUICam;

    std::list<HPInfo> gauges;
    std::vector<CBattlePlaneControler> numbers;  // the newest first
    std::vector<CBattlePlaneControler> blows;    // single blows, which fly off beside their sum
    std::vector<CBattlePlaneControler> words;    // the oldest first
    std::map<std::int64_t, Ref<Object>> MemBuffUIEfcList;
};
inline CBattleUIManager& overlay() { return CBattleUIManager::GetInst(); }
