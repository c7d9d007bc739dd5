#include "data/tables.h"
#include "devserver/web_call.h"
#include "tests/server/world.h"

using nlohmann::json;

namespace {
struct Market : ServerWorld {
    Market() { play("returning"); }

    WebAnswer post(const std::string& call, json body, const std::string& token = "t") {
        body.emplace("account", *account);
        return answer(*world, "t", {"POST", "/api/app/bazzo/" + call, "Bearer " + token, body.dump(), {}});
    }
    WebAnswer get(const std::string& call, const std::string& achievement = "") {
        // In Base64, this id is "YT4/fg==", and in the form for URLs "YT4_fg".
        world->transact([&] { world->account(session.account).id = *(account = "a>?~"); });
        return answer(*world, "t",
                      {"GET", "/api/app/bazzo/" + call, "Bearer t", "", {{"account", "YT4_fg"}, {"aId", achievement}}});
    }
    std::string code() { return json::parse(get("user").body).at("otp"); }
    int openLoginPage(const std::string& code) {
        return answer(*world, "t", {"GET", "/ott/log/" + code + "/", "", "", {}}).status;
    }
    json entries() { return json::parse(get("items").body).at("recv_data"); }
    SItemData item(bool worn) {
        return *std::ranges::find_if(user().data.ItemDataList,
                                     [&](auto& one) { return !!one.equiped_soldier == worn; });
    }
};
}

TEST_F(Market, LoginCodesWorkOnceAndExpire) {
    EXPECT_EQ(get("items").status, 403);
    const auto late = code();
    world->setTime(noon + 10min);
    EXPECT_EQ(openLoginPage(late), 404);
    const auto fresh = code();
    for (auto& wrong : {late, std::string()}) EXPECT_EQ(openLoginPage(wrong), 404);
    EXPECT_EQ(openLoginPage(fresh), 200);
    EXPECT_EQ(openLoginPage(fresh), 404);
    EXPECT_EQ(get("user").body, R"({"hasAccount":true})");
    EXPECT_EQ(entries().size(), 1u);
    EXPECT_EQ(get("achievement", "-7").status, 404);
}

TEST_F(Market, DepositedItemsComeBackUnchanged) {
    openLoginPage(code());
    change([&](User& user) {
        auto& third = *std::ranges::find(user.data.ItemDataList, item(false).item_pk, &SItemData::item_pk);
        third.suboption2 = 4;
        third.suboption2value = 9;
    });
    const auto loose = item(false);
    const auto id = std::to_string(loose.item_pk);
    const auto owned = user().data.ItemDataList.size();
    EXPECT_EQ(post("deposit", {{"itemId", id}}, "wrong").status, 401);
    EXPECT_EQ(post("deposit", {{"itemId", id}, {"account", "nobody"}}).status, 404);
    EXPECT_EQ(post("deposit", {{"itemId", id + "x"}}).status, 400);
    EXPECT_EQ(post("deposit", {{"itemId", std::to_string(item(true).item_pk)}}).status, 409);
    EXPECT_EQ(user().data.ItemDataList.size(), owned);

    EXPECT_EQ(post("deposit", {{"itemId", id}, {"game_master_id", "10006"}}).status, 200);
    EXPECT_EQ(post("deposit", {{"itemId", id}}).status, 409);
    const json entry{{"game_item_id", entries().back().at("game_item_id")}};
    const auto room = user().own().item_inven;
    change([](User& user) { user.own().item_inven = 0; });
    EXPECT_EQ(post("items/pickup", entry).status, 409) << "picking up an item must be refused while the bag is full";
    change([&](User& user) { user.own().item_inven = room; });
    const auto taken = post("items/pickup", entry);
    EXPECT_EQ(taken.status, 200);
    EXPECT_EQ(json::parse(taken.body)["recv_data"]["attribute_overrides"]["opt_value3"], 9);
    EXPECT_EQ(post("items/pickup", entry).status, 404);
    const auto& back = user().data.ItemDataList.back();
    EXPECT_EQ(std::tie(back.item_code, back.mainvalue), std::tie(loose.item_code, loose.mainvalue));
    EXPECT_NE(back.item_pk, loose.item_pk);
    EXPECT_EQ(user().data.ItemDataList.size(), owned);
}

TEST_F(Market, PointsAreHandedInOnce) {
    const auto handIn = [&] {
        return ERR_CODE(ask<C2G_ACHIEVEMENT_VELMORA_REWARD_ACK>(C2G_ACHIEVEMENT_VELMORA_REWARD_REQ{1}).Result);
    };
    change([](User& user) { user.own().vppoint = 30; });
    EXPECT_EQ(handIn(), ERR_REWARD_VELMORA_NC);
    openLoginPage(code());
    EXPECT_EQ(handIn(), ERR_SUCCESS);
    EXPECT_EQ(user().own().vppoint, 0);
    EXPECT_EQ(handIn(), ERR_REWARD_VELMORA_RESPONSE);
}

TEST_F(Market, ItemsWithoutATableRowAreLeftOut) {
    openLoginPage(code());
    const auto pk = item(false).item_pk;
    change([&](User& user) { itemOf(user, pk).item_code = 10017; });
    EXPECT_EQ(post("deposit", {{"itemId", std::to_string(pk)}}).status, 200);
    tables().GetItemData(10017)->Code = 10018;  // removes the row; the table stays sorted
    EXPECT_EQ(entries().size(), 1u);
}
