// The guild's refinery, ruins and factory.
#include "features/guild/guild_manager.h"
#include "features/town/factory_results.h"
#include "player/item_inventory_data_mgr.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"
#include "ui/exit_manager.h"

namespace {
const std::string refinery = "CNGUITownGuildMakeGallon", materials = "CNGUITownGuildMakeListPopup",
                  ruins = "CNGUITownGuildPuzzle", factory = "CNGUITownGuildFactory";

// Makes the player a member of a guild whose refinery has level 3.
void setUpWorks(int refined = 300, int piecesFound = 7) {
    guild().DestroyInst();
    guild().GuildDataSetting(
        {.guild_pk = 7, .name = "The Hedge Club", .level = 4, .member_count = 1, .max_member_count = 20},
        {{.user_pk = player().userpk, .guild_pk = 7, .nickname = player().Nick, .draw_count = 2}});
    guild().MemGuildGallonFactory = {7, 3, 0, refined};
    auto& puzzle = guild().MemGuildPuzzle;
    puzzle.reward_index = 2;
    for (auto* piece : {&puzzle.draw_1, &puzzle.draw_2, &puzzle.draw_7, &puzzle.draw_8, &puzzle.draw_12,
                        &puzzle.draw_15, &puzzle.draw_16})
        if (piecesFound-- > 0) *piece = 5;
}
void logInAsMember() {
    logIn(createPlayer({}, "member"));
    setUpWorks();
}

const SweepCase refining{refinery, [] { setUpWorks(500); }};
const SweepCase choosing{materials, [] { setUpWorks(); }};
const SweepCase digging{ruins, [] { setUpWorks(); }};
const SweepCase forging{factory, [] { logInAsMember(); }};
ItemPtr inBag(bool book) {
    for (auto& [pk, item] : ownItems().MemItemDataList)
        if (item->IsSkillBook() == book) return item;
    return nullptr;
}
const SweepCase forged{"CNGUITownGuildFactoryPopup", [] { return Value(inBag(false)); }};
const SweepCase bookFound{"CGUITownSkillBookGetPopup", [] { return Value(FoundItem{inBag(true)->ItemPk}); }};
const SweepCase swordFound{"CGUITownSkillBookGetPopup", [] { return Value(FoundItem{inBag(false)->ItemPk}); }};

class GuildWorks : public Lobby {
protected:
    GuildWorks() {
        World::create("ServerManager");
        enterLobby();
        windows.CreateWindows(Common::eSceneID::Frame_Town_0);
        logInAsMember();
    }
    ~GuildWorks() override { guild().DestroyInst(); }

    void open(const std::string& window) {
        windows.ALLCloseWindow();
        windows.OpenWindow(window);
        advance(0.5f);
    }
    std::string takePopupText() {
        const auto* popup = CPopupManager::GetInst().popup();
        const auto body = popup ? popup->MemBody : "";
        CPopupManager::GetInst().ClosePopup();
        advance();
        return body;
    }
    static bool blocked() { return CExitManager::GetInst().GetCloseFlag(); }
};
}

TEST_F(GuildWorks, RefineryFillsFreeSlotsAndWarnsAboutTheBestItem) {
    open(refinery);
    const std::string soldiers = "Body/TryworksList/Char_List/Grid/", rows = "Body/Scroll_Soldier/Grid/item index:";
    EXPECT_EQ(text(refinery, "Body/TryworksList/EXP_BG01/Text_Value"), "300/500");
    tap(refinery, "Body/Btn_Donation");
    EXPECT_EQ(takePopupText(), GetString(2017));  // nothing is selected
    tap(refinery, soldiers + "03_Char_Icon");
    advance(0.5f);
    for (int i = 3; i < 9; ++i) tap(materials, rows + std::to_string(i));  // there is no slot left for the sixth
    EXPECT_EQ(text(materials, "Body/Label/Label_number"), "5/5");
    tap(materials, "Body/Btn_Ok");
    tap(refinery, soldiers + "03_Char_Icon");  // a new choice replaces the old one
    advance(0.5f);
    tap(materials, rows + "3");
    tap(materials, "Body/Btn_Ok");
    EXPECT_EQ(text(materials, "Body/Label/Label_number"), "4/5");
    for (int i = 1; i <= 5; ++i)
        EXPECT_EQ(text(refinery, fmt::format("{}0{}_Char_Icon/Level", soldiers, i)).empty(), i == 5);

    const auto result = [&] { return text(refinery, "Body/TryworksList/Gallon/Label"); };
    const auto plain = result();
    EXPECT_GT(std::stoi(plain), 0);
    guild().MemGuildGallonFactory.exp = GuildRules::refineryBarSize(3);
    open(refinery);
    EXPECT_EQ(result(), "0") << "closing the window must remove all selected soldiers";
    tap(refinery, "Body/TryworksList/Item_List/Grid/01_Item_Icon");
    advance(0.5f);
    tap(materials, "Body/Scroll_Item/Grid/item index:0");
    tap(materials, "Body/Btn_Ok");
    tap(refinery, "Body/Btn_Donation");
    EXPECT_EQ(takePopupText(), GetString(2307)) << "using up the best item must ask first";
}

