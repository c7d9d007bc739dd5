// The two popups that show another player of the arena.
#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "engine/log.h"
#include "features/arena/arena_popup_data.h"
#include "features/arena/rank_bar.h"
#include "features/formation/board_texts.h"
#include "ui/images_icon.h"
#include "ui/window_manager.h"

namespace {
// Says its levels as every soldier's card does.
void show(ItemCard& card, const CServerMatchSoldierData& soldier) {
    const auto face = Reward::soldier(soldier.SoldierCode);
    card.set(face);
    if (!face) return;
    card.amount->text(GetString(1632), soldier.Level2);  // "Lv."
    if (soldier.Level) card.enchant->text("+", soldier.Level);
}

// Their formation and their ranks. It is opened with a CArenaMatchData.
class CGUIArenaUI_Ready_CharInfo : public INGUIWin {
    Ref<UIImagesIcon> MemFormationIcon = at("Body/FormationName/Mark");
    Ref<Label> MemFormationName = at("Body/FormationName/Label");
    Pieces<ItemCard, 9> MemPlaces = at("Body/Field/Char{}");
    Ref<Label> MemLevel = at("Body/Level");
    Ref<Label> MemName = at("Body/Name");
    Ref<Label> MemSeasonRank = at("Body/SeasonRank/Value");
    Ref<Label> MemRank = at("Body/DayRank/Value");
    Ref<Object> MemInfoBtn = at("Body/Btn_Info");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const auto player = MemParamData.get(CArenaMatchData{});
        MemLevel->text("Lv.", player.PlayerLevel);
        MemName->text(literal(player.PlayerName));
        MemSeasonRank->text(player.user_s_rank, GetString(3240));
        MemRank->text(player.PlayerRank, GetString(3240));
        showFormation(player);

        MemInfoBtn->show(windows().find("CGUIInventoryWin") != nullptr);  // a battle's scene has none
        MemInfoBtn->onClick([pk = player.PlayerPK, name = player.PlayerName] { visitPlayer(pk, name); });
    }

    void showFormation(const CArenaMatchData& player) {
        const int board = player.FormationTap;
        const bool named = board >= 0 && board < 3;
        MemFormationIcon->sellectIconNum(board);
        MemFormationName->text("Lv.", player.FormationLevel, " ",
                               named ? GetString(BoardTexts::nameOf(static_cast<Common::eFormationTab>(board))) : "");
        for (int place = 0; auto& soldier : player.DuelUserSoldier) show(MemPlaces[place++], soldier);
    }
};

// Their wins, their rank and five soldiers, with a button of the caller's. It is opened with a CArenaPopupData.
class CGUIArenaUserInfoPopup : public INGUIWin {
    Ref<Label> MemName = at("Body/Name/Name_Text");
    Ref<Label> MemWinCount = at("Body/Info/Count_Text");
    Ref<Label> MemRank = at("Body/Info/Rank_Text");
    Pieces<ItemCard, 5> MemSoldier = at("Body/Soldiers/Char_Icon{}");
    Ref<Object> MemOKBtn = at("Body/Btn_BattleList");
    Ref<Label> MemOKBtnTxt = at("Body/Btn_BattleList/Label");
    Ref<Object> MemOKBlock = at("Body/Btn_BattleList/Cover");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const auto PopupData = MemParamData.get(CArenaPopupData{});
        if (!PopupData.SelectData) Log::error("데이터 없음!");
        SettingPopupData(PopupData.SelectData.value_or(CArenaMatchData{}));
        MemOKBtnTxt->text(PopupData.ButtonTxt);
        MemOKBlock->show(PopupData.BlockState);
        MemOKBtn->onClick(PopupData.ButtonDelegate);
    }

    void SettingPopupData(const CArenaMatchData& player) {
        MemName->text(playerTitle(player.PlayerLevel, player.PlayerName));
        MemWinCount->text(player.PlayerWinCount, " ", GetString(332));
        MemRank->text(player.PlayerRank, " ", GetString(333));

        for (auto& card : MemSoldier) {
            card.setEmpty();
            card.onClick({});
        }
        for (int filled = 0; auto& soldier : player.DuelUserSoldier) {
            if (soldier.SoldierPK == 0 || filled == MemSoldier.size()) continue;
            auto& card = MemSoldier[filled++];
            show(card, soldier);
            card.onClick([soldier] { windows().OpenWindow("CGUIDuelSoldierInfoPopup", soldier); });
        }
    }
};

const WindowClass<CGUIArenaUI_Ready_CharInfo> formation{"CGUIArenaUI_Ready_CharInfo"};
const WindowClass<CGUIArenaUserInfoPopup> summary{"CGUIArenaUserInfoPopup"};
}
