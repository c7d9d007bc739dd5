#pragma once
#include "app/asset_bundle.h"
#include "app/define.h"
#include "battle/effects/effect_manager.h"
#include "battle/effects/field_layout.h"
#include "battle/effects/trigger_manager.h"
#include "tests/game/scene.h"

// The scene of a battle with its cameras and places, but without fighters.
class EmptyField : public Scene {
protected:
    CBattleFormation& field = CBattleFormation::GetInst();
    CTriggerManager& director = CTriggerManager::GetInst();
    CEffectManager& effects = CEffectManager::GetInst();

    EmptyField() {
        Define::BATTLE_CAM_BASE_SIZE = 1;
        leave();
        for (auto& part : Assets::builtin<Object>("scenes/battle")->children()) {
            auto& made = part->copy(World::root());
            made.place(part->place());
            made.turn(part->turn());
            made.scale(part->scale());
        }
        field.Init();
        director.Init();
    }
    ~EmptyField() override {
        effects.MemLastDropItem.clear();
        effects.ALLDestroyAsset();
    }

    void advance(float seconds) {
        for (int i = 0; i < std::lround(seconds * 30); ++i) {
            director.Update();
            World::step(1 / 30.f);
        }
    }
    vec2 onScreen(const Object& object) const { return director.MemCamChr->toScreen(object.worldPlace()); }
};
