#include "features/formation/battle_ready_char_popup.h"

#include "app/sound_manager.h"
#include "data/tables.h"
#include "features/formation/role_text.h"
#include "features/soldier/soldier_pieces.h"
#include "player/equipped_stats.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

void CGUIBattleReadyCharPopup::Init(Ref<Object> panel, std::function<void(std::string_view)> clicked) {
    put(std::move(panel));
    const auto clickHandler = [&](std::string name) { return [=] { clicked(name); }; };
    MemCloseBtn->onClick(clickHandler("SoldierInfoClose"));
    for (int i = 0; auto& item : MemItemTex) item.onClick(clickHandler(fmt::format("ItemTex{}", i++)));
    for (int i = 0; auto& skill : MemSkillTex) skill->onClick(clickHandler(fmt::format("Skilltex{}", i++)));
}

void CGUIBattleReadyCharPopup::Open() {
    if (!MemData) return;
    MemIsOpen = true;
    show();
    const auto& kind = *MemData->MemMercenaryBase;
    MemCharName->text(kind.MemName.localized());
    showRole(*MemCharTypeText, *MemCharName, kind.MemType, 240);
    // Here, the level is the enchant level, and "+n" is the number of transcendences.
    MemCharLevel->text(MemData->MemLevel, "/");
    MemMaxLevel->text(CSoldierDataManager::basemaxlevel + 2 * MemData->MemTranscend);
    MemCharTex->cell(kind.MemTexture);
    MemCharEnchant->text(MemData->MemTranscend ? fmt::format("+{}", MemData->MemTranscend) : "");
    showItems();
    showSkills();

    const EquippedStats stats(*MemData);
    MemAttack->text(numberOrEmpty(stats.attack));
    MemDefence->text(numberOrEmpty(stats.defence));
    MemHp->text(numberOrEmpty(stats.hp));
    FModManager::GetInst().PlaySoundUI(6038);
}

void CGUIBattleReadyCharPopup::Close() {
    MemIsOpen = false;
    MemData = nullptr;
    show(false);
}

void CGUIBattleReadyCharPopup::showItems() {
    const auto worn = ownItems().GetChrEquipItemData(MemData->MemServerId);
    for (int i = 0; i < MemItemTex.size(); ++i) worn[i] ? MemItemTex[i].set(*worn[i]) : MemItemTex[i].setEmpty();
}

void CGUIBattleReadyCharPopup::showSkills() {
    const auto& kind = *MemData->MemMercenaryBase;
    const auto& book = MemData->MemEquipSkillBook;
    const auto icon = [&](int place, const auto* skill) {
        MemSkillTex[place]->show(skill);
        if (skill) MemSkillTex[place]->cell(skill->SkillIcon);
    };
    icon(0, tables().GetActSkillData(kind.MemActiveSkill[0]));
    icon(1, tables().GetActSkillData(kind.MemActiveSkill[1]));
    icon(2, tables().GetPasSkillData(kind.MemPassiveSkill));
    icon(3, book ? tables().GetPasSkillData(book->code_) : nullptr);
}
