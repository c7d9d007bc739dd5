// The windows after a victory in the crusade.
#include "battle/engine/battle_manager.h"
#include "battle/engine/report.h"
#include "battle/result/versus_result.h"
#include "data/crusade.h"
#include "engine/clock.h"
#include "engine/literal.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/puzzles.h"
#include "ui/cards.h"

namespace {
// Shows the team with its remaining hit points, for five seconds or until a tap. Then the rewards follow.
class CGUIBurning_Crusade_UI_Victory : public INGUIWin {
    Ref<Label> MemName = at("Ani/Opponent/Value"), MemTime = at("Ani/Time/Value");
    Pieces<SoldierCard, 5> MemTeam = at("Ani/Team/Soldier{}");
    float MemDelayTime = 0;

    void Init() override { closeOn(at("Cover")); }

    void Open() override {
        MemDelayTime = 0;
        MemName->text(literal(crusade().MemBCEnemyData.PlayerName));
        MemTime->text(Report::briefTimeText(621, 622));
        int shown = 0;
        for (auto* one : battle().MemCharData)
            if (one->team() == Common::Ally && shown < MemTeam.size()) show(MemTeam[shown++], *one);
        for (int i = 0; i < MemTeam.size(); ++i) MemTeam[i].show(i < shown);
        Ref<Grid>(at("Ani/Team"))->arrange();
    }

    void Update() override {
        if ((MemDelayTime += Clock::realDt()) > 5) windows().ClouseWindow(MemClassName);
    }

    void Close() override { windows().OpenWindow("CGUIBurning_Crusade_UI_Result"); }

    static void show(SoldierCard& card, const Fighter& fighter) {
        card.set(*fighter.record, fighter.MemChrStatus.MemLV, fighter.MemChrStatus.MemLV2);
        card.hitPoints(fighter.health());
    }
};

// Shows the rewards of a battle in the crusade.
class CGUIBurning_Crusade_UI_Result : public VersusResult {
public:
    CGUIBurning_Crusade_UI_Result() : VersusResult({Common::eReturnLobby::HellNowStage}) {}

private:
    Ref<Label> MemGold = at("Body/Gold/Value"), MemNewPieces = at("Body/Pieces/Value");
    PuzzlePicture MemPuzzle = at("Body/Puzzle");

    void Init() override {
        setExit("Grid/0Btn_Lobby", {Common::eReturnLobby::GoLobbyLose});
        setExit("Grid/1Btn_Crusade", {Common::eReturnLobby::HellNowStage});
    }

    void Open() override {
        const int kind = crusade().MemRewardItemType;
        const bool piece = kind >= 1 && kind <= std::ssize(Crusade::puzzles);
        MemGold->text(grouped(crusade().MemRewardGold));
        MemPuzzle.show(piece);
        MemNewPieces->text(crusade().MemRewardPieces);
        if (piece) MemPuzzle.set(kind, crusade().MemItem[kind - 1]);
    }
};

const WindowClass<CGUIBurning_Crusade_UI_Victory> team{"CGUIBurning_Crusade_UI_Victory"};
const WindowClass<CGUIBurning_Crusade_UI_Result> gains{"CGUIBurning_Crusade_UI_Result"};
}
