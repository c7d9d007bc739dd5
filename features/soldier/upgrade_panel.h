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

// One way in which soldiers grow: the left half of the upgrade window, and what its list offers meanwhile.
// A panel holds its choice as server keys; 0 is nobody.
class ISoldierUpgradeLeftWin : public Piece {
public:
    ISoldierUpgradeLeftWin(CGUISoldierUpgrade& window, Ref<Object> object) : window(window) { put(std::move(object)); }

    virtual void Init() = 0;
    virtual void Open() { ClearIcon(); }
    virtual void Update() {}
    virtual void ClearIcon() = 0;   // nobody is chosen
    virtual void UpdateInfo() = 0;  // shows the choice, without those who have left the roster

    virtual void preselect(const CSoldierDataBase& soldier) = 0;     // the window was opened for it
    virtual void ScrollBarBtn(const CSoldierDataBase& soldier) = 0;  // its row was tapped

    // The list: lower keys come first, and a soldier without one is left out.
    virtual std::optional<std::int64_t> sortKey(const CSoldierDataBase& soldier) const = 0;
    virtual bool Active(const CSoldierDataBase& soldier) const = 0;  // it may be picked now
    virtual void mark(SoldierCard& row, const CSoldierDataBase& soldier) const = 0;
    virtual int whyEmpty() const = 0;  // the text over a list without anybody

    // Who stands on the stage of the result: the soldier that grows, and the one that goes into it.
    virtual std::array<std::int64_t, 2> actors() const = 0;

protected:
    static SoldierPtr owned(std::int64_t pk);
    static SoldierPtr fill(SoldierCard& slot, std::int64_t& pk);  // forgets the key of one who has gone
    static bool isLeader(std::int64_t pk);

    // These tell the player why, when they say yes.
    static bool spared(std::int64_t pk, int title = 925, int leaderText = 927);  // it leads, or is locked
    static bool defends(std::int64_t pk, int title = 925);
    static bool lacksGold(std::uint32_t cost);

    void showGold(std::uint32_t cost, std::optional<std::int64_t> shown = {});
    void ask(int text, std::function<void()> take);  // before something precious becomes a material
    void changed();                                  // by a tap on a slot

    CGUISoldierUpgrade& window;
    Ref<Label> MemHelpText = at("Info/Label_Info");
    Ref<Object> MemButton = at("Button");
    Price MemCost = at("Cost");
};
