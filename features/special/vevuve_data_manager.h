#pragma once
#include <string_view>

#include "engine/singleton.h"
#include "player/player_manager.h"

// The player's progress in Vevuve's tower, as the server sends it, and the tower's ranking.
class CVevuveDataManager : public CSingleton<CVevuveDataManager> {
public:
    // Replace the marks in a text by a value.
    static std::string VevuveBastWave(std::string_view text, int wave);
    static std::string VevuveTotalTime(std::string_view text, int seconds);
    static std::string VevuveChallengecnt(std::string_view text, int count);

    int NowMyStarCountData() const { return player().TowerInfo.starcnt; }
    std::uint32_t NowStarCode();  // the goal that the player is working on
    int NowStarCode_state() const { return player().TowerInfo.starcode_state; }
    int stateOf(std::uint32_t goal);                                       // as in CServerStarData::MemState
    void ReciveVevuveStarSetting(const C2G_VEVUVE_TOWER_REWARD_ACK& ack);  // a goal's reward has been sent by mail

    std::vector<Vevuve_Rank_1> MemVevuveRankList;
    void VevuveRankListView(const C2G_VEVUVE_TOWER_RANKING_ACK& ack);

private:
    std::uint32_t mStarCode = 0;  // the goal that was shown last
};
inline CVevuveDataManager& vevuve() { return CVevuveDataManager::GetInst(); }
