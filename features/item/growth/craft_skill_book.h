#pragma once
#include "data/skill_tables.h"
#include "features/item/growth/growth_effect.h"
#include "features/item/growth/growth_list.h"
#include "ui/cards.h"
#include "ui/price.h"
#include "ui/tab_row.h"
#include "ui/window.h"

// A skill book in the list, with a description of its skill.
class NGUISkillBookSlot : public Row {
public:
    void SetSkillBookData(const ItemPtr& book, std::string_view name, bool chosen, bool active, OnClick tapped);
    void SetEmptyData();

private:
    Ref<Picture> face = at("");
    ItemCard m_Icon = at("IconBG");
    Ref<Label> m_SkillBookName = at("Label_Name");
    Ref<Label> m_SkillBookValue = at("Label_Info");
};

// Crafts a skill book from two books of the grade below, stones and gold. It can be opened with the tab to show, a
// Common::eSkillType.
class NGUIItemCraftSkillBook : public INGUIWin {
public:
    static void open(const CItem& book);  // opens the window with this book chosen
    void SetSelected(std::int64_t pk) { books[0] = ownItems().GetAllItem(pk); }
    void PromotionCompleteAct(std::int64_t itempk);  // called when the server has crafted this book
    void ReFresh();                                  // clears the choice and updates the list

private:
    TabRow tabs = at("Tap");
    GrowthList<NGUISkillBookSlot> list = at("GrowthBG/ItemList");
    Pieces<ItemCard, 2> m_Slot = at("CraftSkillBook/Slot/Icon{}");
    ItemCard m_MatSlot = at("CraftSkillBook/Slot/Icon2");
    Ref<Label> m_MatName = at("CraftSkillBook/Slot/Icon2/Name");
    Ref<Object> m_MatEffect = at("CraftSkillBook/Slot/Effect");
    Ref<Label> resultName = at("CraftSkillBook/Info/Caption");
    Ref<Label> m_Star = at("CraftSkillBook/Info/Stars");
    Pieces<ItemCard, 4> m_SkillBookMat = at("CraftSkillBook/Material/Icon{}");
    Price m_NeedGold = at("CraftSkillBook/Button/Gold");
    Ref<Object> block = at("Bluck_Panel");

    std::array<ItemPtr, 2> books;
    GrowthEffect effect;

    void Init() override;
    void Open() override { Open(Value()); }
    void Open(const Value& tab) override;
    void HideWindow(bool hidden) override;
    void Close() override;

    void ItemSort();
    ItemPtr firstChosen() const { return books[0] ? books[0] : books[1]; }
    bool canChoose(const ItemPtr& book) const;
    const CItemMakeData* currentRecipe() const;
    void UpdateInfo();
    void emptySlots();

    void ScrollBarBtn(const ItemPtr& book);
    void PromotionButton();
    Routine showCrafting(std::int64_t itempk);
    bool stopEffect();
};
