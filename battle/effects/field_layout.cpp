#include "battle/effects/field_layout.h"

#include "battle/effects/effect_manager.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "engine/world.h"

namespace {
FieldLayout* latest = nullptr;

const char* markerName(bool covered) { return covered ? "sfx-ui@target6" : "sfx-ui@target14"; }
}

FieldLayout::~FieldLayout() {
    if (latest == this) latest = nullptr;
}

FieldLayout& FieldLayout::current() { return latest ? *latest : CBattleFormation::GetInst(); }

void FieldLayout::Init() {
    latest = this;
    DelTargeting();
    find();
}

Object& FieldLayout::part(const std::string& path) const {
    if (auto* found = MemFormation ? MemFormation->child(path) : nullptr) return *found;
    Log::error("the scene's formation has no object \"{}\"", path);
    return detail::dummyObject();
}

const Object* FieldLayout::marker(bool covered) const {
    return CEffectManager::GetInst().LoadEffect(markerName(covered));
}
Colour FieldLayout::markerColour(bool attacked) const {
    return attacked ? Colour{253, 50, 50, 120} : Colour{85, 168, 255, 170};
}

void FieldLayout::CreateTargeting(const Selection& select, int area, int team) {
    const Object* marked = nullptr;
    for (int position = 0; position < 9; ++position) {
        const int chosen = select[position];
        const bool covered = chosen != -1;
        if (!covered && area == 100) continue;
        auto& place = anchor(team, position);
        if (std::exchange(marked, &place) == &place) continue;  // a raid's boss has the same place for all nine
        auto* made = spawnEffect(marker(covered), place);
        if (!made) continue;
        MemTargetingObjs.push_back(made);
        made->scale(markerSize(team));
        if (auto* plane = made->find<Picture>()) plane->tint(markerColour(covered ? chosen == 1 : area == 1));
    }
}

void FieldLayout::DelTargeting() {
    for (auto& one : std::exchange(MemTargetingObjs, {}))
        if (one) one->destroy();
}

void CBattleFormation::find() {
    MemFormation = World::find("FormationSetting");
    MemAlly = {&part("Ally"), &part("Ally_2")};
    MemEnemy = {&part("Enemy"), &part("Enemy_2")};
    MemEfcCenter = &part("Center");
}

vec3 CBattleFormation::entry(int team, int position) const {
    return part((team ? "Enemy_2/" : "Ally_2/") + slot(position)).worldPlace();
}

void CBattleFormation::SetWavePosition(int wave) {
    if (wave < 0 || wave + 1 >= std::ssize(MemWaveFormAlly))
        return Log::error("the formation has no places for wave {}", wave + 1);
    std::vector<std::pair<Object*, vec3>> allies;
    for (int position = 0; position < 9; ++position)
        for (auto& wrapper : anchor(0, position).children()) allies.emplace_back(wrapper.get(), wrapper->worldPlace());

    const float before = MemWaveFormAlly[wave] * MemMoveLen, here = MemWaveFormAlly[wave + 1] * MemMoveLen;
    const auto put = [](Object& group, float x) { group.place(x, group.place().y); };
    put(*MemAlly[0], here - 0.7f);
    put(*MemAlly[1], before - 0.7f);
    put(*MemEnemy[0], here + 0.7f);
    put(*MemEfcCenter, here - 0.7f);
    for (auto [wrapper, oldPlace] : allies) wrapper->worldPlace(oldPlace);
}

void CRaidFormation::find() {
    MemFormation = World::find("FormationSetting_1(Clone)");
    MemEndLight = World::find("Directional light");
    if (MemEndLight) MemEndLight->show(false);
}

const Object* CRaidFormation::marker(bool covered) const {
    return Assets::builtin<Object>(std::string("Effect/05. ui/") + markerName(covered));
}
Colour CRaidFormation::markerColour(bool attacked) const {
    return attacked ? Colour{255, 15, 15} : Colour{49, 83, 255};
}
