// The guild's town: its frame, its view, and what its buildings do.
#include "app/cloud.h"
#include "features/guild/requests.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/social/chat_manager.h"
#include "features/town/frame_town.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/guild.h"
#include "tests/game/in_scene.h"
#include "tests/game/lobby.h"
#include "tests/game/player.h"
#include "tests/game/sweep.h"

using namespace Common;

namespace {
void becomeMaster() { joinGuild(eMaster); }
const SweepCase buildings[] = {{"CNGUITownGuildCastle", becomeMaster},
                               {"CNGUITownGuildCastleGivePopup", becomeMaster},
                               {"CNGUITownGuildAltar", becomeMaster},
                               {"CNGUITownGuildAltarSkillInfoPopup",
                                [] {
                                    becomeMaster();
                                    return Value(1);
                                }},
                               {"CNGUITownGuildMarket", becomeMaster},
                               {"CNGUITownGuildCastleUpPopup", becomeMaster},
                               {"CNGUITownGuildAltarUpPopup", becomeMaster},
                               {"CNGUITownGuildMarketUpPopup", becomeMaster},
                               {"CNGUITownGuildMakeGallonUpPopup", becomeMaster},
                               {"CGUITownCompletePopup", [] {
                                    becomeMaster();
                                    return Value(eBuildingType::Remains);
                                }}};

class Town : public Lobby {
protected:
    Town() {
        World::scenes({"intro", "path", "title", "lobby", "load", "battle", "town"});
        enterLobby();
        joinGuild(eMaster);
    }
    ~Town() override {
        guild().DestroyInst();
        CGuildBattleManager::GetInst().DestroyInst();
    }

    void enter() {
        frames().ChangeSceneID(eSceneID::Frame_Town_0, false, eSceneEffectType::NotFade, 0, 0);
        advance(1);
    }
    static std::string levelText(int building) {
        const auto* label = World::find(fmt::format("TownObjSet/Object/{}/NamePos/TownNamePanel/Level", building));
        return label->shown() ? label->get<Label>()->text() : "";
    }
    static std::string pictureName(const char* path) {
        return World::root().child("TownObjSet")->child(path)->get<Picture>()->name();
    }
};
}

TEST_F(Town, ShowsTheLevelsOfTheBuildings) {
    enter();
    ASSERT_EQ(frames().GetNowSceneID(), eSceneID::Frame_Town_0);
    for (auto [level, background] :
         {std::pair(5, "Guild_A01"), {6, "Guild_B01"}, {10, "Guild_B01"}, {11, "Guild_C01"}}) {
        guild().MemGuildCastle.level = static_cast<std::int8_t>(level);
        advance();
        EXPECT_EQ(levelText(1), fmt::format("Lv.{}", level));
        EXPECT_EQ(pictureName("GuildBackGround/BG1"), background);
    }
    EXPECT_EQ(levelText(5), "");

    const auto before = pictureName("Object/2/Touch/Img");
    receive(C2G_GUILD_AGIT_UPGRADE_ACK{.Gold = 5, .Type = 2, .Level = 8, .MaxMember = 21});
    advance();
    EXPECT_EQ(levelText(2), "Lv.8");
    EXPECT_NE(pictureName("Object/2/Touch/Img"), before);
    EXPECT_TRUE(windows.isOpen("CGUITownCompletePopup"));
    EXPECT_EQ(guild().MemGuildInfo.max_member_count, 21);
}

// The town must be loaded again, so members without a rank get a popup that leads them to the lobby.
TEST_F(Town, UpgradeSendsOtherMembersToTheLobby) {
    joinGuild(eNone);
    enter();
    receive(C2G_GUILD_AGIT_UPGRADE_ACK{.Type = 2, .Level = 8});
    advance();
    EXPECT_EQ(popupText(), GetString(2009));
    tap("CPopup", "PopupBg/OkBtn");
    advance(2);
    EXPECT_EQ(frames().GetNowSceneID(), eSceneID::Frame_Lobby);
}

// The popup opens in the town, but may still be open when a battle is loading or has begun.
TEST_F(InScene, UpgradePopupDoesNotLeaveABattle) {
    using enum eSceneID;
    for (auto [scene, leads] : {std::pair(Frame_Town_0, true), {Frame_GuildBattle, false}, {Frame_Load, false}}) {
        goTo(scene);
        CGuildManager::MoveLobbyDelegate();
        EXPECT_EQ(frames().ChangingScene(), leads) << sceneNames[static_cast<int>(scene)];
    }
}

