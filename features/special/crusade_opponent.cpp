#include "data/string_manager.h"
#include "features/special/burning_crusade_manager.h"
#include "ui/window_manager.h"

namespace {
// Shows the opponent at the crusade's next stage, and the hit points that are left to each of their soldiers.
class CGUIBurning_Crusade_UI_CharInfo : public INGUIWin {
    struct Gauge : Piece {
        Ref<Picture> bar = at("Bar");
    };
    PlayerBoard MemBoard = at("Body");
    Ref<Label> MemRank = at("Body/Rank/Value");
    Pieces<Gauge, 9> MemHp = at("Body/Field/Health{}");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        at("Body/Btn_Team")->onClick(opens("CGUIBattleReadywin_Burning_Crusade"));
    }

    void Open() override {
        const auto& opponent = crusade().MemBCEnemyData;
        MemBoard.set(opponent);
        MemRank->text(opponent.PlayerRank ? std::to_string(opponent.PlayerRank) : "--", GetString(3240));
        for (int place = 0; auto& soldier : opponent.DuelUserSoldier) {
            auto& gauge = MemHp[place++];
            gauge.show(soldier.SoldierPK > 0);
            gauge.bar->fill(soldier.share);
        }
    }

    void Update() override {
        if (crusade().matchIsOver()) windows().ClouseWindow(MemClassName);
    }
};

const WindowClass<CGUIBurning_Crusade_UI_CharInfo> opponentWindow{"CGUIBurning_Crusade_UI_CharInfo"};
}
