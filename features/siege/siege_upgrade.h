#pragma once
#include "features/siege/engine_bar.h"
#include "features/soldier/soldier_pieces.h"
#include "features/soldier/stair_key.h"
#include "ui/price.h"
#include "ui/rows.h"
#include "ui/tab_row.h"
#include "ui/window.h"

class UpgradeScene;

// The siege workshop, where engines are raised level by level, and then to the next rank. Opened with the number of a
// tab: 0 for the engines of attack weeks, 1 for those of defence weeks.
class CGUISiegeUpgradeWin : public INGUIWin, public StairOwner {
public:
    using Engine = Common::sTownUnit;

    void StartEffect(const Engine& before, const Engine& now);  // shows the upgrade of an engine
    void StartSucEffect() override;

private:
    struct CGUISiegeUpgradeBar : EngineBar {
        Ref<Object> ready = at("Ready"), lock = at("Lock"), chosen = at("Cover");
    };
    struct Stat : Piece {
        void set(int now, int next);  // next 0: shows "Max"
        Ref<Label> value = at("Value"), after = at("PlusValue");
    };
    struct Rank : Piece {  // the selected engine's next rank, or its last one
        explicit Rank(Ref<Object> object) { put(std::move(object)); }
        Ref<Label> caption = at("Caption");
        StarRow stars = at("Star");
    };
    struct Cogs : ItemCard {  // material for the next rank
        Ref<Label> count = at("Label");
    };

    void Init() override;
    void Open() override { Open(0); }
    void Open(const Value& tab) override;
    void HideWindow(bool hidden) override;
    void Close() override;

    SiegeRules::Side side() const { return static_cast<SiegeRules::Side>(MemTaps.chosen()); }
    Engine selected() const { return CTownUnitManager::GetInst().unit(side(), number); }
    void select(int number);
    void fill(CGUISiegeUpgradeBar& row, int number);
    void rowTapped(int number);
    void UpdateData();
    void showGrowth();
    void showStats(const Engine& unit, const std::optional<SiegeRules::Growth>& growth);
    void showPrice(const std::optional<SiegeRules::Growth>& growth);
    void showCogs();
    void upgrade();
    void goToSiege();

    int number = 1;  // of the selected engine
    TabRow MemTaps = at("Tap");
    Rows<CGUISiegeUpgradeBar> MemScroll = at("List/Scrollview");

    Ref<Object> MemChrPos = at("Engine/ChrPos"), MemSelectModel;
    Ref<Label> MemName = at("Engine/Name");
    SkillIcon skill = at("Engine/Skill");
    Rank MemRank{at("Engine/Rank")};
    Pieces<Stat, 4> MemStats = at("Engine/Stats/{}Info");
    Stat &MemLevel = MemStats[0], &MemAttack = MemStats[1], &MemDefence = MemStats[2], &MemHp = MemStats[3];
    Ref<Label> hint = at("Engine/Hint");
    Ref<Object> MemMaterial = at("Engine/Material");
    Pieces<Cogs, 2> MemNeeded = at("Engine/Material/Icon{}");
    Pieces<ItemCard, 4> MemStones = at("Engine/Stones/Icon{}");
    Ref<Object> MemButton = at("Engine/Button");
    Ref<Label> MemBtnText = at("Engine/Button/Btn_Text");
    Price MemPrice = at("Engine/Button/Price");

    Ref<UpgradeScene> MemEffectObj;
};
