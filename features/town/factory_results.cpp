#include "features/town/factory_results.h"

#include "app/sound_manager.h"
#include "features/item/item_options.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/cards.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
// Shows what the factory has made. Opened with the ItemPtr.
class CNGUITownGuildFactoryPopup : public INGUIWin {
    ItemCard MemItemIcon = at("Body/Card");
    Ref<Label> MemItemNameText = at("Body/Skill_Info/Label_Info");
    Ref<Label> MemCompletText = at("Body/Skill_Info/Label_Complet");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Btn_OK"));
    }

    void Open() override {
        const auto item = MemParamData.get(ItemPtr());
        if (!item || !item->BaseItem) return;
        MemItemIcon.set(*item);
        MemItemNameText->text("[FFCE81]", item->BaseItem->Name.localized(), " ", GetString(144));  // rare
        MemCompletText->showText(item->IsSkillBook() ? 2558 : 2557);
    }
};

// Shows a new item with all its options, and a button that leads to the inventory. Opened with a FoundItem.
class CGUITownSkillBookGetPopup : public INGUIWin {
    struct Option : Piece {
        Ref<Label> name = at("Name"), value = at("Value");
    };

    ItemCard MemIcon = at("PopupBg/Type_1/Skill_icon");
    Ref<Label> MemName = at("PopupBg/Type_1/Name_text"), MemType = at("PopupBg/Type_1/Type_text");
    Ref<Label> MemInfo = at("PopupBg/Type_1/Info_text");
    Ref<Grid> MemItemInfoGrid = at("PopupBg/Type_1/Grid");
    Pieces<Option, 3> MemOptionSet = at("PopupBg/Type_1/Grid/Option_Text{}");
    Ref<Object> MemSkillBookEffect = at("PopupBg/Type_1/SkillBookEffect");
    FoundItem shown;

    void Init() override {
        for (auto* button : {"PopupBg/OkBtn", "PopupBg/Button_X"})
            at(button)->onClick([this] {
                windows().ClouseWindow(MemClassName);
                shown.closed();
            });
        at("PopupBg/GoBtn")->onClick([] { navi().NaviState(Common::eNaviPosType::eInventory_Window_EquipTap, 0); });
    }

    void Open() override {
        shown = MemParamData.get(FoundItem{});
        const auto item = ownItems().GetItem(shown.MemItemPK);
        at("PopupBg/Type_1")->show(item != nullptr);
        if (item) SelectData(*item);
    }

    void SelectData(const CItem& item) {
        const auto& kind = *item.BaseItem;
        const bool book = kind.IsSkillBook(), rare = kind.Grade == 7;
        const auto colour = GetString(rare ? 1018 : 1020);
        MemIcon.set(item);
        MemName->text(colour, kind.Name.localized());
        MemType->text(colour, GetString(rare ? 1019 : 1021));
        MemSkillBookEffect->show(book);
        MemInfo->show(book);
        MemItemInfoGrid->show(!book);
        if (book) MemInfo->text(COtherConverter::GetPasSkillInfo(kind.StatValue3));
        const std::pair<std::uint32_t, std::int32_t> options[] = {{item.OptionOne, item.OptionOneValue},
                                                                  {item.OptionTwo, item.OptionTwoValue},
                                                                  {item.OptionThree, item.OptionThreeValue}};
        for (int i = 0; auto& line : MemOptionSet) {
            const auto [stat, value] = options[i];
            line.show(i++ == 0 || value != 0);
            line.name->text(optionName(stat));
            line.value->text(value);
        }
        MemItemInfoGrid->arrange();
        FModManager::GetInst().PlaySoundUI(6012);
    }
};

const WindowClass<CNGUITownGuildFactoryPopup> factoryMade{"CNGUITownGuildFactoryPopup"};
const WindowClass<CGUITownSkillBookGetPopup> itemFound{"CGUITownSkillBookGetPopup"};
}
