#include "battle/hud/banners.h"

#include "app/asset_bundle.h"
#include "app/sound_manager.h"
#include "battle/effects/effect_manager.h"
#include "battle/engine/battle_manager.h"
#include "battle/hud/battle_hud.h"
#include "engine/animator.h"
#include "engine/clock.h"
#include "ui/window_manager.h"

namespace {
constexpr ResidentBanner::Kind boss{
    []() -> const Object* { return CLoadAssetBundle::GetInstance().LoadUI("sfx-ui@boss"); }},
    stageClear{[] { return CEffectManager::GetInst().LoadEffect("hui-stageclear02"); }, 2.5f},
    skillName{[]() -> const Object* { return Assets::builtin<Object>("Prefab/BMSkill"); }, 0.2f};

Object* showBanner(const Object* layout) {
    auto* anchor = INGUIWinMgr::anchor(5);
    return anchor ? spawnEffect(layout, *anchor) : nullptr;
}

bool isPlaying(const Object* banner) {
    const auto* animator = banner ? banner->find<Animator>() : nullptr;
    return animator && animator->progress() < 1;
}

void setBannerText(Object* banner, std::string_view path, std::string_view text) {
    if (auto* label = banner ? banner->child(path) : nullptr) label->get<Label>()->text(text);
}
}

void SpawnedBanner::Play() {
    shown->destroy();
    shown = showBanner(CEffectManager::GetInst().LoadEffect(effect));
    setBannerText(shown.get(), "dummy/count", fmt::format("{:02}", std::min(battle().MemNowTurn + 1, 99)));
    FModManager::GetInst().PlaySoundEffect(6006);
}

bool SpawnedBanner::IsPlay() const {
    if (!isPlaying(shown.get())) shown->destroy();
    return bool(shown);
}

void CBMBattleStart::PlayBattleStart() {
    if (!battle().isSiege()) battleStart.Play();
}

// Showing the banner restarts its clip.
void ResidentBanner::begin() {
    if (!MemAniObj) MemAniObj = showBanner(kind.layout());
    MemAniObj->show();
    MemIsPlay = true;
    MemTime = 0;
}

void ResidentBanner::write(std::string_view label, std::string_view text) {
    setBannerText(MemAniObj.get(), label, text);
}

void ResidentBanner::Update() {
    if (!MemIsPlay) return;
    MemIsPlay = kind.seconds > 0 ? (MemTime += Clock::dt()) < kind.seconds : isPlaying(MemAniObj.get());
    if (!MemIsPlay && !staysVisible) End();
}

void ResidentBanner::End() {
    MemIsPlay = false;
    MemAniObj->show(false);
}

CBMBossAppear::CBMBossAppear() : ResidentBanner(boss) {}
CBMBattleWin::CBMBattleWin() : ResidentBanner(stageClear) {}
CBMBattleSkill::CBMBattleSkill() : ResidentBanner(skillName) {}

void CBMBossAppear::Play() {
    if (MemIsPlay) return;
    begin();
    // Fallen bosses of earlier waves are still listed.
    const auto& all = battle().MemCharData;
    const auto isEntering = [](auto* one) { return one->MemBoss && one->alive(); };
    if (const auto one = std::ranges::find_if(all, isEntering); one != all.end())
        write("boss_01/front/label", (*one)->record->MemName.localized());
}

void CBMBattleWin::Play() {
    if (MemIsPlay) return;
    begin();
    FModManager::GetInst().PlaySoundEffect(60);
    uncoverBattle();
}

void CBMBattleSkill::Play(int battleType, std::string_view name) {
    staysVisible = battleType == 1;
    begin();
    write("Text", name);
}
