#pragma once
#include "features/formation/formation_base.h"
#include "player/town_unit_manager.h"

// Arranges the team and the engines for sieges, and starts a siege. In attack weeks, the player attacks towns; in
// defence weeks, they defend their own. Each kind of week has its own engines.
class CGUIMatchFormationAttack : public CGUIFormationBase {
public:
    using Side = SiegeRules::Side;

    CGUIMatchFormationAttack();
    void SelectUnitData() { CreateUnit(); }  // other engines were chosen
    void SetNaviSettingCompelete();       // a quest's engine was chosen: leads on to the button that starts the siege
    static bool questLeadsTo(Side side);  // a quest leads to an engine of this side

private:
    // A place for an engine. The first four are for attack weeks, the other four for defence weeks.
    struct EnginePlace : Piece {
        Ref<Picture> MemUnitPlane = at("Plane");
        Ref<Object> MemUnitPos = at("UnitPos");
        Ref<Object> MemUnitObj;
        void setEngine(Side side, std::uint32_t code);
    };

    void Init() override;
    void Open() override;
    void Update() override;
    void Close() override;
    void start() override;
    void onAction(Action action) override;
    void CreateChar() override;

    void CreateUnit();
    void UnitSlotTouch(int place);
    static void SpendCaratDelegate();

    Pieces<EnginePlace, 8> MemUnitSet = at("CharPoint/Unit{}");
    Ref<Label> hint = at("InvenBG/Soldier_Promotion/Hint");
};
