#include "features/social/friend_manager.h"

#include "app/text_file.h"
#include "data/string_manager.h"
#include "player/player_manager.h"

void CFriendManager::MyFriendListServerDataSetting(const std::vector<SAcceptFriend>& list) {
    MemMyFriendList.clear();
    for (auto& told : list)
        MemMyFriendList.add(told.frienduser_pk, {{.UserPK = told.user_pk,
                                                  .FriendUserPK = told.frienduser_pk,
                                                  .FriendRent = told.friendrent,
                                                  .NicName = told.otheruser_nickname.value_or(""),
                                                  .UserLevel = told.otheruser_level,
                                                  .LeaderCode = told.otheruser_leadersoldier_code,
                                                  .LeaderLevel = told.otheruser_leadersoldier_enchant,
                                                  .LeaderLevel2 = told.otheruser_leadersoldier_level,
                                                  .LogoutTime = told.otheruser_lastlogouttime},
                                                 told.friendhonortime});
}

bool CFriendManager::ChackNew() const {
    if (MyFriendNavi || ReQuestFriendNavi) return true;
    const auto& player = CPlayerManager::GetInst().MemPlayerData;
    for (int step = 0; step < 6; ++step) {
        const auto needed = TextFile::number<int>(GetString(2763 + step));
        if (needed && player.InviteCount >= *needed && !(player.InviteRewardSt >> step & 1)) return true;
    }
    return false;
}
