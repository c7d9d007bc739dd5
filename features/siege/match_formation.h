#pragma once
#include "features/formation/formation_base.h"
#include "player/town_unit_manager.h"

// Arranges the team of a siege and the engines of both kinds of week, and begins the siege.
class CGUIMatchFormationAttack : public CGUIFormationBase {
public:
    using Side = SiegeRules::Side;

    CGUIMatchFormationAttack();
    void SelectUnitData() { CreateUnit(); }  // other engines have been chosen
    void SetNaviSettingCompelete();          // those of a quest: now only the siege is left
    static bool questLeadsTo(Side side);     // to an engine of this side

private:
    // Four for the engines that attack, then four for those that defend.
    struct EnginePlace : Piece {
        Ref<Picture> MemUnitPlane = at("Plane");
        Ref<Object> MemUnitPos = at("UnitPos");
        Ref<Object> MemUnitObj;
        void stand(Side side, std::uint32_t code);
    };

    void Init() override;
    void Open() override;
    void Update() override;
    void Close() override;
    void start() override;
    void did(Deed deed) override;
    void CreateChar() override;

    void CreateUnit();
    void UnitSlotTouch(int place);
    static void SpendCaratDelegate();

    Pieces<EnginePlace, 8> MemUnitSet = at("CharPoint/Unit{}");
    Ref<Label> hint = at("InvenBG/Soldier_Promotion/Hint");
};
