#include "features/soldier/upgrade_scene.h"

#include <glm/common.hpp>
#include <utility>

#include "app/sound_manager.h"
#include "battle/effects/effect_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "engine/clock.h"
#include "ui/window_manager.h"

namespace {
constexpr float metAt = 2.5f, darkestAt = 2.8f;
constexpr int gatheringSound = 6017, successSound = 6018, failureSound = 6003;

// In the order of UpgradeKind
constexpr const char* effectNames[] = {"hui-character-enchant01", "hui-character-enchant04", "hui-character-enchant03",
                                       "hui-character-enchant02", "hui-character-enchant05", "hui-character-enchant02"};

// Darkens a figure until only its outline is left, as if the light behind it grew. `share` runs from 0 to 1.
void backlight(Object* figure, float share) {
    auto* art = figure ? figure->child("Figure/Body/Art") : nullptr;
    if (!art) return;
    const auto towards = [&](float dark) { return static_cast<std::uint8_t>(glm::mix(255.f, dark, share)); };
    art->get<Picture>()->tint({towards(50), towards(50), towards(100)});
}

void play(Object* figure, std::string_view state) {
    if (auto* animator = figure ? figure->get<Animator>() : nullptr)
        if (animator->clip() != state) animator->play(state);
}
}

UpgradeScene* UpgradeScene::create(UpgradeKind operation, std::uint32_t first, std::uint32_t second,
                                   const Stair& stair) {
    auto* anchor = INGUIWinMgr::anchor(1);
    auto* placed = anchor ? spawnEffect(stair.name, *anchor) : nullptr;
    if (!placed) return nullptr;
    placed->layer(anchor->layer());
    placed->show(false);
    auto& scene = placed->add<UpgradeScene>();
    scene.stair = &stair;
    scene.operation = operation;
    scene.MemEffectcode = {first, second};
    return &scene;
}

void UpgradeScene::begin(std::uint32_t resultCode, int suc) {
    MemEffectSuc = suc;
    startDistance = right->place().x;
    first = placeFigure(MemEffectcode[0], MemEffectcode[1] ? *right : *middle);
    second = placeFigure(MemEffectcode[1], *left);
    result = placeFigure(resultCode, *middle);
    if (result) result->show(false);
    if (auto* gathering = spawnEffect(effectNames[static_cast<int>(operation)], *lights))
        gathering->get<Animator>()->speed(soldiersStair.revealedAt / stair->revealedAt);
    lights->layer(object().layer());
    show();
    FModManager::GetInst().PlaySoundUI(gatheringSound);
}

Object* UpgradeScene::placeFigure(std::uint32_t code, Object& place) {
    auto* figure = code ? CCharMngr::GetInst().LobbyCharCreate(code, 0, true) : nullptr;
    if (!figure) return nullptr;
    figure->moveTo(place);
    figure->layer(place.layer());
    return figure;
}

void UpgradeScene::update() {
    if (revealed) return;
    if (MemEfcTime >= stair->lightAt) light();
    if (MemEfcTime < stair->revealedAt)
        gather();
    else
        reveal();
    MemEfcTime += Clock::dt();
}

void UpgradeScene::gather() {
    const float dark = std::min(MemEfcTime / darkestAt, 1.f);
    for (auto* figure : {first.get(), second.get()}) backlight(figure, dark * dark);
    if (!second) return;
    const float x = startDistance * glm::mix(1.f, 0.1f, std::min(MemEfcTime / metAt, 1.f));
    right->place(x, right->place().y);
    left->place(-x, left->place().y);
    for (auto* figure : {first.get(), second.get()}) play(figure, MemEfcTime < metAt ? "Move" : "Idle");
}

void UpgradeScene::light() {
    if (std::exchange(lit, true)) return;
    if (auto* shine = spawnEffect(stair->light, *lights)) shine->layer(object().layer());
}

void UpgradeScene::reveal() {
    revealed = true;
    light();
    if (second) second->destroy();
    if (result) {
        if (first) first->destroy();
        result->show();
    } else if (first) {
        first->moveTo(*middle);
        backlight(first.get(), 0);
    }
}

void UpgradeScene::celebrate(int rank) {
    if (!revealed) reveal();
    MemEnchantEfcObj = CGUISoldierEnchantEffect::play(operation, rank, MemEffectSuc);
    const bool won = MemEffectSuc == 1;
    FModManager::GetInst().PlaySoundUI(won ? successSound : failureSound);
    auto* figure = first ? first.get() : result.get();
    if (!figure || !stair->cheers) return;
    figure->get<LobbyChr>()->SetAnimationState(won ? AniState::Victory : AniState::Tired);
    play(figure, won ? "Victory" : "Tired");
}

void UpgradeScene::destroyed() {
    if (MemEnchantEfcObj) MemEnchantEfcObj->destroy();
}
