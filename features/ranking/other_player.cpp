#include "features/ranking/other_player.h"

#include "data/string_manager.h"
#include "engine/literal.h"
#include "features/formation/board_texts.h"
#include "features/ranking/rankings.h"
#include "ui/window_manager.h"

namespace {
// Shows a soldier's level, and its enchantment as "+n". In `soldier`, Level is the enchantment, and Level2 the level.
void fill(ItemCard& card, const CServerMatchSoldierData& soldier) {
    const auto face = Reward::soldier(soldier.SoldierCode);
    card.set(face, soldier.Level);
    if (!face) return;
    card.amount->text(GetString(1632), soldier.Level2);  // "Lv."
    if (soldier.share <= 0) card.dim();                  // the soldier has fallen
}
}

void PlayerBoard::set(const CArenaMatchData& player) {
    const int board = player.FormationTap;
    const bool isKnownBoard = board >= 0 && board < 3;
    MemLevel->text("Lv.", player.PlayerLevel);
    MemName->text(literal(player.PlayerName));
    MemFormationIcon->sellectIconNum(board);
    MemFormationName->text(
        "Lv.", player.FormationLevel, " ",
        isKnownBoard ? GetString(BoardTexts::nameOf(static_cast<Common::eFormationTab>(board))) : "");
    for (int place = 0; auto& soldier : player.DuelUserSoldier) fill(MemPlaces[place++], soldier);

    const auto info = at("Btn_Info");
    if (!info) return;
    info->show(windows().find("CGUIInventoryWin") != nullptr);  // it shows the soldiers, but isn't in every scene
    info->onClick([key = player.PlayerPK, name = player.PlayerName] { visitPlayer(key, name); });
}

void PlayerTeam::set(const MatchFormation& team) {
    for (auto& card : MemSoldier) {
        card.setEmpty();
        card.onClick({});
    }
    for (int filled = 0; auto& soldier : team) {
        if (soldier.SoldierPK == 0 || filled == MemSoldier.size()) continue;
        auto& card = MemSoldier[filled++];
        fill(card, soldier);
        card.onClick([soldier] { windows().OpenWindow("CGUIDuelSoldierInfoPopup", soldier); });
    }
}
