#include "battle/effects/drops.h"

#include "battle/effects/effect_manager.h"
#include "battle/effects/field_layout.h"
#include "engine/animator.h"

namespace {
Object* putOnField(const char* name, vec3 place, float seconds) {
    auto* made = spawnEffect(name, *FieldLayout::current().MemFormation, seconds);
    if (made) made->worldPlace(place);
    return made;
}
}

void Drops::drop(const DropKind& kind, vec3 place, int value) {
    auto& all = CEffectManager::GetInst().MemLastDropItem;
    if (auto* made = putOnField(kind.name, place, 0)) all.insert(all.begin(), {made, value, &kind});
}

const DropKind* Drops::finishFirst() {
    auto& all = CEffectManager::GetInst().MemLastDropItem;
    if (all.empty()) return nullptr;
    const auto first = all.front();
    if (first.Obj) {
        const auto* falling = first.Obj->find<Animator>();
        if (!first.kind->end || (falling && falling->progress() < 0.9f)) return nullptr;
    }
    all.erase(all.begin());
    if (!first.Obj) return nullptr;
    putOnField(first.kind->end, first.Obj->worldPlace(), 5);
    first.Obj->destroy();
    return first.kind;
}
