#include "battle/engine/presentation.h"

#include "app/asset_bundle.h"
#include "app/sound_manager.h"
#include "battle/effects/field_layout.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "engine/tween.h"
#include "player/game_setting_mgr.h"
#include "ui/window_manager.h"

namespace {
constexpr float sceneSeconds = 1.733f;

void playVoice(std::int32_t voice) {
    if (voice > 0) FModManager::GetInst().PlaySoundEffect(voice);
}

Object* showOverField(const Object* effect, float seconds) {
    auto* anchor = INGUIWinMgr::anchor(4);
    return anchor ? spawnEffect(effect, *anchor, seconds) : nullptr;
}

// Shows a large scene with the caster's face and the skill's name. False: the caster has no face picture.
bool showScene(const CBattleChr& caster, const Object* effect) {
    const auto face = caster.record->MemFaceImgName;
    auto* scene = face.empty() || face == "null" ? nullptr : showOverField(effect, sceneSeconds);
    if (!scene) return false;
    FModManager::GetInst().PlaySoundEffect(6056);
    Ref<Picture>(Ref<Object>(scene->child("scene/skill_critical_scene/character")))->name(face);
    Ref<Label>(Ref<Object>(scene->child("scene/skill_critical_scene/name_text")))
        ->text(caster.currentSkill()->row->SkillName.localized());
    return true;
}

// Shows the cut-in for a moment of game time, so that it disappears when the halted battle resumes.
bool showCutIn(const CBattleChr& caster) {
    const auto& skill = *caster.currentSkill()->row;
    auto* cutIn = showOverField(CLoadAssetBundle::GetInstance().LoadUI("cfx-ui@skill_cutin"), 0.01f);
    if (!cutIn) return false;
    Ref<Label>(Ref<Object>(cutIn->child("dummy/side/label/label")))->text(skill.SkillName.localized());
    Ref<Label>(Ref<Object>(cutIn->child("dummy/side/label_02/dummy/label")))->text(skill.SkillTalk.localized());
    if (auto* holder = cutIn->child("dummy/char"))
        if (auto* picture = spawnEffect(CEffectManager::GetInst().findEffect(skill.Prefab_Name), *holder)) {
            CCharMngr::showRank(picture->child("Face"), caster.record->MemVariation);
            picture->place(skill.Prefab_Pos);
            picture->scale(skill.Prefab_Scale);
        }
    playVoice(skill.Talk_Voice);
    return true;
}

Routine startAfter(Ref<CBattleChr> caster, float wait, bool halted) {
    if (halted) {
        battle().halt(CBattleManager::cutIn, true);
        co_await realSeconds(wait);
        battle().halt(CBattleManager::cutIn, false);
    } else {
        co_await seconds(wait);
    }
    caster->ReserveSkill();
}
}

void presentSkill(CBattleChr& caster) {
    const auto& skill = *caster.currentSkill()->row;
    float wait = 0.5f;
    bool halted = false;
    if (caster.isRaidBoss()) {
        const auto* name = caster.skillSlot == 3 ? "jfx-raid@skill_scene_02" : "jfx-raid@skill_scene_01";
        if (showScene(caster, CEffectManager::GetInst().LoadEffect(name))) wait = sceneSeconds;
    } else if (caster.team() == Common::Ally && caster.critical()) {
        if (showScene(caster, CLoadAssetBundle::GetInstance().LoadUI("jfx-skill@critical_scene"))) {
            wait = sceneSeconds;
            playVoice(skill.Skill_Voidce);
        }
    } else if (caster.team() == Common::Ally &&
               CGameSettingMgr::GetGameSettingValue(Common::eGameSettingType::eCamera) == 1) {
        if ((halted = showCutIn(caster))) wait = 1;
    }

    if (auto* glow = spawnEffect("sfx-common@highlight", *FieldLayout::current().MemFormation, 1))
        glow->worldPlace((caster.dummy("Dummy_ID").worldPlace() + caster.dummy("Dummy_R").worldPlace()) / 2.f);
    auto growth = tween(caster.object());
    growth.scale(vec3(caster.isRaidBoss() ? 1 : CBattleManager::MemCharSize), wait);
    if (halted) growth.real();
    caster.Component::start(startAfter(&caster, wait, halted));
}
