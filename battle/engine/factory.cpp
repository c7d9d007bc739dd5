// Creates the fighters of a battle.
#include "app/asset_bundle.h"
#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/scene_components.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/frame_battle.h"
#include "battle/engine/outfitter.h"
#include "battle/hud/overlay.h"
#include "battle/hud/warfare_control.h"
#include "data/tables.h"
#include "player/game_setting_mgr.h"
#include "player/soldier_data_manager.h"

using Common::eMapType;
using Common::eTypeBattleObj;

namespace {
constexpr int firstWeaponPlace = 9;
constexpr float unbreakableBonus = 100000;  // additional hit points for siege weapons and gates that must not break

// Enemies have a monster's growth, except in the arena and in sieges.
bool isMonster(const Recruit& recruit) {
    return recruit.team == Common::Enemy && !battle().is(eMapType::Arena) && !battle().isSiege();
}

CBattleChr& createFighter(Object& model, const MercenaryBase& record, const Recruit& recruit, eTypeBattleObj kind,
                          int anchor) {
    auto& wrapper = FieldLayout::current().anchor(recruit.team, anchor).create(std::string(record.MemEName));
    wrapper.add<Standing>();
    model.moveTo(wrapper);
    model.place(vec3(0));
    wrapper.layer(recruit.team == Common::Ally ? "Player" : "Enemy");

    auto& made = model.add<CBattleChr>();
    made.MemPkID = recruit.key;
    made.record = &record;
    made.MemCreateWave = recruit.wave;
    made.MemBattleInfo = {.AllyType = recruit.team, .TypeBattleObj = kind, .FormationPos = recruit.place};
    made.MemChrStatus = {.MemDataID = recruit.code, .MemLV = recruit.enchant, .MemLV2 = recruit.level};
    made.baseAttack = CSoldierDataManager::GetSoldierAttack(record, recruit.enchant, recruit.level, isMonster(recruit));
    made.baseDefence =
        CSoldierDataManager::GetSoldierDefence(record, recruit.enchant, recruit.level, isMonster(recruit));
    battle().enter(made);
    return made;
}

void setStrength(Fighter& fighter, float hp, float attack, float defence) {
    auto& status = fighter.MemChrStatus;
    status.MemOldHp = status.MemHp = status.MemMaxHp = hp;
    status.MemAtk = attack;
    status.MemDef = defence;
}

// Scale of a monster: the stage's first boss is larger than others of its kind.
float sizeOf(std::uint32_t code) {
    if (battle().MemBattleType > eMapType::Tower && !battle().is(eMapType::Guild) && !battle().is(eMapType::Event))
        return 1;
    for (auto* row : tables().GetDungeonData(dungeonRun().SelectDungeon))
        if (row->MemBoss == 1 || row->MemHell == 1)
            return std::cmp_equal(row->MemMonsterCode, code) && row->BossSize > 0 ? row->BossSize : 1;
    return 1;
}

CBattleChr* createWeapon(const Recruit& recruit, int slot, float bonus) {
    const auto* record = recordOf(recruit.code);
    auto* model = record ? CCharMngr::GetInst().CreateWeaponOBJ(recruit.code) : nullptr;
    if (!model) return nullptr;
    auto& weapon = createFighter(*model, *record, recruit, eTypeBattleObj::Weapon, firstWeaponPlace + slot);
    battle().MemFormationWeapon[recruit.team].at(slot) = &weapon;
    CCharMngr::addBlobShadow(*model, {0.15f, 0.07f, 0.15f});  // small, since the edge of a wall is narrow
    learnSkills(weapon);
    const auto stats = tables().GetTownUnitState(recruit.code, recruit.enchant);
    weapon.baseAttack = static_cast<float>(stats.UnitAtt);
    weapon.baseDefence = static_cast<float>(stats.UnitDef);
    setStrength(weapon, static_cast<float>(stats.UnitHP) + bonus, weapon.baseAttack, weapon.baseDefence);
    return &weapon;
}

Common::eTeamType besiegers() { return IFrameBattle::current()->mode().besiegers; }
}

Recruit Recruit::ownSoldier(const CSoldierDataBase& soldier, int place) {
    return {soldier.MemMercenaryBase->MemCode,
            soldier.MemServerId,
            Common::Ally,
            place,
            soldier.MemLevel,
            soldier.MemLevel2};
}

Recruit Recruit::friendSoldier(const CFriendData& lender, int place) {
    return {static_cast<std::uint32_t>(lender.LeaderCode),
            Define::FRIEND,
            Common::Ally,
            place,
            lender.LeaderLevel,
            lender.LeaderLevel2};
}

