#pragma once
#include "player/formation.h"
#include "ui/price.h"

// Layout "include board_upgrade": a board's bonuses now and at its next level, and what that level costs.
class BoardUpgrade : public Piece {
public:
    struct Words {
        int statNames;           // text id of the first stat
        std::string levelLabel;  // text in front of the required player level
    };
    explicit BoardUpgrade(std::string_view requirement) : MemLvTxt(at(requirement)) {}

    // `level` is usually the board's own. It decides whether there is a next level, and which player level that
    // requires. Returns the price of the next level.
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

// Not used by the game: the same for a part of another window, with the layout "include board_upgrade_panel". Taps call
// `clicked` with "FormationPopupClose" or "FormationUpgrade".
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