// After a guild battle, the town usually opens without loading the guild again.
TEST_F(Town, NewRankCountsWithoutReloadingTheGuild) {
    joinGuild(eNone);
    receive(C2G_GUILD_POSITION_CHANGE_ACK{.Position = eMaster});
    EXPECT_TRUE(guild().isMaster());
}

TEST_F(Town, NewNicknameIsShownInTheTown) {
    enter();
    receive(C2G_USER_NICKNAME_CHANGE_ACK{.NickName = "Quillon"});
    advance();
    EXPECT_EQ(guild().MemMyInfo().nickname, "Quillon");
    const auto& members = World::root().child("TownObjSet")->child("Object/Members")->children();
    EXPECT_EQ(members.at(1)->child("Name")->get<Label>()->text(), "Quillon");
}

// When a player joins a guild, the other guilds drop this player's applications. So a search must show them again.
TEST_F(Town, MembersFindGuildsToWhichTheyHaveAppliedBefore) {
    enter();
    guild().MemRequestGuildList = {{.guild_pk = 5}};
    receive(C2G_GUILD_INFO_ACK{.JoinCheck = 1, .GuildInfo = guild().MemGuildInfo});
    receive(C2G_GUILD_FIND_ACK{.GuildInfoList = {{.guild_pk = 5}}});
    EXPECT_EQ(guild().foundGuilds.size(), 1);
}

// The building loads the guild again, so that players see what others have donated before they pay. The list must keep
// its scroll position.
TEST_F(Town, BuildingShowsTheLatestDonations) {
    createConnection();
    enter();
    guild().MemGuildMemberList.resize(20);
    ASSERT_TRUE(Touch::tap(*World::root().child("TownObjSet")->child("Object/1/Touch")));
    advance();
    ASSERT_TRUE(pendingRequest<C2G_GUILD_INFO_REQ>());
    const Ref<ScrollView> list = at("CNGUITownGuildCastle", "Body/Scroll");
    list->offset(200);
    auto info = guild().MemGuildInfo;
    info.donategold = 20'000;
    receive(C2G_GUILD_INFO_ACK{.JoinCheck = 1, .GuildInfo = info, .GuildMemberList = guild().MemGuildMemberList});
    EXPECT_EQ(text("CNGUITownGuildCastle", "Body/Info_3/Img_gold/Label"), "20,000");
    EXPECT_EQ(list->offset(), 200);
}

// The player may leave the town before the response to SendGetGuildNews() arrives. It must not lead back there.
TEST_F(Town, OnlySendGetGuildInfoOpensTheTown) {
    createConnection();
    for (auto* sendRequest : {SendGetGuildNews, SendGetGuildInfo}) {
        sendRequest();
        receive(C2G_GUILD_INFO_ACK{.JoinCheck = 1, .GuildInfo = guild().MemGuildInfo});
        EXPECT_EQ(frames().ChangingScene(), sendRequest == SendGetGuildInfo);
    }
}

TEST_F(Town, MemberExpelledDuringARequestIsToldWhy) {
    enter();
    receive(C2G_GUILD_OUT_RESULT_ACK{});
    receive(C2G_GUILD_INFO_ACK{});
    EXPECT_EQ(popupText(), GetString(2003));
}

TEST_F(Town, PlayersWithoutAGuildCannotStay) {
    chat().SetGuildChatUserLoad({1, {{1, 1, "A", "one"}}});
    receive(C2G_GUILD_OUT_RESULT_ACK{});
    EXPECT_TRUE(chat().GetTownText().empty())
        << "the guild's chat must be cleared when the player is no longer a member";
    enter();
    advance(1);
    EXPECT_EQ(frames().GetNowSceneID(), eSceneID::Frame_Lobby);
}

// Most targets open no window. Waiting for one would leave the screen black.
TEST_F(Town, DoesNotWaitForWindowsThatNeverOpen) {
    for (int target = 0; target <= 10; ++target) {
        navi().MemReturnTwon = eReturnTown(target);
        for (int i = 0; i < 3 && !CFrameTown::ChackTownOpen(navi().MemReturnTwon); ++i) advance();
        EXPECT_EQ(int(navi().MemReturnTwon), 0) << "target " << target;
        CPopupManager::GetInst().DestroyInst();
    }
}

