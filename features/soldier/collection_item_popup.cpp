#include "data/tables.h"
#include "ui/cards.h"
#include "ui/other_converter.h"
#include "ui/window.h"

namespace {
bool isPercentage(const CItemOpData& option) { return option.Option > Common::eItemStat::eHeath; }

// Shows the options that a kind of equipment may have, and their ranges. It is opened with the item's code.
class CGUICollectionItemPopup : public INGUIWin {
    struct Line : Piece {
        Ref<Label> MemItemOption = at("");
        Ref<Label> MemOptionValue = at("Value");

        void set(const CItemOpData& option, std::string_view unit = "") {
            show();
            MemItemOption->text(COtherConverter::GetItemOptionName(option.Option));
            if (option.NinValue == option.MaxValue)
                MemOptionValue->text(option.NinValue, unit);
            else
                MemOptionValue->text(option.NinValue, " ~ ", option.MaxValue, unit);
        }
    };

    ItemCard MemTex = at("EquipPopup_2/Equip_Img");
    Ref<Label> MemItemName = at("EquipPopup_2/Name_Text");
    Ref<Grid> MemMainOptionGrid = at("EquipPopup_2/Grid0");
    Ref<Grid> MemOptionGrid = at("EquipPopup_2/Grid");
    Pieces<Line, 2> fixed = at("EquipPopup_2/Grid0/Option_Text{}");  // the main option, and the third one of rare items
    Pieces<Line, 5> additional{at("EquipPopup_2/Grid/Option_Text{}"), 1};

    void Init() override { closeOn(at("EquipPopup_2/Button")); }

    void Open() override {
        if (const auto* item = tables().GetBaseItem(MemParamData.get(std::uint32_t{}))) SetData(*item);
    }

    void SetData(const CBaseItem& item) {
        MemTex.set(item);
        if (item.StatValue3)
            MemItemName->text("[4FB5E9]", item.Name.localized());
        else if (MemName_NotCode)
            MemItemName->text("[FFCE81]", item.Name.localized());
        else
            MemItemName->text("[FFCE81]", item.Name.localized(), "(", item.Code, ")");

        for (auto& line : fixed) line.show(false);
        for (auto* option : options(item.StatValue1)) fixed[0].set(*option);
        for (auto* option : options(item.StatValue3)) fixed[1].set(*option, isPercentage(*option) ? " %" : "");

        const auto further = options(item.StatValue2);
        for (std::size_t i = 0; auto& line : additional) {
            const auto* option = i < further.size() ? further[i++] : nullptr;
            option ? line.set(*option, " " + GetString(isPercentage(*option) ? 345 : 346)) : line.show(false);
        }
        MemMainOptionGrid->arrange();
        MemOptionGrid->arrange();
    }

    static std::span<CItemOpData* const> options(std::uint32_t set) {
        return set ? tables().GetItemOptionDictionary(set) : std::span<CItemOpData* const>();
    }
};

const WindowClass<CGUICollectionItemPopup> known{"CGUICollectionItemPopup"};
}
