#include "data/tables.h"
#include "features/item/growth/item_upgrade_slot.h"
#include "features/market/calls.h"
#include "features/market/popups.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "ui/navi_steps.h"
#include "ui/open_window.h"
#include "ui/other_converter.h"
#include "ui/tab_row.h"
#include "ui/window_manager.h"

namespace {
enum class eBazzoItemTab { deposit, purchase, max };

// Lists the items that the player has deposited or bought at the market, and moves them into the inventory.
class CGUIBazzoItem : public WebWindow {
    TabRow m_TabIcon = at("Tap");
    GridRows<NGUIItemUpgradeSlot> m_Scrollview = at("GrowthBG/ItemList/Scrollview");
    ItemCard card = at("Left_Upgrade/Icon");
    Ref<Object> stall = at("Left_Upgrade/Stall");
    Ref<Label> hint = at("Left_Upgrade/Hint");
    Ref<Object> info = at("Left_Upgrade/Info");
    Ref<Label> name = at("Left_Upgrade/Info/Name_Text");
    Ref<Label> rank = at("Left_Upgrade/Info/Name_Text/Rank");
    Pieces<Ref<Label>, 2> optionNames{at("Left_Upgrade/Info/Info_01/Info_{}"), 2};
    Pieces<Ref<Label>, 2> optionValues{at("Left_Upgrade/Info/Info_02/{}/Value"), 2};
    Ref<Object> takeButton = at("Left_Upgrade/Button");

    eBazzoItemTab m_curTab = eBazzoItemTab::max;
    Market::Entries m_listItem, tabItems;
    std::optional<ItemBazzoSlotInfo> selected;  // the item whose details are shown

    static bool busy() { return server().WEB_SENDING; }
    // Null if the window was destroyed with its scene. A response may arrive after that.
    static CGUIBazzoItem* built() { return findBuiltWindow<CGUIBazzoItem>("CGUIBazzoItem"); }

    void Init() override {
        for (auto tab : {eBazzoItemTab::deposit, eBazzoItemTab::purchase})
            m_TabIcon[static_cast<int>(tab)].onClick([this, tab] {
                if (tab != m_curTab) setTab(tab);
            });
        at("TopBar/Btn_Close")->onClick([this] { return CloseBtn(); });
        takeButton->onClick([this] { return TakeBtn(); });
    }

    void LanguageSetting() override {
        setTexts({{"TopBar/NameTex/Text", 8},
                  {"Tap/Tap0/Text", 4},
                  {"Tap/Tap1/Text", 5},
                  {"Left_Upgrade/Button/Btn_Text", 6}});
    }

    void Open() override {
        LanguageSetting();
        m_curTab = eBazzoItemTab::max;
        m_TabIcon.choose(0);
        m_Scrollview.RemoveAll();
        select({});
        Market::BazzoOutboxListSend([](std::optional<Market::Entries> entries) {
            auto* window = built();
            if (!window) return;
            if (entries) window->m_listItem = std::move(*entries);
            window->setTab(eBazzoItemTab::deposit);
        });
    }

    void setTab(eBazzoItemTab tab) {
        m_curTab = tab;
        m_TabIcon.choose(static_cast<int>(tab));
        tabItems = m_listItem;
        std::erase_if(tabItems, [&](auto& entry) { return entry.purchased != (tab == eBazzoItemTab::purchase); });
        select({});
        const int slots = std::max(static_cast<int>(tabItems.size()), ownItems().ItemInvenCount);
        m_Scrollview.Init(slots, [this](NGUIItemUpgradeSlot& row, int i) {
            if (i >= std::ssize(tabItems)) return row.SetEmptyData();
            row.SetBazzoItemData(tabItems[i].itemCode, tabItems[i].level, [this, i] { return ClickSlot(i); });
            row.chosen->show(isSelected(i));
        });
    }

    bool isSelected(int i) const {
        return selected && i < std::ssize(tabItems) && tabItems[i].gameItemID == selected->gameItemID;
    }

    Click ClickSlot(int i) {
        if (busy()) return Click::Ignored;
        select(isSelected(i) ? std::nullopt : std::optional(tabItems[i]));
        for (auto* row : m_Scrollview.shown()) row->chosen->show(isSelected(row->index));
        return Click::Done;
    }

    void select(std::optional<ItemBazzoSlotInfo> entry) {
        selected = std::move(entry);
        const auto* kind = selected ? tables().GetBaseItem(selected->itemCode) : nullptr;
        info->show(kind);
        dim(*takeButton, !kind);
        hint->show(!kind && m_curTab != eBazzoItemTab::max);
        // "Choose an item"; "You have left nothing at the market"; "Nothing that you bought is waiting"
        hint->showText(!tabItems.empty() ? 96550 : m_curTab == eBazzoItemTab::deposit ? 96551 : 96552);
        card.show(kind);
        stall->show(!kind);
        if (!kind) return;
        card.set(*kind, std::max(selected->level, 0));
        name->text(kind->Name.localized());
        rank->text(GetString(kind->Grade > 6 ? 144 : 143));  // rare, common
        showOption(0, selected->optCode1, selected->optStat1, selected->optValue1);
        showOption(1, selected->optCode2, selected->optStat2, selected->optValue2);
    }

    void showOption(int line, int code, int stat, int value) {
        const auto* option =
            tables().GetItemOption(static_cast<std::uint32_t>(code), static_cast<Common::eItemStat>(stat));
        optionNames[line]->show(option);
        optionValues[line]->show(option);
        if (!option) return;
        optionNames[line]->text(COtherConverter::GetItemOptionName(option->Option));
        optionValues[line]->text(value + std::int64_t{selected->level} * option->EnchatPlusValue);
    }

    Click TakeBtn() {
        if (busy()) return Click::Ignored;
        if (!selected) return Click::Done;
        if (std::cmp_greater_equal(ownItems().MemItemDataList.size(), ownItems().ItemInvenCount)) {
            navi().PopupOpen(Common::eNaviPopUpType::itemfull);
            return Click::Done;
        }
        const auto id = selected->gameItemID;
        Market::BazzoPickupSend(id, [id](bool ok) {
            auto* window = built();
            if (!window) return;
            if (ok) std::erase_if(window->m_listItem, [&](auto& entry) { return entry.gameItemID == id; });
            if (window->m_curTab != eBazzoItemTab::max) window->setTab(window->m_curTab);
        });
        return Click::Done;
    }

    Click CloseBtn() {
        if (busy()) return Click::Ignored;
        windows().ClouseWindow(MemClassName);
        return Click::Done;
    }
};
const WindowClass<CGUIBazzoItem> known{"CGUIBazzoItem"};
}
