// The lobby's menus for soldiers, equipment and events. Names and icons are from the menu table, which has a column for
// each menu; `entries` says what each button opens.
#include "data/string_manager.h"
#include "data/tables.h"
#include "features/arena/panther_manager.h"
#include "features/item/upgrade_tabs.h"
#include "features/lobby/lobby_button.h"
#include "features/market/market.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_manager.h"
#include "features/quest/star_data_manager.h"
#include "features/soldier/upgrade_open_type.h"
#include "net/server_manager.h"
#include "ui/window_manager.h"

using namespace Common;

namespace {
enum Column { soldiers, equipment, events };

struct Entry {
    Column column;
    int number;  // place in the menu, from 1
    WindowLink link;
    bool (*hasNews)() = nullptr;  // true: the entry gets a mark, since something new waits there
};

WindowLink upgrade(eSoldierUpgradeState tab) { return {"CGUISoldierUpgrade", CSoldierUpgradeOpenType{.type = tab}}; }

const Entry entries[] = {
    {soldiers, 1, upgrade(eSoldierUpgradeState::Reinforcement)},
    {soldiers, 2, upgrade(eSoldierUpgradeState::Evolution)},
    {soldiers, 3, upgrade(eSoldierUpgradeState::Combine)},
    {soldiers, 4, upgrade(eSoldierUpgradeState::Transcendence)},
    {soldiers, 6, {"CUIMaterialStorageUI"}},
    {soldiers, 7, {"CGUICollection_N", 0}, [] { return stars().rewardIsDue(eStarType::Collection); }},

    {equipment, 1, {"NGUIItemUpgrade", eItemUpgradeTab::Strengthen}},
    {equipment, 2, {"NGUIItemUpgrade", eItemUpgradeTab::CraftSkillBook}},
    {equipment, 3, {"CGUISiegeUpgradeWin", 0}},
    {equipment, 4, {"CGUICollection_N", 1}},

    {events, 1, {"CGUIAttendanceCheck"}},
    {events, 2, {"CGUIConnectionReward"}, [] { return CAsscessTimeManager::GetInst().GetAccessRewardState(); }},
    {events, 3, {"CGUITimeEventKeyReward"}, [] { return CEventManager::GetInst().SetKeyGetTimeState(); }},
    {events, 4, {"CGUIEventType2"}, [] { return CEventManager::GetInst().EventType2NewChack(); }},
    {events, 6, {"CGUIEventUI_Roulette"}, [] { return CEventManager::GetInst().CheckEventRoulette(); }},
    {events, 7, {"NGUIPanther"}, [] { return hall().m_NowPhase == PantherManager::Phase::eCanGetIt; }},
};

// A menu with up to ten entries in two rows, on a board that fits their number.
class Menu : public INGUIWin {
protected:
    struct Slot : Piece {
        Ref<Picture> MemIconTex = at("Texture");
        Ref<Label> MemIconStr = at("Label");
        Ref<Object> MemIconNew = at("New");
    };
    static constexpr int perRow = 5;

    Ref<Object> MemBackdrop = at("BG_01");
    Ref<Object> MemBody = at("Body");
    Ref<Object> MemName = at("Body/Name");
    Ref<Label> MemTitle = at("Body/Name/Label");
    Ref<Object> MemGrid[2] = {at("Body/Grid/Grid_01"), at("Body/Grid/Grid_02")};
    Pieces<Slot, perRow> MemIcon[2] = {at("Body/Grid/Grid_01/0{}_Icon"), at("Body/Grid/Grid_02/0{}_Icon")};

    Column MemPopupType;
    explicit Menu(Column column) : MemPopupType(column) {}

    Slot& slot(int number) { return MemIcon[(number - 1) / perRow][(number - 1) % perRow]; }

    void Init() override { closeOn(MemBackdrop); }

    void Open() override {
        for (int number = 1; number <= 2 * perRow; ++number) {
            slot(number).show(false);
            slot(number).onClick({});
            slot(number).MemIconNew->show(false);
        }
        eachRow([this](int number, int, int icon) {
            if (number) {
                slot(number).show();
                slot(number).MemIconTex->cell(icon);
            }
        });
        for (auto& entry : entries)
            if (entry.column == MemPopupType) slot(entry.number).onClick(handler(entry.link));
        addOwnEntries();
        arrange();
        LanguageSetting();
        Update();
    }

