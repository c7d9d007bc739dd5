#include "battle/hud/gauge.h"

#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/clock.h"

namespace {
constexpr std::size_t maxIcons = 8, iconsInARow = 4;
constexpr float iconStep = 26;

// A loss drains within a real second, however fast the battle runs. A gain is shown at once.
void drainGauge(BattleChrStatus& status) {
    if (status.MemHp >= status.MemOldHp) {
        status.MemOldHp = status.MemHp;
        status.MemGapHp = 0;
        status.MemOldGapHp = -1;
        return;
    }
    status.MemHp = std::max(status.MemHp, 0.f);
    if (status.MemHp != status.MemOldGapHp) {
        status.MemGapHp = status.MemOldHp - status.MemHp;
        status.MemOldGapHp = status.MemHp;
    }
    status.MemOldHp = std::max(status.MemOldHp - status.MemGapHp * Clock::realDt(), status.MemHp);
}

int iconOf(const BuffBase& buff) {
    const auto icon = [](const auto* skill) { return skill ? static_cast<int>(skill->SkillIcon) : 0; };
    return buff.bActSkll ? icon(tables().GetActSkillData(buff.MemSkill_ID))
                         : icon(tables().GetPasSkillData(buff.MemSkill_ID));
}
}

HPInfo::HPInfo(Object& gauge, CBattleChr& of, const char* bar, vec3 offset)
    : owner(&of),
      MemDummy(&of.dummy("Dummy_ID")),
      MemAddPos(offset),
      MemBack(Ref<Object>(gauge.child(bar))),
      MemShield(Ref<Object>(gauge.child("ShieldBack/ShieldBar"))),
      MemShieldBack(gauge.child("ShieldBack")),
      MemBuffIconView(gauge.child("BuffViewer")) {
    put(&gauge);
    MemBack->show();
}

void HPInfo::Update() {
    auto& fighter = *owner;
    auto& status = fighter.MemChrStatus;
    drainGauge(status);
    MemBack->fill(status.MemMaxHp > 0 ? status.MemOldHp / status.MemMaxHp : 0);
    if (!MemBuffIconView) return;

    const auto& buffs = fighter.MemBuffSt;
    const bool shielded = buffs.Shield > 0 && buffs.MaxShield > 0;
    MemShieldBack->show(shielded);
    if (shielded) MemShield->fill(buffs.Shield / buffs.MaxShield);
    UpdateHPBuffIcon(fighter.MemBuffList);
}

void HPInfo::UpdateHPBuffIcon(const std::vector<BuffBase>& buffs) {
    while (MemTex.size() < std::min(buffs.size(), maxIcons)) {
        auto* made = spawnEffect(CLoadAssetBundle::GetInstance().LoadUI("battlebufficon"), *MemBuffIconView);
        if (!made) break;
        made->place(iconStep * float(MemTex.size() % iconsInARow), iconStep * float(MemTex.size() / iconsInARow));
        MemTex.push_back({made->get<Picture>(), made->child("LastTurn"), Ref<Object>(made->child("Blocks")), {}});
    }
    for (std::size_t i = 0; i < MemTex.size(); ++i) {
        auto& icon = MemTex[i];
        icon.picture->show(i < buffs.size());
        if (i >= buffs.size()) continue;
        const std::pair skill{buffs[i].MemSkill_ID, buffs[i].bActSkll};
        if (std::exchange(icon.skill, skill) != skill) icon.picture->cell(iconOf(buffs[i]));
        icon.lastTurn->show(buffs[i].MemTurn < 2);
        const int blocks = buffs[i].MemID == Buff::immunityCharges ? owner->MemBuffSt.ImmuneAtkNum : 0;
        icon.blocks->show(blocks > 1);
        if (blocks > 1) icon.blocks->text(blocks);
    }
}
