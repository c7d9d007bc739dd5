#include "app/time_manager.h"
#include "features/arena/panther_manager.h"
#include "features/lobby/lobby_button.h"
#include "features/quest/asscess_time_manager.h"
#include "features/quest/event_attendance_check.h"
#include "features/quest/event_manager.h"
#include "features/quest/quest_manager.h"
#include "features/shop/shop_tabs.h"
#include "player/content_open_manager.h"
#include "player/player_manager.h"
#include "ui/window.h"

namespace {
// The lobby's lower right corner: events, summons, the shop and the quests, with a mark where something new waits. The
// buttons above them are for events that are running now.
class CLobbyUI_BottomRight : public INGUIWin {
    Ref<Object> MemEventMark = at("Grid_RightMenu/01_Event/New");
    Ref<Object> MemFreeMark = at("Grid_RightMenu/02_Summon/Free");
    Ref<Object> MemQuestMark = at("Quest/NewMark");
    Ref<Object> MemGoldenEvnt = at("Grid_RightMenu/00_goldenarmor");
    Ref<Object> coins = at("Due/Coins"), festival = at("Due/Festival"), gifts = at("Due/Gifts");

    void Init() override {
        using enum Common::ShopTapName;
        at("Grid_RightMenu/01_Event")->onClick(WindowLink{"CGUILobby_Menu_Event_Popup_UI"}.handler());
        at("Grid_RightMenu/02_Summon")->onClick(WindowLink{"CUIShopSummonUI"}.handler());
        at("Grid_RightMenu/03_Shop")->onClick(WindowLink{"CGUIShopNormalUI", ePackage}.handler());
        at("Quest")->onClick(WindowLink{"CGUIQuest_Story_UI"}.handler());
        MemGoldenEvnt->onClick(WindowLink{"CGUIShopNormalUI", eLimit}.handler());
        coins->onClick(WindowLink{"CGUIEventUI_AncientCoin"}.handler());
        festival->onClick(WindowLink{"CGUIEventDungeonPopup"}.handler());
        gifts->onClick(unlessWaiting([] {
            if (const auto* welcome = dueWelcome()) WindowLink{welcome->window}.open();
        }));
    }

    void Update() override {
        const auto isPast = [](auto& free) { return free.second < serverNow(); };
        const auto isNews = [](auto& quest) { return quest.second.m_ClearQuest || quest.second.m_FirstAccept; };
        MemEventMark->show(eventHasReward());
        MemFreeMark->show(std::ranges::any_of(CPlayerManager::GetInst().MemPlayerData.MemShopFreeTime, isPast));
        MemQuestMark->show(std::ranges::any_of(quests().m_AcceptQuestState, isNews));
        MemGoldenEvnt->show(events().MemGoldenWeek);
        coins->show(events().MemAncientCoin);
        festival->show(CContentOpenManager::GetInst().CheckEventOpen(CContentOpenManager::Evt_EventDun));
        gifts->show(dueWelcome() != nullptr);
    }

    // The welcome event that has a gift for the player today; null: none.
    static const Welcome* dueWelcome() {
        for (auto* welcome : {&Welcome::comeback, &Welcome::newcomer})
            if (welcome->isDue()) return welcome;
        return nullptr;
    }

    static bool eventHasReward() {
        return CAsscessTimeManager::GetInst().GetAccessRewardState() || events().SetKeyGetTimeState() ||
               events().EventType2NewChack() || dueWelcome() || events().CheckEventRoulette() ||
               hall().m_NowPhase == PantherManager::Phase::eCanGetIt;
    }
};

const WindowClass<CLobbyUI_BottomRight> known{"CLobbyUI_BottomRight"};
}
