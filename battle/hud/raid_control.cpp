#include "battle/hud/raid_control.h"

#include "app/asset_bundle.h"
#include "battle/effects/effect_manager.h"
#include "battle/engine/battle_manager.h"
#include "battle/hud/countdown.h"
#include "data/raid.h"
#include "data/tables.h"
#include "engine/world.h"
#include "ui/other_converter.h"

namespace {
// The auras of the player's team.
const std::vector<BuffBase>& auras() { return battle().MemAura[Common::Ally]; }
const CPasSkillData* skillOf(const BuffBase& aura) { return tables().GetPasSkillData(aura.MemSkill_ID); }
}

void CGUIRaidControl::Start(Object& corner) {
    constexpr int auraTitle = 96803;
    corner.child("TopBar")->show(false);
    panel = spawnEffect(CLoadAssetBundle::GetInstance().LoadUI("battle_beast"), corner);
    panel->show(false);  // until the boss appears
    MemMapObj = World::find("RaidObj");
    MemSkillInfo->onClick([this] {
        std::string text;
        for (auto& aura : auras())
            if (const auto* skill = skillOf(aura))
                text += fmt::format("{}{}: {}", text.empty() ? "" : "\n", skill->SkillName.localized(),
                                    COtherConverter::GetPasSkillInfo(skill->SkillCode));
        MemToolTip.OpenToolTipRight(MemSkillInfo.get(), 0, GetString(auraTitle), text);
    });
}

void CGUIRaidControl::Update(int damage) {
    if (!panel) return;
    const int left = countDown();
    MemRaidTimeTxt->text(fmt::format("{:02}:{:02}", left / 60, left % 60));
    Dam->text(grouped(damage));
    SetAura();

    const auto found = std::ranges::find(battle().MemCharData, Common::Enemy, &Fighter::team);
    panel->show(found != battle().MemCharData.end());
    if (!panel->shown()) return;
    const auto* boss = *found;
    const auto& status = boss->MemChrStatus;
    Lv->text("Lv.", Raid::levelOf(static_cast<std::int32_t>(status.MemDataID)), " ", boss->record->MemName.localized());
    ImgIcon->cell(static_cast<int>(boss->record->MemTexture));
    HpBar->fill(boss->health());
    Hptxt->text(grouped(static_cast<int>(std::max(status.MemHp, 0.f))), "/",
                grouped(static_cast<int>(status.MemMaxHp)));
    FuryBar->fill(static_cast<float>(battle().MemRaidGauge) / 100);
    FuryEfc->show(battle().MemRaidGauge >= 100);
}

void CGUIRaidControl::SetAura() {
    MemSkillInfo->show(!auras().empty());
    for (int i = 0; auto& icon : MemPlayerBuff) {
        const auto* skill = i < std::ssize(auras()) ? skillOf(auras()[i]) : nullptr;
        icon->show(skill);
        if (skill) icon->cell(static_cast<int>(skill->SkillIcon));
        ++i;
    }
}
