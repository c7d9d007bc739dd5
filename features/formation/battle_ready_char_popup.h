#pragma once
#include "player/soldier_data_base.h"
#include "ui/cards.h"

// Not used by the game: a soldier's stats, items and skills, for a part of another window with the layout "include
// soldier_panel". Taps call `clicked` with "SoldierInfoClose", "ItemTex0" to "ItemTex4" or "Skilltex0" to "Skilltex3".
class CGUIBattleReadyCharPopup : public Piece {
public:
    void Init(Ref<Object> panel, std::function<void(std::string_view)> clicked);
    void SetData(SoldierPtr soldier) { MemData = std::move(soldier); }
    void Open();
    void Close();

    bool MemIsOpen = false;

private:
    void showItems();
    void showSkills();

    SoldierPtr MemData;
    Ref<Object> MemCloseBtn = at("Body/Btn_Close");
    Ref<Picture> MemCharTex = at("Body/Soldier_Icon");
    Ref<Label> MemCharEnchant = at("Body/Soldier_Icon/Enchant_Text");
    Ref<Label> MemCharName = at("Body/Soldier_Info/Name_Text"), MemCharTypeText = at("Body/Soldier_Info/Job_Text");
    Ref<Label> MemCharLevel = at("Body/Soldier_Info/Info_Lv_Text/Value");
    Ref<Label> MemMaxLevel = at("Body/Soldier_Info/Info_Lv_Text/ValueMax");
    Ref<Label> MemAttack = at("Body/Soldier_Info/Info_Attack_Text/Value");
    Ref<Label> MemDefence = at("Body/Soldier_Info/Info_Def_Text/Value");
    Ref<Label> MemHp = at("Body/Soldier_Info/Info_Hp_Text/Value");
    Pieces<ItemCard, 5> MemItemTex = at("Body/Equip/Icon{}");
    Ref<Picture> MemSkillTex[4] = {at("Body/Skill/Active_Icon0"), at("Body/Skill/Active_Icon1"),
                                   at("Body/Skill/Passive_Icon0"), at("Body/Skill/Passive_Icon1")};
};