// During a scene change, the player can't answer the question whether to reconnect, so the town must not wait for a
// connection. But it waits for a running login, which closes all windows.
TEST_F(Town, WaitsForALoginButNotForAConnection) {
    createConnection();
    for (const auto state : {eLoginState::Login_ing, eLoginState::None}) {
        navi().MemReturnTwon = eReturnTown::GuildBattle;
        server().MemLoginState = state;
        enter();
        advance(1);
        EXPECT_EQ(frames().ChangingScene(), state == eLoginState::Login_ing);
        EXPECT_FALSE(pendingRequest<C2G_GUILD_BATTLE_INFO_REQ>());
    }
}

TEST_F(Town, PlayerWhoReturnsWithoutAConnectionLeavesTheTown) {
    enter();
    for (const bool loggedIn : {true, false}) {
        CFrameTown::current()->resumed(loggedIn);
        EXPECT_NE(frames().ChangingScene(), loggedIn);
    }
}

TEST_F(Town, CameraStaysInsideTheTown) {
    enter();
    CGuildCamera view;
    view.Start();
    auto& camera = *World::find("CameraMove/TownCamera")->get<Camera>();
    for (auto [size, across, up] :
         {std::tuple(300.f, 1500.f, 700.f), {600.f, 857.1429f, 400.f}, {900.f, 214.2857f, 100.f}}) {
        camera.size = size;
        view.SelectCameraZoom();
        const auto corner = view.LimitPos(9999, -9999, 7);
        EXPECT_NEAR(corner.x, across, 0.01f);
        EXPECT_NEAR(corner.y, -up, 0.01f);
        EXPECT_EQ(corner.z, 7);
    }
}

// Small movements don't zoom. If the view is too close, it moves back when the fingers are lifted.
TEST_F(Town, TwoFingersZoom) {
    enter();
    const auto& camera = *World::find("CameraMove/TownCamera")->get<Camera>();
    float apart = 100;
    const auto spread = [&](float by) {
        const float before = camera.size;
        Touch::move(1, {600 + (apart += by), 360});
        step();
        step();
        return before - camera.size;
    };
    Touch::down(0, {600, 360});
    Touch::down(1, {600 + apart, 360});
    advance();
    EXPECT_GT(spread(30), 0);
    EXPECT_EQ(spread(9), 0);
    EXPECT_GT(spread(10), 0);
    for (int i = 0; i < 9; ++i) spread(60);
    EXPECT_EQ(camera.size, 250);
    Touch::up(0, {600, 360});
    Touch::up(1, {700, 360});
    step();
    advance(1);
    EXPECT_EQ(camera.size, 300);
    EXPECT_FALSE(windows.waiting() || windows.isOpen("CNGUITownGuildCastle"))
        << "lifting a finger after zooming must not count as a tap";
}

TEST_F(Town, OpenWindowBlocksTheCamera) {
    enter();
    auto& camera = World::find("CameraMove/TownCamera")->get<Camera>()->object();
    const auto drag = [&] {
        const auto from = camera.place();
        Touch::down(0, {640, 200});
        step();
        for (int i = 1; i <= 5; ++i) {
            Touch::move(0, {640 - 20 * i, 200});
            step();
        }
        Touch::up(0, {540, 200});
        advance();
        return camera.place().x - from.x;
    };
    EXPECT_GT(drag(), 100);
    EXPECT_FALSE(windows.isOpen("CNGUITownGuildCastle")) << "a drag must not open a building";
    windows.OpenWindow("CNGUITownGuildCastle");
    advance();
    EXPECT_EQ(drag(), 0);
}

TEST_F(Town, HintsAreShownOnlyToBeginnersWhileNoWindowIsOpen) {
    enter();
    auto& level = CPlayerManager::GetInst().MemPlayerData.Level;
    // QuestNaviChack() returns true if the hints are hidden.
    level = 11;
    EXPECT_TRUE(CNGUITownStatus::QuestNaviChack());
    level = 10;
    EXPECT_FALSE(CNGUITownStatus::QuestNaviChack());
    windows.OpenWindow("CNGUITownGuildCastle");
    EXPECT_TRUE(CNGUITownStatus::QuestNaviChack());
}

