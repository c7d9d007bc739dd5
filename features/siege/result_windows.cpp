// The windows that show the result of a siege and lead to the next screen.
#include "battle/engine/report.h"
#include "battle/hud/battle_hud.h"
#include "battle/result/versus_result.h"
#include "data/tables.h"
#include "engine/animator.h"
#include "features/siege/frame_warfare.h"
#include "features/siege/match_data.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;

namespace {
// Shows what the player has gained, and the new score.
class SiegeEnd : public VersusResult {
protected:
    SiegeEnd() : VersusResult({GoLobby}) {}
    SiegeResult result;

    struct Gain : Piece {
        Ref<Picture> icon = at("Icon");
        Ref<Label> count = at("Count");
    };

    Ref<Label> MemHonor = at("Ani/Board/Honor/Value"), MemTime = at("Ani/Board/Time/Value");
    Ref<Label> MemPoint = at("Ani/Board/Score/Value"), MemScore = at("Ani/Board/Score/Change");
    Ref<Object> nothing = at("Ani/Board/Gains/Nothing");
    Pieces<Gain, 3> MemMaterial = at("Ani/Board/Gains/Grid/{}");

    void Open(const Value& value) override {
        result = value.get(SiegeResult{});
        MemHonor->text("x", result.honor);
        MemPoint->text(sieges().MemScore, GetString(3449));
        MemScore->text(result.score > 0 ? "(+" : "(", result.score, ")");
        for (int i = 0; i < MemMaterial.size(); ++i) {
            auto& gain = MemMaterial[i];
            gain.show(i < std::ssize(result.materials));
            if (!gain.shown()) continue;
            gain.icon->cell(result.materials[i].icon);
            gain.count->text("x", result.materials[i].count);
        }
        Ref<Grid>(at("Ani/Board/Gains/Grid"))->arrange();
        nothing->show(result.materials.empty());
        MemTime->text(Report::briefTimeText(3450, 3451));
        uncoverBattle();
    }
};

// Shows a victory with its stars.
class CGUISiegeUI_Win : public SiegeEnd {
    std::array<Ref<Object>, 3> MemStar{at("Ani/Star/Star1"), at("Ani/Star/Star2"), at("Ani/Star/Star3")};

    void Init() override {
        setExit("Ani/Grid/0Btn_Lobby", {GoLobby});
        setExit("Ani/Grid/1Btn_Siege", {GoWarfare});
    }
    void Open(const Value& value) override {
        SiegeEnd::Open(value);
        for (int i = 0; auto& star : MemStar) star->show(i++ < result.stars);
    }
};

// Shows a defeat. When the animation is over, a popup tells the player if they are in another tier.
class CGUISiegeUI_Lose : public SiegeEnd {
    Ref<Animator> MemAni = at("Ani");
    bool MemEndWin = false;

    void Init() override {
        at("Ani/Grid/0Btn_Info")->onClick(opens("CGUISiegeUI_Ready_CharInfo"));
        setExit("Ani/Grid/1Btn_Lobby", {GoLobby});
        setExit("Ani/Grid/2Btn_Siege", {GoWarfare});
    }
    void Open(const Value& value) override {
        SiegeEnd::Open(value);
        MemEndWin = false;
    }
    void Update() override {
        if (MemOpen && MemAni->progress() >= 1 && !std::exchange(MemEndWin, true)) EndWindow();
    }
    void EndWindow() const {
        constexpr int peak = 1520;  // tiers from here on change too often for a popup
        const auto& siege = sieges();
        const auto *old = tables().GetSiegeTierData(siege.MemScore - result.score, siege.MemRank),
                   *current = tables().GetSiegeTierData(siege.MemScore, siege.MemRank);
        if (old && current && old->Index != current->Index && std::min(old->Index, current->Index) < peak)
            windows().OpenWindow("CGUIMatch_ResultClassPopupUI", std::array<const CSiegeRank_Degred*, 2>{old, current});
    }
};

// Tells the player that they have risen or fallen to another tier. Opened with the old and the new one.
class CGUIMatch_ResultClassPopupUI : public INGUIWin {
    struct Tier : Piece {
        Ref<Picture> mark = at("");
        Ref<Label> name = at("Label");
        void set(const CSiegeRank_Degred& tier) {
            mark->cell(tier.IconNum);
            name->text(GetString(tier.RankName));
        }
    };
    Pieces<Tier, 2> marks{at("Body/RankMark/Mark_0{}"), 1};

    void Init() override {
        for (auto* button : {"Body/OkBtn", "Body/Button_X"}) closeOn(at(button));
    }
    void Open(const Value& value) override {
        constexpr int risen = 1874, fallen = 1876;  // titles; the next id is the explanation
        const auto tiers = value.get(std::array<const CSiegeRank_Degred*, 2>{});
        if (!tiers[0] || !tiers[1]) return;
        for (int i = 0; auto& mark : marks) mark.set(*tiers[i++]);
        const int text = tiers[1]->Index > tiers[0]->Index ? risen : fallen;
        Ref<Label>(at("Body/Title/Title_text"))->showText(text);
        Ref<Label>(at("Body/Label"))->showText(text + 1);
    }
};

const WindowClass<CGUISiegeUI_Win> won{"CGUISiegeUI_Win"};
const WindowClass<CGUISiegeUI_Lose> lost{"CGUISiegeUI_Lose"};
const WindowClass<CGUIMatch_ResultClassPopupUI> tier{"CGUIMatch_ResultClassPopupUI"};
}
