#include "features/item/growth/craft_skill_book.h"

#include "app/sound_manager.h"
#include "data/tables.h"
#include "features/item/growth/item_upgrade_slot.h"
#include "features/item/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
constexpr std::uint32_t firstStone = 50001, pageSound = 6012, maxMaterialGrade = 5;

const CPasSkillData* skillOf(const CItem& book) { return tables().GetPasSkillData(book.BaseItem->StatValue3); }

bool hasGold(const CItemMakeData& recipe) { return affordable(recipe.MakeGold); }
bool hasStones(const CItemMakeData& recipe) {
    return ownItems().GetStoneItemCount(recipe.MaterialGrade3) >= recipe.MaterialValue3;
}
void showStoneSources() { navi().NaviPopupOpen(Common::eNaviWinType::eItemGrow); }

const WindowClass<NGUIItemCraftSkillBook> known{"NGUIItemCraftSkillBook"};
}

void NGUISkillBookSlot::SetSkillBookData(const ItemPtr& book, std::string_view name, bool chosen, bool active,
                                         OnClick tapped) {
    face->name(chosen ? "card_chosen" : "card");
    m_Icon.show();
    m_Icon.set(*book);
    m_Icon.check->show(chosen);
    m_SkillBookName->text(name);
    m_SkillBookValue->text(COtherConverter::GetPasSkillInfo(book->BaseItem->StatValue3));
    dim(object(), !active);
    onClick(std::move(tapped));
    showDetailsOnHold(object(), book);
}

void NGUISkillBookSlot::SetEmptyData() {
    face->name("card_empty");
    m_Icon.show(false);
    m_SkillBookName->text("");
    m_SkillBookValue->text("");
    dim(object(), false);
    onClick({});
    object().onHold({});
}

void NGUIItemCraftSkillBook::Init() {
    tabs.Init({1623, 1624, 1625, 1626, 1627}, [this](int) {  // attack, defence, recovery, resistance, curses
        books = {};
        ItemSort();
    });
    closeOn(at("TopBar/Btn_Close"));
    for (int i = 0; i < m_Slot.size(); ++i)
        m_Slot[i].onClick([this, i] {
            books[i] = nullptr;
            UpdateInfo();
        });
    m_MatSlot.onClick([this] {
        if (!books[0]) return Click::Ignored;
        showStoneSources();
        return Click::Done;
    });
    at("CraftSkillBook/Button")->onClick([this] { PromotionButton(); });
    list.setUp(
        [this](NGUISkillBookSlot& row, const ItemPtr& book) {
            row.SetSkillBookData(book, skillOf(*book)->SkillName.localized(), std::ranges::count(books, book),
                                 canChoose(book), [this, book] { ScrollBarBtn(book); });
        },
        96253);  // text of an empty list: there are no such books
}

void NGUIItemCraftSkillBook::open(const CItem& book) {
    const auto* skill = skillOf(book);
    auto* workshop = windows().find<NGUIItemCraftSkillBook>("NGUIItemCraftSkillBook");
    if (workshop && book.BaseItem->Grade <= maxMaterialGrade) workshop->SetSelected(book.ItemPk);
    windows().OpenWindow("NGUIItemCraftSkillBook", skill ? static_cast<int>(skill->SkillType) : 0);
}

void NGUIItemCraftSkillBook::Open(const Value& tab) {
    stopEffect();
    tabs.choose(std::clamp(tab.get(0), 0, static_cast<int>(Common::eSkillType::eCurse)));
    ItemSort();
}

void NGUIItemCraftSkillBook::HideWindow(bool hidden) {
    if (!hidden)
        UpdateInfo();
    else if (stopEffect())
        ReFresh();
}

void NGUIItemCraftSkillBook::Close() {
    stopEffect();
    books = {};
}

void NGUIItemCraftSkillBook::ReFresh() {
    books = {};
    ItemSort();
}

void NGUIItemCraftSkillBook::ItemSort() {
    list.listItems(
        [&](const CItem& item) {
            const auto* skill = item.IsSkillBook() ? skillOf(item) : nullptr;
            return skill && static_cast<int>(skill->SkillType) == tabs.chosen() &&
                   item.BaseItem->Grade <= maxMaterialGrade && !item.EquipPk;
        },
        [](const ItemPtr& a, const ItemPtr& b) {
            return std::pair(a->BaseItem->Grade, a->BaseItem->Code) < std::pair(b->BaseItem->Grade, b->BaseItem->Code);
        });
    UpdateInfo();
}

