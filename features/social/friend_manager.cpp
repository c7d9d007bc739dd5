#include "features/social/friend_manager.h"

#include "app/text_file.h"
#include "data/string_manager.h"
#include "player/player_manager.h"

bool CFriendManager::ChackNew() const {
    if (MyFriendNavi || ReQuestFriendNavi) return true;
    const auto& player = CPlayerManager::GetInst().MemPlayerData;
    for (int step = 0; step < 6; ++step) {
        const auto needed = TextFile::number<int>(GetString(2763 + step));
        if (needed && player.InviteCount >= *needed && !(player.InviteRewardSt >> step & 1)) return true;
    }
    return false;
}
