#pragma once
#include "ui/cards.h"
#include "ui/popup_records.h"
#include "ui/window.h"

struct Reward;

// Shows one reward, and offers the way to where it is now.
//   CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, row.RewardCode);
class CNGUIGetItemPopup : public INGUIWin {
public:
    // What the code is that of.
    enum Kind : std::int32_t {
        Soldier,
        Item,
        EarnedSoldier,  // these two also say where it has gone
        EarnedItem,
        SkillBook,    // an item, newly crafted
        Material,     // an item, newly combined
        Star,         // a goal for stars
        DungeonFind,  // what a stage may bring: it is not gained yet
        HellFind,
        Mail  // a mail reward
    };

    static void show(Kind kind, std::uint32_t code);
    static void show(Common::GoMailRewardData gift);
    static void showGift(const Reward& gift);  // with the usual words

    // What it shows when it is next opened without data.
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

    void layOut();
    void setReward(Reward reward, const std::string& beforeName);
    void offer(int text, OnClick way);
    void hangBelow(int camera);
};