    void Update() override {
        for (auto& entry : entries)
            if (entry.column == MemPopupType && entry.hasNews) slot(entry.number).MemIconNew->show(entry.hasNews());
    }

    void LanguageSetting() override {
        eachRow([this](int number, int name, int) {
            // Unlike showText, this keeps the layout's font size.
            (number ? slot(number).MemIconStr : MemTitle)->text(GetString(name));
        });
    }

    virtual OnClick handler(const WindowLink& link) { return link.handler(); }
    virtual void addOwnEntries() {}

private:
    // Calls `use` with the number, text id and icon of each row in this menu's column. Number 0 is the title.
    void eachRow(auto use) {
        for (auto& row : tables().MemLobbyPopupMenu)
            if (row.Name[MemPopupType] > 0 && row.Type >= eLobbyPopup::eTitle && row.Type <= eLobbyPopup::eButton10)
                use(static_cast<int>(row.Type), row.Name[MemPopupType], row.Icon[MemPopupType]);
    }

    void arrange() {
        constexpr float pitch = 200;
        float counts[2] = {};
        for (int row : {0, 1}) {
            for (auto& one : MemIcon[row]) counts[row] += one.shown();
            float x = (1 - counts[row]) * pitch / 2;
            for (auto& one : MemIcon[row])
                if (one.shown()) one.object().place(std::exchange(x, x + pitch), 0);
        }
        const bool two = counts[1] > 0;
        MemGrid[0]->place(0, two ? 71 : 20);
        MemGrid[1]->show(two);
        const float top = two ? 200 : 149, bottom = two ? -170 : -79;
        MemBody->size(std::max({counts[0], counts[1], 3.f}) * pitch + 50, top - bottom);
        MemName->place(0, (top - bottom) / 2);
        MemGrid[0]->parent()->place(0, -(top + bottom) / 2);
    }
};

// The menu of the screens for soldiers.
class CGUILobby_Menu_Partner_Popup_UI : public Menu {
public:
    CGUILobby_Menu_Partner_Popup_UI() : Menu(soldiers) {}
};

// The menu of the screens for equipment. Its fifth entry is the item market, if the server has one.
class CGUILobby_Menu_Equip_Popup_UI : public Menu {
public:
    CGUILobby_Menu_Equip_Popup_UI() : Menu(equipment) {}

private:
    static constexpr int market = 5;

    void addOwnEntries() override {
        slot(market).show(server().m_bazzoCheckFlag == 1);
        slot(market).MemIconTex->name("menu_market");
        slot(market).onClick(unlessWaiting(Market::openItems));
    }

    void LanguageSetting() override {
        Menu::LanguageSetting();
        slot(market).MemIconStr->text(CStringManager::GetInst().GetHollinString(8));  // "Item market"
    }
};

// The menu of the screens for events.
class CGUILobby_Menu_Event_Popup_UI : public Menu {
public:
    CGUILobby_Menu_Event_Popup_UI() : Menu(events) {}
};

// The menu for soldiers or for equipment, depending on the column with which it is opened. It makes no click sounds,
// and closes when an entry is chosen. No button opens it.
class CUILobbyMenuPopupUI : public Menu {
public:
    CUILobbyMenuPopupUI() : Menu(soldiers) {}

private:
    void Init() override {
        Menu::Init();
        MemBackdrop->quiet();
        for (int number = 1; number <= 2 * perRow; ++number) slot(number).object().quiet();
    }

    void Open(const Value& group) override {
        MemPopupType = group.get<int>(soldiers) == equipment ? equipment : soldiers;
        Menu::Open();
    }

    OnClick handler(const WindowLink& link) override {
        return [this, &link] {
            windows().OpenWindow(link.window, link.data);
            windows().ClouseWindow(MemClassName);
        };
    }
};

const WindowClass<CGUILobby_Menu_Partner_Popup_UI> soldierMenu{"CGUILobby_Menu_Partner_Popup_UI"};
const WindowClass<CGUILobby_Menu_Equip_Popup_UI> equipmentMenu{"CGUILobby_Menu_Equip_Popup_UI"};
const WindowClass<CGUILobby_Menu_Event_Popup_UI> eventMenu{"CGUILobby_Menu_Event_Popup_UI"};
const WindowClass<CUILobbyMenuPopupUI> columnMenu{"CUILobbyMenuPopupUI"};
}
