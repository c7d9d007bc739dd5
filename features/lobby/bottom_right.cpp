#include "app/time_manager.h"
#include "features/arena/panther_manager.h"
#include "features/lobby/lobby_button.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/shop/shop_tabs.h"
#include "player/player_manager.h"
#include "ui/window.h"

namespace {
// Events, summons, the shop and the quests, with a mark where something waits.
class CLobbyUI_BottomRight : public INGUIWin {
    Ref<Object> MemEventMark = at("Grid_RightMenu/01_Event/New");
    Ref<Object> MemFreeMark = at("Grid_RightMenu/02_Summon/Free");
    Ref<Object> MemQuestMark = at("Quest/NewMark");
    Ref<Object> MemGoldenEvnt = at("Grid_RightMenu/00_goldenarmor");

    void Init() override {
        using enum Common::ShopTapName;
        at("Grid_RightMenu/01_Event")->onClick(Door{"CGUILobby_Menu_Event_Popup_UI"}.button());
        at("Grid_RightMenu/02_Summon")->onClick(Door{"CUIShopSummonUI", {}, {1003}}.button());
        at("Grid_RightMenu/03_Shop")->onClick(Door{"CGUIShopNormalUI", ePackage, {1003}}.button());
        at("Quest")->onClick(Door{"CGUIQuest_Story_UI"}.button());
        MemGoldenEvnt->onClick(Door{"CGUIShopNormalUI", eLimit}.button());
    }

    void Update() override {
        const auto isPast = [](auto& free) { return free.second < CTimeManager::GetInst().GetNowTime(); };
        const auto isNews = [](auto& quest) { return quest.second.m_ClearQuest || quest.second.m_FirstAccept; };
        MemEventMark->show(eventHasReward());
        MemFreeMark->show(std::ranges::any_of(CPlayerManager::GetInst().MemPlayerData.MemShopFreeTime, isPast));
        MemQuestMark->show(std::ranges::any_of(quests().m_AcceptQuestState, isNews));
        MemGoldenEvnt->show(events().MemGoldenWeek);
    }

    static bool eventHasReward() {
        auto& player = CPlayerManager::GetInst();
        const auto isDue = [&](DateTime taken, int number) {
            return player.CheckNewReturnUserTime(taken) && number >= 0 && number <= 5;
        };
        return CAsscessTimeManager::GetInst().GetAccessRewardState() || events().SetKeyGetTimeState() ||
               events().EventType2NewChack() || isDue(player.ReturnUserRewardTime, player.ReturnUserRewardNum) ||
               isDue(player.NewUserRewardTime, player.NewUserRewardNum) || events().CheckEventRoulette() ||
               hall().m_NowPhase == PantherManager::Phase::eCanGetIt;
    }
};

const WindowClass<CLobbyUI_BottomRight> known{"CLobbyUI_BottomRight"};
}
