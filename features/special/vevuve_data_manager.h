#pragma once
#include <string_view>

#include "engine/singleton.h"
#include "player/player_manager.h"

// How far the player has come in Vevuve's tower, as the server tells it, and the tower's ranking.
class CVevuveDataManager : public CSingleton<CVevuveDataManager> {
public:
    // These fill in the marks of a text.
    static std::string VevuveBastWave(std::string_view text, int wave);
    static std::string VevuveTotalTime(std::string_view text, int seconds);
    static std::string VevuveChallengecnt(std::string_view text, int count);

    int NowMyStarCountData() const { return player().TowerInfo.starcnt; }
    std::uint32_t NowStarCode();  // the goal that these stars lead to
    int NowStarCode_state() const { return player().TowerInfo.starcode_state; }
    int stateOf(std::uint32_t goal);
    void ReciveVevuveStarSetting(const C2G_VEVUVE_TOWER_REWARD_ACK& ack);  // its reward has gone to the mail box

    std::vector<Vevuve_Rank_1> MemVevuveRankList;
    void VevuveRankListView(const C2G_VEVUVE_TOWER_RANKING_ACK& ack);

private:
    std::uint32_t mStarCode = 0;  // the goal that was shown last
};
inline CVevuveDataManager& vevuve() { return CVevuveDataManager::GetInst(); }