TEST_F(Town, EndOfAGuildBattleIsOnlyAnnouncedInItsWindow) {
    enter();
    CGuildBattleManager::GetInst().BattleEndTime = now();
    advance();
    EXPECT_EQ(popupText(), "");
    EXPECT_EQ(CGuildBattleManager::GetInst().MemEndBattleTime, CGuildBattleManager::GetInst().BattleEndTime);

    // The window still has yesterday's result, which must not be celebrated.
    CGuildBattleManager::GetInst().BattleEndTime = now() + std::chrono::seconds(1);
    CGuildBattleManager::GetInst().MemGuildInfo[0].battle_result = 2;
    windows.OpenWindow("CNGUIGuildBattleReadyUI");
    advance(2);
    EXPECT_EQ(popupText(), GetString(2624));
    EXPECT_FALSE(windows.isOpen("CGUIGuildBattleReady_DirectionUI"));
    windows.OpenWindow("CNGUIGuildBattleReadyUI");
    advance();
    EXPECT_TRUE(windows.isOpen("CGUIGuildBattleReady_DirectionUI"));
}

TEST_F(Town, CloudsCoverAndUncoverTheTown) {
    enter();
    World::root().child("FadeInOut")->show();
    auto& camera = *World::find("CameraMove/TownCamera")->get<Camera>();
    CCloud clouds;
    clouds.put(World::root().child("FadeInOut"));
    const auto duration = [&](eFadeID state) {
        float time = 0;
        for (; clouds.GetFadeState() == state && time < 9; time += 1 / 30.f) {
            clouds.Update();
            World::step(1 / 30.f);
        }
        return time;
    };
    clouds.FadeOutStart(0);
    EXPECT_EQ(clouds.GetFadeState(), eFadeID::FI_Init);
    clouds.FadeOutStart(1);
    EXPECT_NEAR(duration(eFadeID::FI_FadeOut), 1, 0.2f);
    EXPECT_EQ(clouds.GetFadeState(), eFadeID::FI_FadeOutComplate);
    EXPECT_EQ(camera.size, 40);
    clouds.FadeInStart(1);
    EXPECT_NEAR(duration(eFadeID::FI_FadeIn), 1, 0.2f);
    EXPECT_EQ(clouds.GetFadeState(), eFadeID::FI_FadeInComplate);
    EXPECT_NEAR(camera.size, 35, 1);
}

// The buildings' windows

TEST_F(Town, AltarFillsTheFirstFreeSlotAndSavesOnlyChanges) {
    enter();
    const std::string altar = "CNGUITownGuildAltar", popup = "CNGUITownGuildAltarSkillInfoPopup";
    const auto choose = [&](int index, const char* button) {
        windows.OpenWindow(popup, index);
        advance();
        const bool enabled = at(popup, button)->touch() && at(popup, button)->touch()->isTouchable();
        if (enabled) tap(popup, button);
        windows.ClouseWindow(popup);
        return enabled;
    };
    const auto stars = [&](int place) {
        return text(altar, fmt::format("Body/SkillList/Grid_Slot/0{}_SkillSlot/Stars", place));
    };
    windows.OpenWindow(altar);
    advance();
    tap(altar, "Body/Btn_Donation");
    EXPECT_EQ(popupText(), "") << "saving without a change must ask nothing";

    EXPECT_TRUE(choose(1, "Body/Btn_OK"));
    EXPECT_FALSE(choose(1, "Body/Btn_OK")) << "a skill that is already chosen must not be offered again";
    EXPECT_FALSE(choose(5, "Body/Btn_OK")) << "a skill that needs level 6 must not be offered at level 5";
    EXPECT_TRUE(choose(2, "Body/Btn_OK"));
    EXPECT_FALSE(choose(3, "Body/Btn_OK")) << "a third skill must not be offered while only two places are open";
    EXPECT_TRUE(choose(1, "Body/Btn_Cancel"));
    EXPECT_EQ(stars(1), "");
    EXPECT_TRUE(choose(3, "Body/Btn_OK"));
    EXPECT_EQ(stars(1), "★");

    tap(altar, "Body/Btn_Donation");
    EXPECT_EQ(popupText(), GetString(2012));
    tap("CPopup", "PopupBg/OkBtn");
    EXPECT_EQ(guild().GetGuildSkillCnt(), 0) << "the skills must not change before the server has agreed";
    receive(C2G_GUILD_SKILL_EQUIP_ACK{});
    EXPECT_EQ(guild().GetGuildSkillIndexs(), (std::array{3, 2, 0, 0}));
}

