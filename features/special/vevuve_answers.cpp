// Responses about Vevuve's tower.
#include "features/dungeon/auto_battle.h"
#include "features/special/vevuve_data_manager.h"
#include "net/answer.h"
#include "ui/open_window.h"

namespace {
const Answer<C2G_USER_DATA_VEVUVETOWER_ACK> climb{[](const auto& ack) {
    player().TowerInfo = ack.TowerInfo;
    player().VevuveTower_AtkCount = ack.VevuveTower_AtkCount;
}};

const Answer<C2G_VEVUVE_TOWER_START_ACK> started{[](const auto& ack) {
    player().VevuveTower_AtkCount = ack.VevuveTower_AtkCount;
    if (auto* team = findOpenWindow<BattleStarter>("CGUIVevuveFormation")) team->BattleChackOK();
}};

const Answer<C2G_VEVUVE_TOWER_REWARD_ACK> starReward{[](const auto& ack) { vevuve().ReciveVevuveStarSetting(ack); }};

void showRanking(const C2G_VEVUVE_TOWER_RANKING_ACK& ack) { vevuve().VevuveRankListView(ack); }
void refuseRanking(const C2G_VEVUVE_TOWER_RANKING_ACK& ack) {
    server().ErrorPopup(ack.Result);
    showRanking(ack);
}
const Answer<C2G_VEVUVE_TOWER_RANKING_ACK> ranking{showRanking, refuseRanking};
}
