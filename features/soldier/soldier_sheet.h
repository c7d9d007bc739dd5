#pragma once
#include "features/soldier/soldier_pieces.h"
#include "ui/cards.h"
#include "ui/window.h"

// Base of the windows with the layout "cguisoldierinfopopup": a soldier's stats, equipment and skills. A tap on an item
// or a skill explains it.
class SoldierSheet : public INGUIWin {
protected:
    struct Stats {
        double attack, defence, hp, speed;
    };
    void show(const MercenaryBase& kind, const Stats& stats);  // shows everything but the level and the equipment

    static constexpr int firstBook = 3;  // the slots with this number and above hold skill books
    virtual void explainItem(int part) = 0;
    void explain(int part, std::string_view name, std::string_view options);
    void explainBook(int part, std::uint32_t skill);

    Ref<Label> MemCharEnchant = at("Body/Soldier_Icon/Enchant_Text");
    Ref<Label> MemCharLevel = at("Body/Soldier_Info/Info_Lv_Text/Value");
    Ref<Label> MemMaxLevel = at("Body/Soldier_Info/Info_Lv_Text/ValueMax");
    Pieces<ItemCard, 5> MemItemTex = at("Body/Equip/Icon{}");
    SkillRow MemSkillTex = at("Body/Skill");
    CGUIToolTip Memtootip = at("");

private:
    void Init() final;
    void LanguageSetting() final;

    Ref<Picture> MemCharTex = at("Body/Soldier_Icon");
    Ref<Label> MemCharName = at("Body/Soldier_Info/Name_Text");
    Ref<Label> MemCharTypeText = at("Body/Soldier_Info/Job_Text");
    Ref<Label> MemAttack = at("Body/Soldier_Info/Info_Attack_Text/Value");
    Ref<Label> MemDefence = at("Body/Soldier_Info/Info_Def_Text/Value");
    Ref<Label> MemHp = at("Body/Soldier_Info/Info_Hp_Text/Value");
    Ref<Label> MemSpeed = at("Body/Soldier_Info/Info_Speed_Text/Value");
    const MercenaryBase* MemMercenaryData = nullptr;
};