// Once a book is chosen, only books of its grade can be added; once two are, none.
bool NGUIItemCraftSkillBook::canChoose(const ItemPtr& book) const {
    if (!firstChosen() || std::ranges::count(books, book)) return true;
    return !(books[0] && books[1]) && book->BaseItem->Grade == firstChosen()->BaseItem->Grade;
}

const CItemMakeData* NGUIItemCraftSkillBook::currentRecipe() const {
    const auto type = firstChosen() ? ItemGrowth::bookRecipe(firstChosen()->BaseItem->Grade) : std::nullopt;
    return type ? tables().GetItemMake(*type) : nullptr;
}

void NGUIItemCraftSkillBook::UpdateInfo() {
    list.redraw();
    for (int i = 0; i < m_SkillBookMat.size(); ++i)
        if (const auto* stone = tables().GetBaseItem(firstStone + i)) {
            m_SkillBookMat[i].set(*stone);
            m_SkillBookMat[i].amount->text("x", ownItems().GetStoneItemCount(stone->Code));
        }
    emptySlots();
    for (int i = 0; i < m_Slot.size(); ++i)
        if (books[i]) m_Slot[i].set(*books[i]);

    const auto* recipe = currentRecipe();
    showReady(*at("CraftSkillBook/Button"), recipe && books[0] && books[1] && hasStones(*recipe));
    m_Star->text(gradeBar(recipe ? firstChosen()->BaseItem->Grade + 1 : 0));
    const auto* next = recipe ? tables().GetItemData(firstChosen()->BaseItem->UpGradeID) : nullptr;
    resultName->text(next ? next->Name.localized() : GetString(96255));
    m_NeedGold.set(Price::gold, recipe ? recipe->MakeGold : 0, !recipe || hasGold(*recipe));
    if (const auto* stone = recipe ? tables().GetBaseItem(recipe->MaterialGrade3) : nullptr) {
        m_MatSlot.set(*stone);
        m_MatSlot.amount->text(hasStones(*recipe) ? "[FFFFFF]" : "[FF0000]", recipe->MaterialValue3);
        m_MatName->text(stone->Name.localized());
    }
}

void NGUIItemCraftSkillBook::emptySlots() {
    for (auto& slot : m_Slot) slot.setEmpty("slot_book");
    m_MatSlot.setEmpty("place_stone");
    m_MatName->text("");
}

void NGUIItemCraftSkillBook::ScrollBarBtn(const ItemPtr& book) {
    if (const auto chosen = std::ranges::find(books, book); chosen != books.end()) {
        *chosen = nullptr;
    } else if (books[0] && books[1]) {
        notice(1062, 1069);  // both places are taken
    } else if (canChoose(book)) {
        books[books[0] ? 1 : 0] = book;
    }
    UpdateInfo();
}

void NGUIItemCraftSkillBook::PromotionButton() {
    const auto* recipe = currentRecipe();
    if (!books[0] || !books[1] || !recipe)
        notice(1062, 1072);  // choose what to work on first
    else if (!hasStones(*recipe))
        showStoneSources();
    else if (!hasGold(*recipe))
        navi().PopupOpen(Common::eNaviPopUpType::Glod);
    else
        SendItemProduce(static_cast<int>(recipe->MakeType), books[0]->ItemPk, books[1]->ItemPk,
                        ownItems().GetStoneItemCodeSerchPK(recipe->MaterialGrade3), 0);
}

void NGUIItemCraftSkillBook::PromotionCompleteAct(std::int64_t itempk) {
    if (!MemWin->visible()) return ReFresh();
    block->show();
    effect.play(*MemWin, showCrafting(itempk));
}

Routine NGUIItemCraftSkillBook::showCrafting(std::int64_t itempk) {
    m_MatEffect->show();
    FModManager::GetInst().PlaySoundEffect(pageSound);
    co_await realSeconds(2);
    emptySlots();
    co_await realSeconds(0.75f);
    ReFresh();
    if (const auto book = ownItems().GetAllItem(itempk))
        CNGUIGetItemPopup::show(CNGUIGetItemPopup::SkillBook, book->BaseItem->Code);
    stopEffect();
}

bool NGUIItemCraftSkillBook::stopEffect() {
    m_MatEffect->show(false);
    block->show(false);
    return effect.end();
}
