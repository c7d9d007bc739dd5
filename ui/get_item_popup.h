#pragma once
#include "ui/cards.h"
#include "ui/popup_records.h"
#include "ui/window.h"

struct Reward;

// Shows a reward, and offers to go to the place where it is now.
//   CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, row.RewardCode);
class CNGUIGetItemPopup : public INGUIWin {
public:
    // The kind of reward that the code stands for. The texts and the second button depend on it, too.
    enum Kind : std::int32_t {
        Soldier,
        Item,
        EarnedSoldier,  // EarnedSoldier and EarnedItem add a line to the texts of Soldier and Item
        EarnedItem,
        SkillBook,    // a newly crafted item
        Material,     // a newly combined item
        Star,         // a goal that is reached with a number of stars
        DungeonFind,  // a possible reward of a stage, not received yet
        HellFind,     // the same in the hell dungeon
        Mail          // a mail reward
    };

    static void show(Kind kind, std::uint32_t code);
    static void show(Common::GoMailRewardData gift);
    static void showGift(const Reward& gift);  // with the standard texts: a gift is waiting in the mail box

    // Sets what is shown when the popup is next opened without data.
    void SetData(Kind kind, std::uint32_t code) {
        MemType = kind;
        MemValue = code;
    }

private:
    Ref<Label> MemTitleText = at("PopupBg/Title/Title_text");
    ItemCard MemCard = at("PopupBg/Type_6/Card");
    Ref<Label> MemItemNameText = at("PopupBg/Type_6/Name_text");
    Ref<Label> MemGetInfoText = at("PopupBg/Type_6/Boby_text");
    Ref<Object> MemOkBtn = at("PopupBg/OkBtn");
    Ref<Object> MemMoveBtn = at("PopupBg/MoveBtn");
    Ref<Label> MemMoveBtnText = at("PopupBg/MoveBtn/Label");
    Ref<Object> MemOneOkBtn = at("PopupBg/CenterBtn");
    Ref<Object> MemCloseBtn = at("PopupBg/Button_X");
    Ref<Object> MemEffectObj = at("hui-flare01");

    Kind MemType = Soldier;
    std::uint32_t MemValue = 0;

    void Init() override;
    void Open() override;
    void Open(const Value& data) override;
    void Close() override;

    void setContent();
    void setReward(Reward reward, const std::string& beforeName);
    void setMoveButton(int text, OnClick onMove);
    void attachTo(int camera);  // moves the popup to this UI camera; 0 is in front of all other popups
};
