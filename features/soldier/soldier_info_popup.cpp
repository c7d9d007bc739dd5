#include "app/sound_manager.h"
#include "data/soldier_growth.h"
#include "data/tables.h"
#include "features/formation/role_text.h"
#include "features/soldier/soldier_pieces.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "ui/cards.h"
#include "ui/other_converter.h"
#include "ui/tool_tip.h"
#include "ui/window.h"

namespace {
using Common::eItemStat;

std::string optionLines(const CItem& item) {
    const auto& kind = *item.BaseItem;
    std::string lines;
    const auto add = [&](std::uint32_t set, std::uint32_t stat, std::int32_t value) {
        if (const auto* row = tables().GetItemOption(set, static_cast<eItemStat>(stat)))
            lines += fmt::format("{}{} {}", lines.empty() ? "" : "\n", COtherConverter::GetItemOptionName(row->Option),
                                 value);
    };
    add(kind.StatValue1, item.OptionOne, item.OptionOneValue);
    if (item.OptionTwo) add(kind.StatValue2, item.OptionTwo, item.OptionTwoValue);
    if (item.OptionThree || kind.Grade > 6) add(kind.StatValue3, item.OptionThree, item.OptionThreeValue);
    return lines;
}

// One of the player's soldiers at a glance, opened with its key: its stats, what it wears, and its skills.
class CGUISoldierInfoPopup : public INGUIWin {
    static constexpr int firstBookSlot = 3;

    Ref<Picture> MemCharTex = at("Body/Soldier_Icon");
    Ref<Label> MemCharEnchant = at("Body/Soldier_Icon/Enchant_Text");
    Ref<Label> MemCharName = at("Body/Soldier_Info/Name_Text");
    Ref<Label> MemCharTypeText = at("Body/Soldier_Info/Job_Text");
    Ref<Label> MemCharLevel = at("Body/Soldier_Info/Info_Lv_Text/Value");
    Ref<Label> MemMaxLevel = at("Body/Soldier_Info/Info_Lv_Text/ValueMax");
    Ref<Label> MemAttack = at("Body/Soldier_Info/Info_Attack_Text/Value");
    Ref<Label> MemDefence = at("Body/Soldier_Info/Info_Def_Text/Value");
    Ref<Label> MemHp = at("Body/Soldier_Info/Info_Hp_Text/Value");
    Ref<Label> MemSpeed = at("Body/Soldier_Info/Info_Speed_Text/Value");
    Pieces<ItemCard, 5> MemItemTex = at("Body/Equip/Icon{}");
    SkillRow MemSkillTex = at("Body/Skill");
    CGUIToolTip Memtootip = at("");

    SoldierPtr MemSelectSoldierData;
    std::array<std::optional<CItem>, 5> MemItemslot;

    void Init() override {
        closeOn(at("Body/Btn_Close"));
        for (int slot = 0; slot < MemItemTex.size(); ++slot) MemItemTex[slot].onClick([=, this] { explainItem(slot); });
    }

    void Open() override {
        MemSelectSoldierData = roster().FindSoldierPKData(MemParamData.get(std::int64_t{}));
        if (!MemSelectSoldierData) return;
        const auto& soldier = *MemSelectSoldierData;
        LanguageSetting();
        MemCharLevel->text("LV.", soldier.MemLevel2, "/");
        MemMaxLevel->text(Growth::enchantCap(soldier.MemTranscend));
        MemCharTex->cell(soldier.MemMercenaryBase->MemTexture);
        MemCharEnchant->text(soldier.MemTranscend ? fmt::format("+{}", soldier.MemTranscend) : "");
        showItems(soldier);
        showSkills(soldier);
        showStats(soldier);
        FModManager::GetInst().PlaySoundUI(6038);
    }

    void Close() override { MemSelectSoldierData = nullptr; }

    void LanguageSetting() override {
        if (!MemSelectSoldierData) return;
        const auto& kind = *MemSelectSoldierData->MemMercenaryBase;
        MemCharName->text(kind.MemName.now());
        sayRole(*MemCharTypeText, *MemCharName, kind.MemType, 240);
    }

    void showItems(const CSoldierDataBase& soldier) {
        const auto worn = store().GetChrEquipItemData(soldier.MemServerId);
        for (int slot = 0; slot < MemItemTex.size(); ++slot) {
            auto& item = MemItemslot[slot];
            item = worn[slot] && worn[slot]->BaseItem ? std::optional(*worn[slot]) : std::nullopt;
            item ? MemItemTex[slot].set(*item) : MemItemTex[slot].setEmpty();
        }
    }

    void showSkills(const CSoldierDataBase& soldier) {
        MemSkillTex.set(*soldier.MemMercenaryBase);
        if (!soldier.MemEquipSkillBook) return;
        auto& book = MemSkillTex.MemPassiveSkill[1];
        book.setPassive(soldier.MemEquipSkillBook->code_);
        book.onClick([] {});  // its slot explains it
    }

    void showStats(const CSoldierDataBase& soldier) {
        const auto key = soldier.MemServerId;
        const auto rank = soldier.MemMercenaryBase->MemRank;
        const auto bonus = store().SoliderEquipItemStatValue(key);
        const auto show = [&](Label& label, float own, eItemStat stat) {
            label.text(wholeOrEmpty(own + bonus[static_cast<int>(stat)]));
        };
        show(*MemAttack, roster().GetSoldierAttack(key, soldier.MemLevel, soldier.MemLevel2, rank), eItemStat::eAttack);
        show(*MemDefence, roster().GetSoldierDefence(key, soldier.MemLevel, soldier.MemLevel2, rank),
             eItemStat::eDefance);
        show(*MemHp, roster().GetSoldierMaxHp(key, soldier.MemLevel, soldier.MemLevel2, rank), eItemStat::eHeath);
        show(*MemSpeed, static_cast<float>(soldier.MemMercenaryBase->MemAttackSpeed), eItemStat::eAttackSpeed);
    }

    void explainItem(int slot) {
        using enum Common::eToolTipArrowType;
        const auto& item = MemItemslot[slot];
        if (!item) return;
        const auto& kind = *item->BaseItem;
        const auto* card = &MemItemTex[slot].object();
        if (slot < firstBookSlot)
            Memtootip.OpenToolTip(eBottomLeft, card, kind.Name.now(), optionLines(*item));
        else if (const auto* skill = tables().GetPasSkillData(kind.StatValue3))
            Memtootip.OpenToolTip(eBottomRight, card, skill->SkillName.now(),
                                  COtherConverter::GetPasSkillInfo(kind.StatValue3));
    }
};

const WindowClass<CGUISoldierInfoPopup> known{"CGUISoldierInfoPopup"};
}
