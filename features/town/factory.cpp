#include "features/town/factory.h"

#include "data/guild_rules.h"
#include "data/tables.h"
#include "features/item/inventory/sort_orders.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr int factoryHelp = 38;
constexpr std::uint32_t guildMaterials[] = {50004, 50041, 50042, 50043, 50044};

bool hasRecipe(const CItem& item) { return GuildRules::factoryRecipe(*item.BaseItem, item.Level).has_value(); }

struct Needed {
    const CBaseItem* kind;
    int count;
    bool isAvailable() const { return ownItems().GetStoneItemCount(kind->Code) >= count; }
};
std::array<Needed, 2> materialsOf(const CItemMakeData& recipe) {
    return {{{tables().GetBaseItem(recipe.MaterialGrade3), recipe.MaterialValue3},
             {tables().GetBaseItem(recipe.MaterialGrade4), recipe.MaterialValue4}}};
}

const WindowClass<CNGUITownGuildFactory> factory{"CNGUITownGuildFactory"};
}

void CNGUITownGuildFactory::Init() {
    closeOn(at("Body/Btn_X"));
    at("Body/Btn_Help")->onClick(opens("CGUIHelp", factoryHelp));
    MemMakeBtn->onClick(unlessAnimating([this] { make(); }));
    for (int i = 0; i < std::ssize(chosen); ++i) MemIcons[i].onClick([this, i] { deselect(i); });
    MemItems.setUp(
        [this](NGUIItemUpgradeSlot& row, const ItemPtr& item) {
            row.showItem(item.get());
            row.chosen->show(item == chosen[0]);
            row.onClick([this, item] { choose(item); });
            showDetailsOnHold(row.object(), item);
        },
        96217);  // shown if there is no such equipment
    MemSkillBooks.setUp(
        [this](NGUISkillBookSlot& row, const ItemPtr& book) {
            row.SetSkillBookData(book, book->BaseItem->Name.localized(), std::ranges::count(chosen, book), true,
                                 [this, book] { choose(book); });
        },
        96218);  // shown if there are no such books
}

void CNGUITownGuildFactory::LanguageSetting() {
    const int state = MemTaps.chosen(), bookTab = MemSkillBookTaps.chosen();
    MemTaps.Init({2549, 2550}, [this](int) {
        MemSkillBookTaps.choose(0);
        resetList();
    });
    // The kinds of skill books, from attack skills to curses
    MemSkillBookTaps.Init({1623, 1624, 1625, 1626, 1627}, [this](int) { resetList(); });
    MemTaps.choose(state);
    MemSkillBookTaps.choose(bookTab);
}

void CNGUITownGuildFactory::Open() {
    MemTaps.choose(equipment);
    MemSkillBookTaps.choose(0);
    resetList();
}

void CNGUITownGuildFactory::Close() {
    stopEffect();
    chosen = {};
}

void CNGUITownGuildFactory::resetList() {
    chosen = {};
    const bool books = MakeState() == skillBooks;
    at("Body/Inven/equip")->show(!books);
    at("Body/Inven/book")->show(books);
    at("Body/SkillTap")->show(books);
    fillList();
    UpdateInfo();
}

void CNGUITownGuildFactory::fillList() {
    if (MakeState() == skillBooks)
        MemSkillBooks.listItems(
            [this](const CItem& item) {
                const auto* skill = item.IsSkillBook() && !item.EquipPk && hasRecipe(item)
                                        ? tables().GetPasSkillData(item.BaseItem->StatValue3)
                                        : nullptr;
                return skill && static_cast<int>(skill->SkillType) == MemSkillBookTaps.chosen();
            },
            Common::CItemSort2{});
    else
        MemItems.listItems([](const CItem& item) { return item.BaseItem->IsEquip() && hasRecipe(item); },
                           Common::CItemSort2{});
}

// Choosing

void CNGUITownGuildFactory::choose(const ItemPtr& item) {
    if (const auto place = std::ranges::find(chosen, item); place != chosen.end())
        return deselect(static_cast<int>(place - chosen.begin()));
    if (MakeState() == equipment || !chosen[0])
        chosen[0] = item;
    else if (!chosen[1])
        chosen[1] = item;
    UpdateInfo();
}

// Without the first book, the second one is released, too.
void CNGUITownGuildFactory::deselect(int place) {
    for (int i = place; i < std::ssize(chosen); ++i) chosen[i] = nullptr;
    UpdateInfo();
}