// The letters can arrive in the same frame as the Enter key.
TEST_F(Town, DonationIgnoresLetters) {
    enter();
    const std::string popup = "CNGUITownGuildCastleGivePopup";
    windows.OpenWindow(popup);
    advance();
    auto& input = *at(popup, "Body/Money/BG")->get<TextInput>();
    // Text 2035: 999 gold is too little.
    for (auto& [typed, says] : {std::pair("many", std::string()), {"x９９９", GetString(2035)}}) {
        input.type(typed);
        input.submit();
        EXPECT_EQ(popupText(), says);
    }
}

TEST_F(Town, GuildGainsExperienceForTheNewDonationOnly) {
    guild().MemMyInfo().donategold = 50'000;
    receive(C2G_GUILD_GOLD_DONATE_ACK{.User_DonateGold = 51'000});
    EXPECT_EQ(guild().MemGuildInfo.exp, 700 + 1'000 / GuildRules::goldForExp);
}

TEST_F(Town, BuildingUpgradeHasConditions) {
    enter();
    const auto price = GuildRules::buildingPrice(6);
    const struct {
        int level, guildLevel, fund, says;  // says: 2006 asks for confirmation, the others refuse the upgrade
    } cases[] = {{5, 6, price, 2006}, {5, 6, price - 1, 2007}, {5, 5, price, 2096}, {15, 15, 99'999'999, 2097}};
    for (auto& [level, guildLevel, fund, says] : cases) {
        joinGuild(eMaster, static_cast<std::int8_t>(level));
        guild().MemGuildInfo.level = static_cast<std::int16_t>(guildLevel);
        guild().MemGuildInfo.donategold = fund;
        windows.OpenWindow("CNGUITownGuildCastleUpPopup");
        advance();
        tap("CNGUITownGuildCastleUpPopup", "Body/Btn_In");
        EXPECT_EQ(popupText(), GetString(says));
        EXPECT_EQ(text("CNGUITownGuildCastleUpPopup", "Body/Label_Terms_01/Label_After"), level == 15 ? "Max" : "Lv.6");
        EXPECT_EQ(text("CNGUITownGuildCastleUpPopup", "Body/Label_Terms_02/Label_Before"), "20人")
            << "the limit of members must be the one that the server has sent";
        CPopupManager::GetInst().ClosePopup();
        advance();
    }
}

TEST_F(Town, PurchasesAreAppliedAtOnce) {
    enter();
    CPlayerManager::GetInst().PlayerGallon(500);
    const auto gold = player().Gold;
    receive(C2G_GUILD_MARKET_BUY_ACK{.Cost_Type = 8, .Cost_Value = 20, .Reward_Type = 1, .Reward_Value = 10'000});
    EXPECT_EQ(player().Gold, gold + 10'000);
    receive(C2G_GUILD_MARKET_BUY_ACK{
        .Cost_Value = 100, .Reward_Type = 5, .SoldierData = {.soldier_pk = 901, .soldier_code = 1015, .level = 1}});
    receive(C2G_GUILD_MARKET_BUY_ACK{
        .Cost_Value = 100, .Reward_Type = 6, .ItemData = {.item_pk = 902, .item_code = 10003}});
    for (int count : {5, 10})
        receive(C2G_GUILD_MARKET_BUY_ACK{.Cost_Value = 20,
                                         .Reward_Value = 5,
                                         .MaterialItemData = {.item_pk = 903, .item_code = 50013, .itemcount = count}});
    EXPECT_EQ(player().Gallon, 500 - 20 - 200 - 40);
    EXPECT_TRUE(roster().FindSoldierData(901));
    EXPECT_TRUE(ownItems().MemAllItemDataList.contains(902));
    EXPECT_EQ(ownItems().GetStoneItem(903)->ItemCount, 10)
        << "the server sends the new total of a stack, which must not be added to the old one";
}
