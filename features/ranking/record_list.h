#pragma once
#include "ui/cards.h"
#include "ui/window.h"

// "include record_bar": a past battle with another player, 770x94.
struct RecordBar : Row {
    struct Mark : Piece {
        Mark(Ref<Object> object) { put(std::move(object)); }
        Ref<Label> MemRankValue = at("Number");
    };

    void set(int leader, int level, std::string_view name);
    // `rankChange` is the number of ranks that the player has risen or fallen by; empty: it isn't shown.
    void setResult(bool won, std::optional<int> rankChange = {});

    ItemCard MemIcon = at("Char_Icon");
    Ref<Label> MemName = at("Name_Text");
    Ref<Label> MemTime = at("Time_Text");
    Ref<Label> MemRankNumber = at("Score_Text");
    Mark MemWin = at("Result/Win"), MemLose = at("Result/Lose");
};

// A window with the player's last battles. A tap on one shows the opponent.
class RecordList : public INGUIWin {
protected:
    virtual int count() const = 0;
    virtual void fill(RecordBar& row, int index) = 0;
    virtual void OpenInfoDelegate(int index) = 0;
    void Open() override { MemScroll.ReSelectData(count()); }

private:
    void Init() final;
    void LanguageSetting() final { MemScroll.ReSelectDataSavePos2(count()); }

    Rows<RecordBar> MemScroll = at("Body/Scroll");
};
