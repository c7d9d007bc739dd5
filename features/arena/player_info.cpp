// The two popups that show another player of the arena.
#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/log.h"
#include "features/arena/arena_popup_data.h"
#include "ui/window.h"

namespace {
// Shows the player's formation and ranks. Opened with a CArenaMatchData.
class CGUIArenaUI_Ready_CharInfo : public INGUIWin {
    PlayerBoard MemBoard = at("Body");
    Ref<Label> MemSeasonRank = at("Body/SeasonRank/Value");
    Ref<Label> MemRank = at("Body/DayRank/Value");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const auto player = MemParamData.get(CArenaMatchData{});
        MemBoard.set(player);
        for (const auto& [label, rank] : {std::pair{MemSeasonRank, player.user_s_rank}, {MemRank, player.PlayerRank}})
            label->text(rank ? std::to_string(rank) : "--", GetString(3240));
    }
};

// Shows the player's wins, rank and first five soldiers, and a button that the caller defines. Opened with a
// CArenaPopupData.
class CGUIArenaUserInfoPopup : public INGUIWin {
    Ref<Label> MemName = at("Body/Name/Name_Text");
    Ref<Label> MemWinCount = at("Body/Info/Count_Text");
    Ref<Label> MemRank = at("Body/Info/Rank_Text");
    PlayerTeam MemSoldier = at("Body/Soldiers");
    Ref<Object> MemOKBtn = at("Body/Btn_BattleList");
    Ref<Label> MemOKBtnTxt = at("Body/Btn_BattleList/Label");
    Ref<Object> MemOKBlock = at("Body/Btn_BattleList/Cover");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const auto PopupData = MemParamData.get(CArenaPopupData{});
        if (!PopupData.SelectData) Log::error("CGUIArenaUserInfoPopup was opened without a player");
        SettingPopupData(PopupData.SelectData.value_or(CArenaMatchData{}));
        MemOKBtnTxt->text(PopupData.ButtonTxt);
        MemOKBlock->show(PopupData.BlockState);
        MemOKBtn->onClick(PopupData.ButtonDelegate);
    }

    void SettingPopupData(const CArenaMatchData& player) {
        MemName->text(playerTitle(player.PlayerLevel, player.PlayerName));
        MemWinCount->text(player.PlayerWinCount, GetString(332));
        MemRank->text(player.PlayerRank, GetString(333));
        MemSoldier.set(player.DuelUserSoldier);
    }
};

const WindowClass<CGUIArenaUI_Ready_CharInfo> formation{"CGUIArenaUI_Ready_CharInfo"};
const WindowClass<CGUIArenaUserInfoPopup> summary{"CGUIArenaUserInfoPopup"};
}
