#include <set>

#include "tests/server/world.h"

namespace {
struct PantherHall : ServerWorld {
    enum Payment : std::uint8_t { nothing, crystals, honor };
    C2G_PANTER_RECEIPT_ACK take(std::uint8_t payment) {
        return ask<C2G_PANTER_RECEIPT_ACK>(C2G_PANTER_RECEIPT_REQ{payment, 1});
    }
};
}

TEST_F(PantherHall, CardsAreFreeEveryFourHoursOrCostHonor) {
    play("returning", {"honor=150"});
    EXPECT_EQ(take(nothing).PanterData.ReceiptTime, noon + 4h);
    world->setTime(noon + 1h);
    EXPECT_EQ(take(nothing).Result, ERR_PANTER_NOT_RECEIPT_TIME);
    EXPECT_EQ(take(honor).UpdateHonor, 50);
    EXPECT_EQ(take(honor).Result, ERR_USER_WANT_HONOR);
    EXPECT_EQ(take(3).Result, ERR_PANTER_RECEIPT);
    EXPECT_EQ(user().data.PanterData.ReceiptTime, noon + 5h);

    world->setTime(noon + 5h);
    change([](User& user) { user.own().mercenary_inven = std::ssize(user.data.SoldierDataList); });
    EXPECT_EQ(take(nothing).Result, ERR_SOLDIER_INVEN_OVER);
    change([](User& user) { ++user.own().mercenary_inven; });
    EXPECT_EQ(take(nothing).Result, 0);
}

TEST_F(PantherHall, CrystalsBuyTheOtherCardsOfTheBoard) {
    play("returning", {"cash=100", "boughtCash=0"});
    EXPECT_EQ(take(crystals).Result, ERR_PANTER_RECEIPT);
    const auto first = take(nothing);
    restart(noon + 1min);
    reconnect();
    pong();
    const auto second = take(crystals), third = take(crystals);
    EXPECT_EQ((std::set{first.GetNumber, second.GetNumber, third.GetNumber}).size(), 3u);
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(third.PanterRewardList.at(i).RewardCode, first.PanterRewardList.at(i).RewardCode);
        EXPECT_EQ(third.PanterRewardList[i].Receipt, i == third.GetNumber ? 1 : 2);
    }
    EXPECT_EQ(third.PanterData.ReceiptTime, first.PanterData.ReceiptTime);
    EXPECT_EQ(take(crystals).Result, ERR_PANTER_RECEIPT);
    EXPECT_EQ(user().own().cash, 40);
}

TEST_F(PantherHall, TheRewardIsTheOneThatItsSlotShows) {
    play("returning", {"honor=20000", "soldierRoom=200", "itemRoom=200"});
    std::set<int> types;
    for (int i = 0; i < 150; ++i) {
        const auto before = user().own();
        const auto ack = take(honor);
        ASSERT_EQ(ack.PanterRewardList.size(), 3u);
        const auto& slot = ack.PanterRewardList.at(ack.GetNumber);
        types.insert(slot.RewardType);
        EXPECT_EQ(ack.SoldierData.soldier_code + ack.ItemData.item_code + ack.MaterialItemData.item_code,
                  slot.RewardCode);
        EXPECT_EQ(ack.UpdateGold - before.gold, slot.RewardType == 5 ? slot.RewardValue : 0);
        EXPECT_EQ(ack.UpdateAurelLight - before.aurellight, slot.RewardType == 21 ? slot.RewardValue : 0);
        if (slot.RewardType != 2) continue;
        for (auto& item : {ack.ItemData, user().data.ItemDataList.back()})
            EXPECT_EQ(std::tuple(item.mainoption, item.mainvalue, item.suboption1value),
                      std::tuple(slot.RewardMainOp, slot.RewardMainOpValue, slot.RewardSubOpValue1));
    }
    EXPECT_THAT(types, ElementsAre(1, 2, 3, 4, 5, 21));
}
