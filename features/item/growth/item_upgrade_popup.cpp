#include "data/tables.h"
#include "features/item/item_options.h"
#include "features/special/panther_reward.h"
#include "ui/cards.h"
#include "ui/other_converter.h"
#include "ui/window.h"

namespace {
// Shows an item's details. It is opened with an ItemPtr, or with a PantherReward and a number that it ignores.
class NGUIItemUpgradePopup : public INGUIWin {
    ItemCard m_ItemIcon = at("Pouup_BG/Equip_Img");
    Ref<Picture> m_SoldierIcon = at("Pouup_BG/Equip_Img/Soldier_Icon");
    Ref<Label> m_ItemName = at("Pouup_BG/Name_Text");
    Ref<Label> m_ItemRank = at("Pouup_BG/Name_Text/Rank");
    ItemOptions m_ItemInfo = at("Pouup_BG/ItemInfo");
    Ref<Label> m_SkillBookInfo = at("Pouup_BG/SkillBookInfo");

    void Init() override { closeOn(at("Pouup_BG/Button")); }

    void Open(const Value& value) override {
        if (const auto item = value.get(ItemPtr())) fill(*item);
    }

    void Open(const Value& value, int) override {
        const auto reward = value.get(PantherReward());
        if (reward.RewardType != PantherReward::equipment && reward.RewardType != PantherReward::skillBook) return;
        fill({.BaseItem = tables().GetItemData(reward.RewardCode),
              .OptionOne = static_cast<std::uint32_t>(reward.ItemOptionType1),
              .OptionOneValue = reward.ItemOptionValue1,
              .OptionTwo = static_cast<std::uint32_t>(reward.ItemOptionType2),
              .OptionTwoValue = reward.ItemOptionValue2,
              .OptionThree = static_cast<std::uint32_t>(reward.ItemOptionType3),
              .OptionThreeValue = reward.ItemOptionValue3});
    }

    void fill(const CItem& item) {
        if (!item.BaseItem) return;
        const auto& kind = *item.BaseItem;
        const auto* colour = kind.Grade == 7 ? "[4FB5E9]" : "[FFCE81]";
        m_ItemIcon.set(item);
        showWearer(*m_SoldierIcon, item);
        // A no-break space keeps "+" and the number on one line.
        m_ItemName->text(colour, kind.Name.localized(), item.Level ? fmt::format(" +\u00A0{}", item.Level) : "");
        m_ItemRank->text(colour, COtherConverter::Rarity(static_cast<std::int32_t>(kind.Grade)));

        m_SkillBookInfo->show(kind.IsSkillBook());
        m_ItemInfo.show(!kind.IsSkillBook());
        if (kind.IsSkillBook())
            m_SkillBookInfo->text(COtherConverter::GetPasSkillInfo(kind.StatValue3));
        else
            m_ItemInfo.set(item);
    }
};
const WindowClass<NGUIItemUpgradePopup> known{"NGUIItemUpgradePopup"};
}
