#include "features/soldier/soldier_sheet.h"

#include "app/sound_manager.h"
#include "data/tables.h"
#include "features/formation/role_text.h"
#include "ui/other_converter.h"

using enum Common::eToolTipArrowType;

void SoldierSheet::Init() {
    closeOn(at("Body/Btn_Close"));
    for (int part = 0; part < MemItemTex.size(); ++part) MemItemTex[part].onClick([=, this] { explainItem(part); });
}

void SoldierSheet::LanguageSetting() {
    if (!MemMercenaryData) return;
    MemCharName->text(MemMercenaryData->MemName.localized());
    showRole(*MemCharTypeText, *MemCharName, MemMercenaryData->MemType, 240);
}

void SoldierSheet::show(const MercenaryBase& kind, const Stats& stats) {
    MemMercenaryData = &kind;
    LanguageSetting();
    MemCharTex->cell(kind.MemTexture);
    MemSkillTex.set(kind);
    MemAttack->text(numberOrEmpty(stats.attack));
    MemDefence->text(numberOrEmpty(stats.defence));
    MemHp->text(numberOrEmpty(stats.hp));
    MemSpeed->text(numberOrEmpty(stats.speed));
    FModManager::GetInst().PlaySoundUI(6038);
}

void SoldierSheet::explain(int part, std::string_view name, std::string_view options) {
    Memtootip.OpenToolTip(eBottomLeft, &MemItemTex[part].object(), name, options);
}

void SoldierSheet::explainBook(int part, std::uint32_t code) {
    if (const auto* skill = tables().GetPasSkillData(code))
        Memtootip.OpenToolTip(eBottomRight, &MemItemTex[part].object(), skill->SkillName.localized(),
                              COtherConverter::GetPasSkillInfo(code));
}