TEST_F(GuildWorks, DigRevealsEachPieceOnceUntilAllAreFound) {
    const auto receiveDig = [&](int piece, bool all) {
        auto puzzle = guild().MemGuildPuzzle;
        if (all)
            for (auto* one : {&puzzle.draw_3, &puzzle.draw_4, &puzzle.draw_5, &puzzle.draw_6, &puzzle.draw_9,
                              &puzzle.draw_10, &puzzle.draw_11, &puzzle.draw_13, &puzzle.draw_14})
                *one = 5;
        receive(C2G_GUILD_PUZZLE_DRAW_ACK{
            .Draw_Num = static_cast<std::int8_t>(piece), .PuzzleInfo = puzzle, .Coin = 7, .UserDraw_Count = 3});
    };
    const auto effect = [&](const char* name) {
        return isVisible(ruins, std::string("Body/Reward/jfx-guild@") + name);
    };
    open(ruins);
    receiveDig(7, false);
    Touch::tap(*at(ruins, "Body/Btn_Donation"));
    World::step(1 / 30.f);  // handles the tap before the window's update can cover the button
    EXPECT_EQ(takePopupText(), "") << "a second tap must not dig again";
    advance(2.4f);
    EXPECT_TRUE(effect("remains_fail") && blocked());
    const auto dust = at(ruins, "Body/Reward/jfx-guild@remains_fail")->place();
    EXPECT_EQ(std::pair(dust.x, dust.y), std::pair(58.f, 58.f))
        << "the dust must appear at piece 7, the third one of the second row";
    advance(2.2f);
    EXPECT_FALSE(effect("remains_fail") || blocked());
    tap(ruins, "Body/Btn_Donation");
    EXPECT_EQ(takePopupText(), GetString(2018)) << "digging must be refused with only 7 gallons";

    receiveDig(3, true);
    advance(2.4f);
    EXPECT_TRUE(effect("crack") && isVisible(ruins, "Body/Reward/Grid/3_Remains/Stone"));
    advance(0.8f);
    EXPECT_FALSE(isVisible(ruins, "Body/Reward/Grid/3_Remains/Stone"));
    windows.ALLCloseWindow();  // as when a building is upgraded
    EXPECT_FALSE(blocked());
    open(ruins);
    EXPECT_TRUE(effect("puzzle_item"));
    tap(ruins, "Body/Btn_Donation");
    EXPECT_EQ(takePopupText(), GetString(2130));  // all pieces are found
}

TEST_F(GuildWorks, RemovingTheFirstBookRemovesTheSecond) {
    open(factory);
    tap(factory, "Body/Tap/Tap_skillbook");
    const std::string row = "Body/Inven/book/Scrollview/Grid/item index:", place = "Body/Making/Icons/Icon";
    const auto filledSlots = [&] {
        return fmt::format("{}{}", text(factory, place + "0/Name").empty(), text(factory, place + "1/Name").empty());
    };
    tap(factory, "Body/Making/Btn_Making");
    EXPECT_EQ(takePopupText(), GetString(2591));  // two books are needed
    for (auto* book : {"0", "1"}) tap(factory, row + book);
    EXPECT_EQ(filledSlots(), "truetrue");
    tap(factory, row + "1");
    EXPECT_EQ(filledSlots(), "truefalse");
    tap(factory, row + "1");
    tap(factory, row + "0");
    EXPECT_EQ(filledSlots(), "falsefalse");
}
