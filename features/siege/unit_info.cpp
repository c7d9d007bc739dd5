#include "data/tables.h"
#include "features/siege/match_data.h"
#include "features/soldier/soldier_pieces.h"
#include "ui/window.h"

namespace {
// Shows the stats and the skill of another player's engine. Opened with a CServerMatchUnitData.
class CGUIDuelUnitInfoPopup : public INGUIWin {
    Ref<Picture> MemUnitIcon = at("Body/Soldier_Icon");
    Ref<Label> MemUnitEnchant = at("Body/Soldier_Icon/Enchant_Text");
    Ref<Label> MemUnitName = at("Body/Soldier_Info/Name_Text");
    Ref<Label> MemUnitInfo = at("Body/Soldier_Info/Info_Text");
    Ref<Label> MemAttValue = at("Body/Soldier_Info/Info_Attack_Text/Value");
    Ref<Label> MemDefValue = at("Body/Soldier_Info/Info_Def_Text/Value");
    Ref<Label> MemHPValue = at("Body/Soldier_Info/Info_Hp_Text/Value");
    SkillIcon MemSkillIcon = at("Body/Skill/Active_Icon0");
    Ref<Object> MemNoSkill = at("Body/Skill/None");
    CGUIToolTip Memtootip = at("");

    void Init() override {
        closeOn(at("Body/Btn_Close"));
        MemSkillIcon.useTooltip(Memtootip, Common::eToolTipArrowType::eBottomLeft);
    }

    void Open() override {
        const auto unit = MemParamData.get(CServerMatchUnitData{});
        const auto* kind = tables().GetMercenaryData(unit.UnitCode);
        if (!kind) return;
        const auto state = tables().GetTownUnitState(unit.UnitCode, unit.Enchant);
        MemUnitIcon->cell(kind->MemTexture);
        MemUnitEnchant->text(unit.Enchant ? fmt::format("+{}", unit.Enchant) : "");
        MemUnitName->text(kind->MemName.localized());
        MemUnitInfo->text(kind->MemStory.localized());
        MemAttValue->text(state.UnitAtt);
        MemDefValue->text(state.UnitDef);
        MemHPValue->text(state.UnitHP);
        MemSkillIcon.setPassive(kind->MemPassiveSkill);
        MemNoSkill->show(!MemSkillIcon.shown());
    }
};

const WindowClass<CGUIDuelUnitInfoPopup> unitInfo{"CGUIDuelUnitInfoPopup"};
}
