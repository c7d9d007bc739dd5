#include "app/time_manager.h"
#include "data/crusade.h"
#include "data/tables.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/puzzles.h"
#include "features/special/requests.h"
#include "net/notice.h"
#include "ui/images_icon.h"
#include "ui/window_manager.h"

namespace {
using Crusade::Obstacle;

// The crusade's map: on each day the player can fight one more stage, and open the box behind it.
class CGUIBurning_Crusade_UI : public INGUIWin {
    struct Stage : Piece {
        Ref<UIImagesIcon> MemDunImg = at("");
        Ref<Object> MemDunEft = at("Fx");
        Ref<Object> MemClearTxt = at("ClearTxt");
        Ref<Object> MemDunLock = at("Lock");
    };
    struct Box : Piece {
        Ref<UIImagesIcon> MemBoxImg = at("Icon");
        Ref<Object> MemBoxEft = at("Fx");
    };
    struct Dot : Piece {
        Ref<UIImagesIcon> MemDotEft = at("");
    };

    Pieces<Stage, Crusade::stages> stages{at("Stage/Stage_0{}"), 1};
    Pieces<Box, Crusade::stages> boxes{at("box/box_0{}"), 1};
    Pieces<Dot, 2 * Crusade::stages - 1> dots{at("deco/{}"), 1};
    Ref<Object> newPieces = at("Btn_Puzzle/New");

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        at("Btn_Puzzle")->onClick(opens("CGUIBurning_Crusade_UI_Puzzle"));
        for (int i = 0; i < Crusade::stages; ++i) {
            stages[i].onClick([i] { return DunBtn(i); });
            boxes[i].onClick([i] { return BoxBtn(i); });
        }
    }

    void Open() override { Update(); }

    // Called every frame, so that the map follows the calendar: a stage opens each day, and a new week begins on
    // Monday.
    void Update() override {
        enum { clear, toWin, closed };
        for (int i = 0; i < Crusade::stages; ++i) {
            const auto obstacle = stageObstacle(i, progress(), serverNow());
            auto& stage = stages[i];
            stage.MemDunImg->sellectIconNum(obstacle == Obstacle::won    ? clear
                                            : obstacle == Obstacle::none ? toWin
                                                                         : closed);
            stage.MemDunEft->show(obstacle == Obstacle::none);
            stage.MemClearTxt->show(obstacle == Obstacle::won);
            stage.MemDunLock->show(obstacle != Obstacle::won && obstacle != Obstacle::none);
            boxes[i].MemBoxImg->sellectIconNum(i < progress().opened);
            boxes[i].MemBoxEft->show(boxObstacle(i, progress(), serverNow()) == Obstacle::none);
        }
        for (int i = 0; i < dots.size(); ++i) dots[i].MemDotEft->sellectIconNum(i < progress().won + progress().opened);
        newPieces->show(Puzzles::anyNew());
    }

    static Crusade::Progress progress() {
        return SBurningCrusade{.dungeoncode = crusade().MemClearDunCode, .boxcode = crusade().MemOpenBox};
    }
    static Click showRefusal(Obstacle obstacle) {
        notice(1843, static_cast<int>(obstacle), 1844);
        return Click::Ignored;
    }

    static Click DunBtn(int stage) {
        if (const auto obstacle = stageObstacle(stage, progress(), serverNow()); obstacle != Obstacle::none)
            return showRefusal(obstacle);
        crusade().MemProgDun = tables().MemBurningCrusadeList[stage].DunCode;
        SendBurningCrusadeMatch();
        return Click::Done;
    }

    static Click BoxBtn(int box) {
        if (const auto obstacle = boxObstacle(box, progress(), serverNow()); obstacle != Obstacle::none)
            return showRefusal(obstacle);
        SendBurningCrusadeBoxOpen();
        return Click::Done;
    }
};

const WindowClass<CGUIBurning_Crusade_UI> known{"CGUIBurning_Crusade_UI"};
}
