// The hell stages. Tests only what the walks don't cover.
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "ui/popup_manager.h"

namespace {
constexpr auto map = "CGUIHellDungoen", notice = "CGUIHellDungeonOpenEftWin";

const SweepCase known[] = {{"CUIHellPartMapPopup", [] { return Value(1102011u); }},
                           {"CGUIHellDungeonPopup", [] { return Value(1202011u); }},
                           {"CGUIBattleReadyWin_Hell", [] { dungeonRun().SelectDungeon = 1102011; }}};

struct HellStages : Lobby {
    HellStages() {
        enterLobby();
        windows.ALLCloseWindow();
    }
};
}

TEST_F(HellStages, OpenAfterTheirBossWithLimitedDailyTries) {
    const auto tries = tables().GetVipOtherData(Common::eVipContents::eHellDungeonTry).value().Value;
    auto& clearedStages = player().MemClearDungoenData;
    const struct {
        std::map<int, int> wins;
        int vip, button;  // vip 0: the player's own level
        std::string opens;
    } cases[] = {
        {{}, 0, 0, "CUIHellPartMapPopup"},    {{}, 0, 1, "CPopup"}, {{{1104010, 1}}, 0, 1, "CUIHellPartMapPopup"},
        {{{1102011, tries}}, 0, 0, "CPopup"}, {{}, 99, 0, map},  // the tables have no limit for this VIP level
    };
    const auto level = player().VipLevel;
    for (auto& one : cases) {
        clearedStages.clear();
        for (auto [stage, count] : one.wins) clearedStages.add(stage, {.MapID = stage, .Clearcount = count});
        player().VipLevel = one.vip ? one.vip : level;
        windows.OpenWindow(map);
        advance(0.5f);
        tap(map, fmt::format("PartMap/SelectDungeon{}", one.button));
        EXPECT_EQ(windows.MemOpenList.back(), one.opens) << "after a tap on stage button " << one.button;
        CPopupManager::GetInst().ClosePopup();
        windows.ALLCloseWindow();
        advance();
    }
}

TEST_F(HellStages, NoticeClosedEarlyAsksOnlyTheNextTime) {
    dungeons().OpenHellDungeonID = 1102011;
    windows.OpenWindow(notice);
    advance(2.5f);
    windows.ALLCloseWindow();
    advance(5);
    EXPECT_EQ(popupText(), "");

    windows.OpenWindow(notice);
    advance(5);
    EXPECT_EQ(popupText(), GetString(855));  // asks whether to go there
    tap("CPopup", "PopupBg/OkBtn");
    advance();
    EXPECT_TRUE(windows.isOpen("CGUINormalDungoen") && !windows.isOpen(notice));
}