const CItemMakeData* CNGUITownGuildFactory::recipe() const {
    const auto kind = chosen[0] ? GuildRules::factoryRecipe(*chosen[0]->BaseItem, chosen[0]->Level) : std::nullopt;
    const auto* found = kind ? tables().GetItemMake(*kind) : nullptr;
    if (!found) return nullptr;
    const auto materials = materialsOf(*found);
    return materials[0].kind && materials[1].kind ? found : nullptr;
}

void CNGUITownGuildFactory::UpdateInfo() {
    const bool books = MakeState() == skillBooks;
    books ? MemSkillBooks.scrollToStart() : MemItems.scrollToStart();
    MemTitle->showText(books ? 2554 : 2551);
    MemInfoText->showText(books ? 2555 : 2552);
    showChosen();
    showMaterials();
    showRecipe();
}

void CNGUITownGuildFactory::showChosen() {
    const bool books = MakeState() == skillBooks;
    for (int i = 0; i < MemIcons.size(); ++i) {
        const bool material = i >= std::ssize(chosen);
        MemIcons[i].setEmpty(material ? "place_stone" : books ? "slot_book" : "place_item");
        MemIcons[i].name->text(GetString(material ? 2559 : books ? 2561 : 2549));
    }
    MemIcons[1].show(books);
    MemIconGrid->arrange();
    for (int i = 0; i < std::ssize(chosen); ++i) {
        if (!chosen[i]) continue;
        MemIcons[i].set(*chosen[i]);
        MemIcons[i].name->text("");
    }
}

void CNGUITownGuildFactory::showMaterials() {
    for (int i = 0; i < MemHeld.size(); ++i)
        if (const auto* kind = tables().GetBaseItem(guildMaterials[i])) {
            MemHeld[i].set(*kind);
            MemHeld[i].amount->text("x", ownItems().GetStoneItemCount(kind->Code));
        }
}

void CNGUITownGuildFactory::showRecipe() {
    const auto* needs = recipe();
    MemGold.set(Price::gold, needs ? needs->MakeGold : 0, !needs || affordable(needs->MakeGold));
    if (!needs) {
        if (chosen[0]) notice(1843, 97206);  // nothing better can be made of it
        return showReady(*MemMakeBtn, false);
    }
    bool enough = true;
    for (int i = 2; auto& material : materialsOf(*needs)) {
        MemIcons[i].set(*material.kind);
        MemIcons[i].amount->text(material.isAvailable() ? "[FFFFFF]" : "[FF0000]", material.count);
        MemIcons[i++].name->text(material.kind->Name.localized());
        enough = enough && material.isAvailable();
    }
    showReady(*MemMakeBtn, ready() && enough && affordable(needs->MakeGold));
}

void CNGUITownGuildFactory::make() {
    const auto* needs = recipe();
    if (!ready() || !needs) return void(notice(1843, MakeState() == skillBooks ? 2591 : 2769));  // nothing is chosen
    const auto [first, second] = materialsOf(*needs);
    const auto pkOf = [](const ItemPtr& item) { return item ? item->ItemPk : 0; };
    if (!first.isAvailable())
        navi().NaviPopupOpen(Common::eNaviWinType::eItemGrow);
    else if (!second.isAvailable())
        notice(1843, 2592);  // too few shards
    else if (!affordable(needs->MakeGold))
        navi().PopupOpen(Common::eNaviPopUpType::Glod);
    else
        SendItemProduce(static_cast<int>(needs->MakeType), pkOf(chosen[0]), pkOf(chosen[1]),
                        ownItems().GetStoneItemCodeSerchPK(first.kind->Code),
                        ownItems().GetStoneItemCodeSerchPK(second.kind->Code));
}

// The animation

// The list accepts taps during the animation, so items that were used up are removed from it at once.
void CNGUITownGuildFactory::StartEffect(const ItemPtr& made) {
    fillList();
    effect.play(*MemWin, show(made));
}

Routine CNGUITownGuildFactory::show(ItemPtr made) {
    MemEffect->show();
    co_await seconds(2.5f);
    stopEffect();
    resetList();
    windows().OpenWindow("CNGUITownGuildFactoryPopup", made);
}

void CNGUITownGuildFactory::stopEffect() {
    MemEffect->show(false);
    effect.end();
}
