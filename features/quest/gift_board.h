#pragma once
#include "engine/tween.h"
#include "ui/cards.h"
#include "ui/window.h"

// "include gift_step": a gift for waiting, and its button.
struct GiftStep : Piece {
    enum class State {
        later,  // an earlier gift must be taken first, or the time isn't reached
        next,   // the wait for this gift runs
        due,
        taken
    };

    Ref<Picture> MemBtn = at("Button");
    Ref<Label> MemBtnText = at("Button/Label");
    Ref<Label> MemGetReward = at("Label_Complete");
    Ref<Object> MemCover = at("Cover");

    void set(State state) {
        MemCover->show(state == State::later);
        MemBtn->show(state != State::taken);
        MemBtn->name(state == State::due ? "button_gold" : "pill");  // until the gift is due, this only shows a time
        MemGetReward->show(state == State::taken);
    }
    static void markTaken(ItemCard& gift, bool taken) {
        gift.dim(taken);
        gift.check->show(taken);
    }
};

// "include gift_board": a window with gifts for waiting, and a guide who slides in and then speaks.
class GiftBoard : public INGUIWin {
protected:
    Ref<Object> MemSpeechbubble = at("SpeechBubble");
    Ref<Object> MemCloseBtn = at("Body/Btn_X");
    Ref<Object> MemBack = at("Back");

    void Init() override {
        Ref<Motion>(at("NPC"))->onEnd([this] { TweenEnd(); });
    }
    void LanguageSetting() override {
        if (MemSpeechbubble->shown()) TweenEnd();
    }

private:
    Ref<Object> MemTextBoxImg = at("SpeechBubble/Sprite");
    Ref<Label> MemTxtBoxInfo = at("SpeechBubble/Label_Info");

    void TweenEnd() {
        const float width = MemTxtBoxInfo->textSize().x + 50;
        MemTextBoxImg->size(width, MemTextBoxImg->size().y);
        MemTextBoxImg->place(width / 2, 0);
        MemSpeechbubble->show();
    }
};
