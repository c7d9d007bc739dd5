// The crusade's puzzles, and the boxes in which their pieces are found.
#include "data/crusade.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/puzzles.h"
#include "features/special/requests.h"
#include "player/player_manager.h"
#include "ui/cards.h"
#include "ui/window.h"

namespace {
// Shows the three puzzles. A complete one can be exchanged for its reward.
class CGUIBurning_Crusade_UI_Puzzle : public INGUIWin {
    Pieces<PuzzlePicture, 3> pictures{at("PopupBg/Grid_puzzle/0{}_puzzle"), 1};
    Pieces<Ref<Label>, 3> rewards{at("PopupBg/Grid_puzzle/0{}_puzzle/Reward"), 1};
    Pieces<Ref<Object>, 3> buttons{at("PopupBg/Buttons/{}"), 1};

    void Init() override {
        closeOn(at("PopupBg/Btn_X"));
        for (int i = 0; i < buttons.size(); ++i)
            buttons[i]->onClick([kind = i + 1] { SendBurningCrusadeRewardPuzzle(kind); });
    }

    void Open() override {
        for (int i = 0; i < pictures.size(); ++i) {
            const int owned = crusade().MemItem[i];
            pictures[i].set(i + 1, owned, false);
            rewards[i]->text(Reward::mail(Crusade::puzzles[i].reward).name);
            showReady(*buttons[i], owned >= Crusade::pieces);
        }
        Puzzles::markSeen();
    }
};

// Shows what a box contained, and credits it to the player.
class CGUIBurning_Crusade_UI_Reward : public INGUIWin {
    PuzzlePicture puzzle = at("PopupBg/puzzle");
    Ref<Label> gold = at("PopupBg/Gold/Value"), newPieces = at("PopupBg/Pieces/Value");

    void Init() override {
        closeOn(at("PopupBg/Btn_X"));
        closeOn(at("PopupBg/OkBtn"));
    }

    void Open(const Value& data) override {
        const auto box = data.get(C2G_BURNINGCRUSADE_BOXOPEN_ACK{});
        gold->text(grouped(box.ChangeGold - player().Gold));
        CPlayerManager::GetInst().PlayerGold(box.ChangeGold);

        const int kind = box.ItemType;
        puzzle.show(kind >= 1 && kind <= std::ssize(Crusade::puzzles));
        if (!puzzle.shown()) return newPieces->text(0);
        newPieces->text(crusade().updatePieces(kind, box.ChangeCount));
        puzzle.set(kind, box.ChangeCount);
    }
};

const WindowClass<CGUIBurning_Crusade_UI_Puzzle> puzzles{"CGUIBurning_Crusade_UI_Puzzle"};
const WindowClass<CGUIBurning_Crusade_UI_Reward> box{"CGUIBurning_Crusade_UI_Reward"};
}
