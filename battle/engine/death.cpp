// How a fighter falls, what it drops, and how it is revived.
#include "battle/dungeon_run.h"
#include "battle/effects/drops.h"
#include "battle/effects/trigger_manager.h"
#include "battle/effects/warfare_formation.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/hud/overlay.h"
#include "battle/rules/formulas.h"
#include "battle/rules/life.h"
#include "data/stage_id.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/sound.h"
#include "engine/tween.h"
#include "player/game_setting_mgr.h"

using Common::eMapType;

namespace {
// Plays the tombstone's sound, once for all who fall in the same frame.
void playTombstoneSound(Object& tombstone) {
    static double last = -1;
    auto* bundle = Assets::builtin();
    if (!bundle || CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eEftSound) != 1) return;
    if (std::exchange(last, Clock::realNow()) != Clock::realNow())
        tombstone.add<Source>().play(bundle->share<SoundClip>("Sound/Tombstone_01"));
}

// Returns the kind of treasure that an enemy drops. Null: money, or an unknown kind, which is logged.
const DropKind* dropKindOf(std::uint32_t type, std::uint32_t code) {
    const auto* soldier = tables().GetMercenaryData(code);
    const auto* item = tables().GetItemData(code);
    switch (type) {
        case 0:
        case 12: return nullptr;
        case 1:
        case 11: return soldier && soldier->MemRank >= 4 ? &Drops::rareCard : &Drops::card;
        case 2:
        case 13: return item && item->Grade >= 4 ? &Drops::rareBox : &Drops::box;
        case 3: return item && static_cast<int>(item->Type) == 5 ? &Drops::jewel : &Drops::otherJewel;
        case 14: return &Drops::other;
        default: Log::error("an enemy drops nothing: its reward has the unknown type {}", type); return nullptr;
    }
}
}

void CBattleChr::CheckDie() {
    auto& field = battle();
    if (!Rules::shouldFall(field, *this)) return;
    Rules::fall(field, *this);
    overlay().Delete(*this);
    removeMarkers();
    switch (MemBattleInfo.TypeBattleObj) {
        using enum Common::eTypeBattleObj;
        case Weapon:
            spawnEffect("hfx-ui-explosion01", wrapper(), 5);
            cancelAction();
            SetAnimationState(AniState::Die);
            break;
        case Wall:
            if (std::exchange(field.MemWaveProc, true)) break;
            CWarfareFormation::GetInst().playFallCamera();
            field.MemNextWave = 4;  // beyond the last wave: the siege is won
            break;
        case Mercenary:
            if (!isRaidBoss()) {
                if (MemBoss) {
                    if (MemAnimator) MemAnimator->set("Boss", 1);
                    if (const auto& camera = director().MemCamGroup)
                        tween(*camera).shake(vec3(0.08f), 0.5f).after(0.42f);  // when it hits the ground
                }
                SetAnimationState(AniState::Die);
                MemNowAni = AniState::Die;  // even if the figure has no such clip
                if (!Rules::hasSurvivors(field, team())) field.pace.HideWin();
            } else if (field.MemNextWave == 0) {
                field.MemNextWave = field.MemNowWave + 1;
                field.runAt(0.05f);  // slow motion
            }
            break;
        case Castle: break;
    }
}

void CBattleChr::EndDieProc() {
    MemState = AniState::Dead;
    cancelAction();
    if (isSiegeWeapon() || isRaidBoss()) return;  // siege weapons and raid bosses stay where they fell
    show(false);
    if (willRevive()) return showRevivalEffect();
    if (battle().firstBattle) return;
    if (team() == Common::Ally) {
        MemTombstone = spawnEffect("hfx-ui-tomb-stone01", wrapper());
        if (MemTombstone) playTombstoneSound(*MemTombstone);
    } else if (!battle().is(eMapType::Arena) && !battle().is(eMapType::Tower) && !battle().is(eMapType::Dailly)) {
        dropLoot();
    }
}

// Ends its missiles and its action, since a hidden object isn't updated any more.
void CBattleChr::cancelAction() {
    for (auto& missile : std::exchange(MemMissileEfc, {}))
        if (missile) missile->destroy();
    if (acting()) endAction();
}

// An enemy that was revived drops nothing when it falls again. `money` is gold, or the code of the item or soldier that
// it carries.
void CBattleChr::dropLoot() {
    auto& status = MemChrStatus;
    const auto type = std::exchange(status.MemDropType, 0), money = std::exchange(status.MemMoney, 0);
    const vec3 here = object().worldPlace();
    if (const auto* kind = dropKindOf(type, money))
        Drops::drop(*kind, here);
    else if (type != 0 && type != 12)
        return;
    else if (std::exchange(status.MemEventPiece, false))
        Drops::drop(Drops::eventCoin, here,
                    static_cast<int>(
                        BattleText::value(BattleText::eventPieces + StageId::difficulty(dungeonRun().SelectDungeon))));
    else if (money)
        Drops::drop(Drops::gold, here, static_cast<int>(money));
}

void CBattleChr::showRevivalEffect() {
    if (MemTombstone) MemTombstone->destroy();
    if (!MemRevivalEfc && !alive()) MemRevivalEfc = spawnEffect("cfx-common@revival_ex", wrapper());
}

void CBattleChr::reappear() {
    if (MemTombstone) MemTombstone->destroy();
    if (auto* effect = std::exchange(MemRevivalEfc, {}).get()) {
        tween(*effect).fade(0, 0.3f).after(0.9f);
        effect->destroy(1.2f);
    }
    show();
    object().scale(0.3f);
    tween(object()).scale(vec3(1), 0.3f).ease(quadOut);
    play(AniState::Idle);
    overlay().CreateHP(*this);
}
