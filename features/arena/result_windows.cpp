// The windows that show the result of an arena battle and lead to the next screen.
#include "battle/engine/battle_manager.h"
#include "battle/engine/report.h"
#include "battle/hud/battle_hud.h"
#include "battle/result/versus_result.h"
#include "engine/literal.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;

namespace {
class CGUIArenaUI_Win : public VersusResult {
public:
    CGUIArenaUI_Win() : VersusResult({GoLobby}) {}

private:
    struct Figure : Piece {
        Figure(Ref<Object> object) { put(std::move(object)); }
        Ref<Label> value = at("Value"), change = at("Change");
    };
    Figure rank = at("Ani/Board/Rank"), score = at("Ani/Board/Score");
    Ref<Label> time = at("Ani/Board/Time/Value");

    void Init() override {
        setExit("Ani/Grid/0Btn_Lobby", {GoLobby});
        setExit("Ani/Grid/1Btn_Arena", {GoArena});
    }

    void Open() override {
        const auto& before = arena().MemArenaData;
        const int newRank = battle().MemAreaNextRank, newScore = battle().MemAreaNextScore;
        // If the player had no rank before, the new rank itself is shown.
        const int ranksGained = before.Rank ? before.Rank - newRank : newRank;
        rank.value->text(newRank);
        rank.change->text(ranksGained >= 0 ? "[00FF00]▲" : "[FF0000]▼", std::abs(ranksGained));
        rank.change->show(ranksGained != 0);
        score.value->text(newScore);
        score.change->text("(+", newScore - before.S_Score, ")");
        score.change->show(newScore > before.S_Score);  // it is lower if a season has ended during the battle
        time->text(Report::clearTimeText(621, 622));
    }
};

class CGUIArenaUI_Lose : public VersusResult {
public:
    CGUIArenaUI_Lose() : VersusResult({GoLobbyLose}) {}

private:
    void Init() override {
        at("Ani/Grid/0Btn_Info")->onClick([] {
            windows().OpenWindow("CGUIArenaUI_Ready_CharInfo", arena().GetMatchList());
        });
        setExit("Ani/Grid/1Btn_Lobby", {GoLobbyLose});
        setExit("Ani/Grid/2Btn_Arena", {GoArena});
        setExit("Navi/Grid/0_Navi", {GoSoldierGrow});
        setExit("Navi/Grid/1_Navi", {GoItemUpgrade});
        setExit("Navi/Grid/2_Navi", {GoShop});
    }
};

// Shows the opponent, the time and the stars. Opened with the number of stars. At present, nothing opens it: battles in
// the arena end with the windows above.
class CArenaReward : public INGUIWin {
    Ref<Label> MemNameText = at("Ani/Board/Body/DG_Info/Name_Text");
    Ref<Label> MemTimeText = at("Ani/Board/Body/DG_Info/Grid/1Time_Text");
    std::array<Ref<Object>, 3> MemStar{at("Ani/Star/Star1"), at("Ani/Star/Star2"), at("Ani/Star/Star3")};

    void Init() override {
        at("Ani/Arena_Grid/0Btn_Exit")->onClick([] { BattleExit{.target = GoArena, .fetchesNews = true}.go(); });
        at("Ani/Arena_Grid/1Btn_Find")->onClick([] { SendArenaFind(); });
        at("Ani/Arena_Grid/1Btn_Find")->show(MemClassName == "CGUIBattleReadyWin_Arena");
        at("Ani/Star")->show(!battle().is(Common::eMapType::Dailly));
    }

    void Open(const Value& stars) override {
        MemNameText->text(literal(arena().GetMatchList().PlayerName));
        MemTimeText->text(Report::clearTimeText(1399, 1400));
        for (int i = 0; auto& star : MemStar) star->show(i++ < stars.get<int>(0));
        uncoverBattle();
    }
};

const WindowClass<CGUIArenaUI_Win> won{"CGUIArenaUI_Win"};
const WindowClass<CGUIArenaUI_Lose> lost{"CGUIArenaUI_Lose"};
const WindowClass<CArenaReward> results{"CArenaReward"}, withSearch{"CGUIBattleReadyWin_Arena"};
}
