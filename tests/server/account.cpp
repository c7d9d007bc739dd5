#include "tests/server/world.h"

TEST_F(ServerWorld, AnAddressHasOneAccountAndIsNeverItsId) {
    const auto signIn = [&](const char* address) {
        return ask<C2G_ACCOUNT_LOGIN_ACK>(
            C2G_ACCOUNT_LOGIN_REQ{.Account_Type = 2, .Account = address, .ModelName = "test"});
    };
    EXPECT_EQ(signIn("").Result, ERR_ACCOUNT_EMPTY);
    const auto made = signIn("mira@hearth.example");
    EXPECT_EQ(std::tuple(made.Result, made.UserExist, made.AccessType), std::tuple(0, 0, 4));
    EXPECT_EQ(signIn("mira@hearth.example").Account, made.Account);
    EXPECT_EQ(login(made.Account).Result, 0);
    EXPECT_EQ(login("mira@hearth.example").Result, ERR_ACCOUNT_EMPTY);
}

TEST_F(ServerWorld, AWholeInquiryIsFiledUnderItsSender) {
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
