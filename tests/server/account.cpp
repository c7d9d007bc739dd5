#include "tests/server/world.h"

TEST_F(ServerWorld, LinkedAddressesLogInButArentAccountIds) {
    const auto signIn = [&](const char* address) {
        return ask<C2G_ACCOUNT_LOGIN_ACK>(
            C2G_ACCOUNT_LOGIN_REQ{.Account_Type = 2, .Account = address, .ModelName = "test"});
    };
    const std::string tooLong(321, 'a');
    for (auto* wrong : {"", tooLong.c_str()}) EXPECT_EQ(signIn(wrong).Result, ERR_ACCOUNT_EMPTY);
    const auto made = signIn("mira@hearth.example");
    EXPECT_EQ(std::tuple(made.Result, made.UserExist, made.AccessType), std::tuple(0, 0, 4));
    EXPECT_EQ(signIn("mira@hearth.example").Account, made.Account);
    EXPECT_EQ(login(made.Account).Result, 0);
    EXPECT_EQ(login("mira@hearth.example").Result, ERR_ACCOUNT_EMPTY);
    login();
    const auto link = [&](const std::string& address) {
        return ask<C2G_ACCOUNT_INTERLOCK_ACK>(C2G_ACCOUNT_INTERLOCK_REQ{address, 4}).Result;
    };
    EXPECT_EQ(link(tooLong), ERR_NOT_SUCCESS_ACCESSTYPE);
    EXPECT_EQ(link(tooLong.substr(1)), 0);
}

TEST_F(ServerWorld, AccountIdsDontDependOnTheSeed) {
    std::set<String> ids{login().Account};
    std::filesystem::remove(folder / "world.db");
    restart(noon);
    EXPECT_TRUE(ids.insert(login().Account).second);
}

TEST_F(ServerWorld, CompleteInquiriesAreSavedUnderTheirSender) {
    play();
    const auto send = [&](const std::string& text) {
        return ask<C2G_USER_ZENDESK_ACK>(C2G_USER_ZENDESK_REQ{text}).Result;
    };
    const std::string begun = R"({"uuid":"../7","title":"Keys","email":"a@b","comment":)";
    for (const auto& wrong : {std::string(), std::string(R"(["title"])"), begun, begun + "7}", begun + R"(""})",
                              begun + '"' + std::string(8192, 'a') + "\"}"})
        EXPECT_EQ(send(wrong), ERR_ZENDESK_FAIL) << wrong.substr(0, 80);
    EXPECT_FALSE(std::filesystem::exists(folder / "inquiries"));

    for (int i = 0; i < 2; ++i) EXPECT_EQ(send(begun + R"("Gone"})"), 0);
    EXPECT_EQ(
        std::distance(std::filesystem::directory_iterator(folder / "inquiries" / std::to_string(user().pk())), {}), 2);
}
