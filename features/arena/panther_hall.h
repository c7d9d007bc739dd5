#pragma once
#include "engine/animator.h"
#include "features/special/panther_reward.h"
#include "protocol/records.h"
#include "ui/price.h"
#include "ui/window.h"

// Three cards lie face down. Every few hours the player takes one for free, or earlier for honor. Then all three are
// revealed for 30 seconds, in which the player can take a second one for crystals.
class NGUIPanther : public INGUIWin {
public:
    static NGUIPanther* opened();  // null while it is closed

    void RandomItemPacket(int slot, const SPanterData& data);  // reveals the cards; the one in `slot` was taken
    void RefreshItem();                                        // turns the cards face down
    void RefreshData();                                        // shows that a card can be taken now
    void takeFailed();                                         // the server hasn't given the player a card
    void TutorialGoLobbyOn();

    // Not called by the game:
    void CashPlusBtn();  // opens the shop's crystals

private:
    struct Slot : Piece {
        Ref<Animator> card = at("Icons");
        Ref<Picture> equipIcon = at("Icons/equipicon"), chrIcon = at("Icons/chrIcon"), itemIcon = at("Icons/itemIcon");
        Ref<Object> back = at("Icons/icon_back_panter"), front = at("Icons/Front");
        Ref<Object> received = at("Icons/jfx-hall@Up_effct");
        Ref<Object> waiting = at("Icons/jfx-hall@time_selection_ready"), ready = at("Icons/jfx-hall@time_selection_on");

        void faceDown();
        std::string faceUp(const PantherReward& reward);  // returns the reward's name; empty: its name plate is hidden
    };
    struct Plate : Piece {
        Ref<Label> name = at("Label");
    };

    Pieces<Slot, 3> slots{at("Icons/PanterIcon_{}"), 1};
    Pieces<Plate, 3> plates = at("Btn_{}");
    Ref<Animator> board = at("Icons");
    Ref<Object> rolling = at("Icons/jfx-hall@item_selection_rolling"), pillar = at("Icons/jfx-hall@pillar_light");
    Ref<Object> takeButton = at("Btn_Random"), hint = at("Label_RandomHelp"), lobbyButton = at("Btn_Lobby");
    Ref<Object> afterTake = at("ReSelet"), instant = at("instantlySelet");
    Price retakePrice = at("ReSelet/Btn_Re/Icon_Cash"), instantPrice = at("instantlySelet/Btn_instantly/Icon_Cash");
    Ref<Object> time = at("Time");
    Ref<Label> timeName = at("Time/Label_Name"), timeLeft = at("Time/Label_Time");
    Ref<Object> cover = at("Cover");  // covers the top bar during an effect

    Running effect;
    bool playing = false;  // an effect is running
    bool blocksBackKey = false;
    bool whitened = false;         // the screen has faded to white
    bool m_ReBuyBtnCilck = false;  // the player has used the panel that follows a take

    void Init() override;
    void Open() override;
    void Update() override;
    void HideWindow(bool hide) override;
    void Close() override;

    void DataSetting();
    void IconSetting();
    void clearBoard();

    bool mayTap();
    void MainBtn(bool paid);
    void SendBuy();
    Click InstantlyDelegate();
    void IconBtn(int slot);
    void ReBuyOkBtnDelegate();

    void blockBackKey();
    void play(Routine show);
    void release();
    Routine reveal(int taken, SPanterData data);
    Routine turnFaceDown();
};
