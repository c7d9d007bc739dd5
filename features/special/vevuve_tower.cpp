#include "data/tables.h"
#include "features/dungeon/star_collection.h"
#include "features/quest/star_data_manager.h"
#include "features/special/requests.h"
#include "features/special/vevuve_data_manager.h"
#include "net/notice.h"
#include "ui/navi_popup_manager.h"
#include "ui/window.h"
#include "ui/window_manager.h"

namespace {
// Vevuve's tower: the player's progress, the possible rewards, and the button that leads into it.
class CGUIVevuveTower : public INGUIWin, public StarDisplay {
    Ref<Label> TitleKey = at("TopBar/VevuveTowerKey/Text");
    Ref<Label> TrueCount2 = at("LeftBG/Grid_Info/00_Text/content");
    Ref<Label> MaxTime2 = at("LeftBG/Grid_Info/01_Text/content");
    Ref<Label> MaxStage2 = at("LeftBG/Grid_Info/02_Text/content");
    Pieces<Ref<Picture>, 6> MemItemIcon = at("LeftBG/Reward/Grid_Icon/0{}_Icon");
    CGUIStarCollection MemStarCollection = at("LeftBG/StarCollection");
    Ref<Object> MemRightTex = at("RightBG");
    Ref<Object> effPrf = at("RightBG/Ready");

    bool enterTower = false;

    void Init() override {
        at("TopBar/Btn_Close")->onClick([this] {
            navi().QuestNaviClear();
            windows().ClouseWindow(MemClassName);
        });
        at("LeftBG/VevuveTowerHelp_Btn")->onClick(opens("CGUIHelp", help));
        at("LeftBG/Btn_Ranking/Btn_BattleList")->onClick([] { VevuveRankingView(); });
        MemRightTex->onClick([this] { Dun01Delegate(); });
        MemStarCollection.Init(Common::eStarType::Vevuve);
        at("LeftBG/StarCollection/Btn_Help")->quiet();
        SetMonsterIcon();
    }

    void SetMonsterIcon() {
        const auto& rewards = tables().MemVevuveReward;
        for (int i = 0; auto& icon : MemItemIcon) {
            icon->show(std::cmp_less(i, rewards.size()));
            if (icon->shown()) icon->cell(static_cast<int>(rewards[i].RewardIndex));
            icon->onClick(opens("CGUIVevuveRewardInfoPopup"));
            ++i;
        }
    }

    void Open() override {
        StarDataUpdate();
        ProgressUpdate();
    }

    void StarDataUpdate() override { MemStarCollection.DataUpdate(); }

    void ProgressUpdate() {
        const auto& progress = player().TowerInfo;
        MaxStage2->text(CVevuveDataManager::VevuveBastWave(GetString(2890), progress.best_wave));
        MaxTime2->text(CVevuveDataManager::VevuveTotalTime(GetString(2894), progress.totaltime));
        TrueCount2->text(CVevuveDataManager::VevuveChallengecnt(GetString(2892), progress.challengecnt));

        const auto& rules = tables().MemVevuveBase;
        const int tries = rules.empty() ? 0 : static_cast<int>(rules[0].MaxKey);
        TitleKey->text(tries - player().VevuveTower_AtkCount, "/", tries);
        enterTower = player().VevuveTower_AtkCount < tries;
        effPrf->show(enterTower);
    }

    void Dun01Delegate() const {
        if (enterTower)
            windows().OpenWindow("CGUIVevuveFormation");
        else
            notice(939, 2923);  // no tries are left
    }

    static constexpr int help = 41;  // help topic: when things can be done again
};
const WindowClass<CGUIVevuveTower> known{"CGUIVevuveTower"};
}
