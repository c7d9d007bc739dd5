#pragma once
#include <optional>

#include "data/soldier_growth.h"
#include "player/soldier_data_base.h"
#include "ui/cards.h"
#include "ui/price.h"

class CGUISoldierUpgrade;

inline Growth::Soldier growthOf(const CSoldierDataBase& soldier) {
    return {soldier.MemMercenaryBase, soldier.MemLevel, soldier.MemExp, soldier.MemTranscend};
}

// Base of the panels in the left half of the upgrade window, one for each kind of upgrade. The panel also decides what
// the window's list offers. It stores the chosen soldiers as server keys; 0 means none.
class ISoldierUpgradeLeftWin : public Piece {
public:
    ISoldierUpgradeLeftWin(CGUISoldierUpgrade& window, Ref<Object> object) : window(window) { put(std::move(object)); }

    virtual void Init() = 0;
    virtual void Open() { ClearIcon(); }
    virtual void Update() {}
    virtual void ClearIcon() = 0;   // clears the choice
    virtual void UpdateInfo() = 0;  // shows the choice; soldiers that have left the roster are dropped

    virtual void preselect(const CSoldierDataBase& soldier) = 0;     // called when the window is opened for a soldier
    virtual void ScrollBarBtn(const CSoldierDataBase& soldier) = 0;  // called when a soldier's row is tapped

    // The order of the list: lower keys come first. Soldiers without a key aren't listed.
    virtual std::optional<std::int64_t> sortKey(const CSoldierDataBase& soldier) const = 0;
    virtual bool Active(const CSoldierDataBase& soldier) const = 0;  // the soldier can be chosen now
    virtual void mark(SoldierCard& row, const CSoldierDataBase& soldier) const = 0;
    virtual int emptyListText() const = 0;  // text id

    // The soldiers in the scene that shows the result: the one that is upgraded and the one that is used up for it, or
    // the two that are combined. 0: none.
    virtual std::array<std::int64_t, 2> actors() const = 0;

protected:
    static SoldierPtr findSoldier(std::int64_t pk);
    static SoldierPtr fill(SoldierCard& slot, std::int64_t& pk);  // sets `pk` to 0 if the soldier has left the roster
    static bool isLeader(std::int64_t pk);

    // When these return true, they have told the player why.
    static bool refuseProtected(std::int64_t pk, int title = 925, int leaderText = 927);  // it is the leader, or locked
    static bool refuseDefender(std::int64_t pk, int title = 925);  // always false, as defenders may be used
    static bool refuseWithoutGold(std::uint32_t cost);

    void showGold(std::uint32_t cost, std::optional<std::int64_t> shown = {});  // shown: number to show instead of cost
    void ask(int text, std::function<void()> confirmed);  // asks before a valuable soldier is used as material
    void refresh();                                       // called when a tap on a slot has changed the choice

    CGUISoldierUpgrade& window;
    Ref<Label> MemHelpText = at("Info/Label_Info");
    Ref<Object> MemButton = at("Button");
    Price MemCost = at("Cost");
};
