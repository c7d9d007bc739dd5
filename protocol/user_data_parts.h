#pragma once
#include <type_traits>

#include "records/user_data.h"

namespace ServerNet::Protocol::Tcp {

// The server sends a player's data in five parts. Calls visit(the part's field, the whole record's field) for each
// field of the given part.
template <class Part, class Whole, class Visit>
void eachShared(Part& part, Whole& whole, Visit visit) {
    using Kind = std::remove_const_t<Part>;
#define BOTH(field) visit(part.field, whole.field)
    if constexpr (std::is_same_v<Kind, C2G_USER_DATA_ACK1>) {
        BOTH(Result);
        BOTH(UserData);
        BOTH(DestinyTowerList);
        BOTH(DungeonDataList);
        BOTH(ItemCollectionList);
        BOTH(SoldierCollectionList);
        BOTH(AchievementList);
        BOTH(ServerTime);
        BOTH(RequestFriendList);
        BOTH(AcceptFriendList);
        BOTH(SiegeDefenceData);
        BOTH(ArenaDefenceData);
        BOTH(MailBoxDataList);
        BOTH(KeyDataList);
        BOTH(Siege_MatchCount);
        BOTH(ArenaDefenceData_Soldier);
        BOTH(ArenaDefenceData_Item);
    } else if constexpr (std::is_same_v<Kind, C2G_USER_DATA_ACK2>) {
        BOTH(Arena_MatchCount);
        BOTH(ShopList);
        BOTH(RecommendFriendList);
        BOTH(DeleteCount);
        BOTH(Friend_Request_Count);
        BOTH(Friend_Count);
        BOTH(Arena_AtkCount);
        BOTH(Arena_AtkStartTime);
        BOTH(SiegeAtkWeaponList);
        BOTH(SiegeDefWeaponList);
        BOTH(StarData);
        BOTH(StarConditionList);
        BOTH(StarInitTime);
        BOTH(PanterData);
        BOTH(MonthPaymentDay);
        BOTH(TR_AccessTime);
        BOTH(Tr_KeyReward);
        BOTH(ShopTimeBuy);
        BOTH(NextDefaultTime);
        BOTH(HellInitSpend);
        BOTH(HellInitCount);
        BOTH(ExpPortionEndTime);
        BOTH(CaratAccrue);
        visit(part.CaratReward, whole.Carat_Reward);
        BOTH(EXPPackageCount);
        BOTH(NextSiegeTime);
        BOTH(NextArenaTime);
        BOTH(CheckWeek);
    } else if constexpr (std::is_same_v<Kind, C2G_USER_DATA_ACK3>) {
        BOTH(SoldierDataList);
    } else if constexpr (std::is_same_v<Kind, C2G_USER_DATA_ACK4>) {
        BOTH(ItemDataList);
        BOTH(MaterialItemDataList);
    } else {
        static_assert(std::is_same_v<Kind, C2G_USER_DATA_ACK5>);
        BOTH(QuestList);
        BOTH(GuildInfo);
        BOTH(GuildMemberList);
    }
#undef BOTH
}

}  // namespace ServerNet::Protocol::Tcp
