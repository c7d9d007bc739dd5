#include "battle/engine/lobby_chr.h"

#include "app/sound_manager.h"
#include "engine/number.h"

void LobbyChr::awake() {
    answers("Voice", &LobbyChr::Voice);
    answers("Sound", &LobbyChr::Sound);
}

void LobbyChr::Init(Animator* animator, Object& model) {
    MemAnimator = animator;
    MemObj = &model;
    const auto dummy = std::ranges::find_if(model.children(), [](auto& child) {
        return !child->isDestroyed() && (child->name() == "Dummy" || child->name().starts_with("Dummy_"));
    });
    if (dummy == model.children().end()) return;
    MemCharDummy = dummy->get();
    MemID = MemCharDummy->child("Dummy_ID");
    MemDummyShadow = MemCharDummy->child("Bip01/Dummy_SHADOW");
    if (!MemDummyShadow) MemDummyShadow = MemCharDummy->child("Bip001/Dummy_SHADOW");
}

void LobbyChr::SetShadowObj(Object& shadow) {
    if (!MemCharDummy) return;
    MemShadow = &shadow;
    shadow.turn(0);
    shadow.moveTo(*MemCharDummy, Keep::world);
    shadow.place(vec3(0));
    shadow.scale(0.13f);
}

void LobbyChr::update() {
    if (MemShadow && MemDummyShadow) MemShadow->place(vec3(vec2(MemDummyShadow->place()), 0));
}

void LobbyChr::SetAnimationState(AniState state) {
    if (!MemAnimator) return;
    if (state == AniState::Damage && MemAnimator->number("State") == static_cast<int>(state))
        MemAnimator->play("Damage");  // hit again: restarts the clip
    else
        MemAnimator->set("State", static_cast<int>(state));
    if (state == AniState::Victory) Voice("");  // plays MemDropVoiceIdx, if it is set
}

void LobbyChr::Voice(const std::string& text) {
    if (MemDropVoiceIdx)
        FModManager::GetInst().PlaySoundEffect(MemDropVoiceIdx);
    else
        Sound(text);
}

void LobbyChr::Sound(const std::string& text) {
    if (const auto code = parseNumber<std::uint32_t>(text.substr(0, text.find(','))))
        FModManager::GetInst().PlaySoundEffect(*code);
}