CBattleChr* CCharMngr::Create(const Recruit& recruit) {
    using Soldiers = CSoldierDataManager;
    const auto* record = recordOf(recruit.code);
    if (!record) return nullptr;
    const std::string name(record->MemEName);
    if (!MemChrAsset.contains(name)) CLoadAssetbundle_Chr::Load(name);  // the loading screen hasn't loaded it
    auto* model = Create(name, record->MemVariation);
    if (!model) return nullptr;
    auto& made = createFighter(*model, *record, recruit, eTypeBattleObj::Mercenary, recruit.place);
    made.wrapper().worldPlace(FieldLayout::current().entry(recruit.team, recruit.place));
    if (recruit.team == Common::Enemy) made.wrapper().scale(sizeOf(recruit.code));
    const int shadows = CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eShadow);
    if (FieldLayout::current().large())
        addBlobShadow(*model, vec3(0.14f));  // it scales with its figure, also with a boss
    else if (shadows == 2)
        addBlobShadow(*model, {0.1f, 0.1f, 0.14f});
    else if (auto* own = model->child("Figure/Shadow"))
        own->show(shadows == 1);

    outfit(made);
    const float hp = Soldiers::GetSoldierMaxHp(*record, recruit.enchant, recruit.level, isMonster(recruit));
    setStrength(made, (hp + made.outfit.Hp) * made.outfit.HpFormtPer, made.baseAttack, made.baseDefence);
    auto& status = made.MemChrStatus;
    status.MemOldHp = status.MemHp = recruit.hp != 0 ? recruit.hp : status.MemMaxHp * recruit.share;
    overlay().CreateHP(made);
    return &made;
}

void CCharMngr::CreateSiege(std::uint32_t dataID, std::int64_t serID, int slot, int level) {
    const float bonus = battle().MemIntroBattle || battle().MemInvincible ? unbreakableBonus : 0;
    auto* weapon = createWeapon({dataID, serID, besiegers(), slot, level}, slot, bonus);
    if (!weapon) return;
    weapon->wrapper().worldPlace(FieldLayout::current().entry(besiegers(), firstWeaponPlace + slot));
    CGUIWarfareControl::GetInst().MemAllyWPSumMaxHP += weapon->MemChrStatus.MemHp;
    overlay().CreateWeaponHp(*weapon);
}

void CCharMngr::CreateGarrison(std::uint32_t dataID, std::int64_t serID, int slot, int level) {
    const float bonus = battle().MemIntroBattle ? unbreakableBonus : 0;
    if (const auto* weapon = createWeapon({dataID, serID, other(besiegers()), slot + 1, level}, slot, bonus))
        CGUIWarfareControl::GetInst().MemEnmWPSumMaxHP += weapon->MemChrStatus.MemMaxHp - bonus;
}

void CCharMngr::dismissAll() {
    for (auto* one : std::exchange(battle().MemCharData, {})) {
        auto& leaving = CBattleChr::of(*one);
        for (auto& missile : leaving.MemMissileEfc)
            if (missile) missile->destroy();
        leaving.wrapper().destroy();
        const auto model =
            one->isSoldier() ? std::string(one->record->MemEName) : std::to_string(one->MemChrStatus.MemDataID);
        if (MemChrAsset.erase(model)) CLoadAssetBundle::GetInstance().DestroyAsset(model);
    }
}

// Not called by the game

void CCharMngr::CreateDoor(int level) {
    const auto* row = tables().GetSiegeInfo(level);
    if (!row) return Log::error("the town gets no gate: the table siegeinfo has no level {}", level);
    auto& door = FieldLayout::current().MemFormation->create("Door");
    auto& dummies = door.create("Dummy_Door");
    dummies.create("Dummy_ID").place(0, 7);
    dummies.create("Dummy_DAMAGE").place(-1, 2);
    dummies.create("Dummy_R");
    auto& gate =
        createFighter(door, Fighter::emptyRecord, {.key = Define::PK_DOOR, .team = Common::Enemy, .enchant = level},
                      eTypeBattleObj::Wall, firstWeaponPlace);
    battle().MemFormationWeapon[Common::Enemy][0] = &gate;
    setStrength(gate, static_cast<float>(row->GateHp) + (battle().MemIntroBattle ? unbreakableBonus : 0), 0,
                static_cast<float>(row->GateDef));
    CGUIWarfareControl::GetInst().MemEnmWPSumMaxHP += static_cast<float>(row->GateHp);
}
