#include "features/special/vevuve_data_manager.h"

#include "data/text_marks.h"
#include "features/quest/star_data_manager.h"
#include "ui/get_item_popup.h"
#include "ui/open_window.h"

std::string CVevuveDataManager::VevuveBastWave(std::string_view text, int wave) {
    return filled(text, "<l>", std::to_string(wave));
}

std::string CVevuveDataManager::VevuveTotalTime(std::string_view text, int seconds) {
    return filled(text, {{"<h>", std::to_string(seconds / 3600)},
                         {"<m>", std::to_string(seconds % 3600 / 60)},
                         {"<s>", std::to_string(seconds % 60)}});
}

std::string CVevuveDataManager::VevuveChallengecnt(std::string_view text, int count) {
    return filled(text, "<c>", std::to_string(count));
}

std::uint32_t CVevuveDataManager::NowStarCode() {
    constexpr int first = 5001;
    const int code = player().TowerInfo.starcode_progress;
    return mStarCode = static_cast<std::uint32_t>(code ? code : first);
}

// The goals are reached in the order of their codes.
int CVevuveDataManager::stateOf(std::uint32_t goal) {
    const auto now = NowStarCode();
    return goal < now ? CServerStarData::taken : goal == now ? NowStarCode_state() : 0;
}

// The next goal arrives before this response, so mStarCode still is the goal whose reward was taken.
void CVevuveDataManager::ReciveVevuveStarSetting(const C2G_VEVUVE_TOWER_REWARD_ACK&) {
    const auto taken = mStarCode;
    if (auto* tower = findOpenWindow<StarDisplay>("CGUIVevuveTower")) tower->StarDataUpdate();
    CNGUIGetItemPopup::show(CNGUIGetItemPopup::Star, taken);
}

void CVevuveDataManager::VevuveRankListView(const C2G_VEVUVE_TOWER_RANKING_ACK& ack) {
    MemVevuveRankList = ack.TopRankList;
    windows().OpenWindow("CGUIVevuveRankPopup");
}
