#pragma once
#include "features/item/growth/craft_skill_book.h"
#include "features/item/growth/item_upgrade_slot.h"

// The factory, which turns the best equipment, or two of the best skill books, into something even better.
class CNGUITownGuildFactory : public INGUIWin {
public:
    void StartEffect(const ItemPtr& made);  // call it when the server has made the item

private:
    enum eMakeState { equipment, skillBooks };

    TabRow MemTaps = at("Body/Tap");
    TabRow MemSkillBookTaps = at("Body/SkillTap");
    GrowthList<NGUIItemUpgradeSlot> MemItems = at("Body/Inven/equip");
    GrowthList<NGUISkillBookSlot> MemSkillBooks = at("Body/Inven/book");
    Ref<Label> MemTitle = at("Body/Making/Label"), MemInfoText = at("Body/Making/Evolution_Text");
    Ref<Grid> MemIconGrid = at("Body/Making/Icons");
    struct Place : ItemCard {
        Ref<Label> name = at("Name");
    };
    Pieces<Place, 4> MemIcons = at("Body/Making/Icons/Icon{}");       // an item or two books, and two materials
    Pieces<ItemCard, 5> MemHeld = at("Body/Making/Material/Icon{}");  // the materials that the player owns
    Ref<Object> MemEffect = at("Body/Making/Light/Effect");
    Ref<Object> MemMakeBtn = at("Body/Making/Btn_Making");
    Price MemGold = at("Body/Making/Btn_Making/gold");
    Ref<Object> MemBlock = at("Body/Block");

    std::array<ItemPtr, 2> chosen;
    GrowthEffect effect;

    void Init() override;
    void LanguageSetting() override;
    void Open() override;
    void Update() override { MemBlock->show(GrowthEffect::isRunning()); }
    void Close() override;

    eMakeState MakeState() const { return static_cast<eMakeState>(MemTaps.chosen()); }
    bool ready() const { return chosen[0] && (MakeState() == equipment || chosen[1]); }
    const CItemMakeData* recipe() const;
    void resetList();  // fills the list, with nothing chosen
    void fillList();
    void choose(const ItemPtr& item);
    void deselect(int place);
    void UpdateInfo();
    void showChosen();
    void showMaterials();
    void showRecipe();
    void make();
    Routine show(ItemPtr made);
    void stopEffect();
};
