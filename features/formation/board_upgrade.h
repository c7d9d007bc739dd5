#pragma once
#include "player/formation.h"
#include "ui/price.h"

// "include board_upgrade": what a board gives now and at its next level, and what that level takes.
class BoardUpgrade : public Piece {
public:
    struct Words {
        int statNames;      // the first of their texts
        std::string needs;  // before the player's level
    };
    explicit BoardUpgrade(std::string_view requirement) : MemLvTxt(at(requirement)) {}

    // `level` decides whether there is a next one, and who may have it. Gives its price.
    int fill(Common::eFormationTab board, int level, const Words& words);
    bool locked() const { return MemLvCover->shown(); }  // the player's level is too low

    Ref<Object> MemCloseBtn = at("Body/Btn_Close"), MemUpgradeBtn = at("Body/Button");

private:
    struct Bonus : Piece {
        Ref<Label> MemOptionNameText = at("Info_Text");
        Ref<Label> MemOptionValue = at("Value"), MemNextOptionValue = at("Next_Value");
    };
    Ref<Label> MemTitleText = at("Body/Title/Name_Text"), MemHelpText = at("Body/InfoText");
    Price MemUpgradeCost = at("Body/Button/Price");
    Ref<Object> MemLvCover = at("Body/Button/Cover");
    Ref<Label> MemLvTxt;
};

// The same inside another window ("include board_upgrade_panel"), which hears of "FormationPopupClose" and
// "FormationUpgrade".
class CGUIFormationUpgradePpopup : public BoardUpgrade {
public:
    CGUIFormationUpgradePpopup() : BoardUpgrade("Body/LimitText") {}
    void Init(Ref<Object> layout, std::function<void(std::string_view)> clicked);
    void OpenPopup(Common::eFormationSlot slot, Common::eFormationTab tab);
    void DataSetting(Common::eFormationTab tab);
    void ClosePopup() { show(false); }

private:
    Common::eFormationSlot Memslot{};
};
