// The windows that show a soldier or an item in detail, and the collection book. Tests only what the walks don't cover.
#include "data/tables.h"
#include "engine/animator.h"
#include "features/item/inventory_mngr.h"
#include "features/quest/star_data_manager.h"
#include "features/social/friend_manager.h"
#include "features/soldier/collection_manager.h"
#include "features/soldier/look_at.h"
#include "features/soldier/upgrade_open_type.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
constexpr auto details = "CGUICharDetailPopup", kindInfo = "CGUICollectionSoldierInfo";

Value leader() { return roster().MemLeaderServerID; }
auto bookEntry(std::uint32_t code) {
    return [=] { return Value(CollectionSoilderData{.SoilderCode = code}); };
}

const SweepCase known[] = {{details, leader},
                           {"CGUISoldierInfoPopup", leader},
                           {kindInfo, bookEntry(1017)},
                           {kindInfo, bookEntry(9011)},
                           {kindInfo, bookEntry(1000001)},
                           {"CGUICollectionItemPopup", [] { return Value(20007); }},
                           {"CGUICollection_N", [] { return Value(0); }},
                           {"CGUICollection_N", [] { return Value(1); }}};

struct SoldierDetails : Lobby {
    static constexpr std::int64_t key = 900001;

    SoldierDetails() {
        enterLobby();
        windows.ALLCloseWindow();
    }
    ~SoldierDetails() override { inventory().MemFriend = false; }

    static SoldierPtr soldier(std::uint32_t code, int enchant = 0, int transcend = 0) {
        return std::make_shared<CSoldierDataBase>(CSoldierDataBase{.MemMercenaryBase = tables().GetMercenaryData(code),
                                                                   .MemServerId = key,
                                                                   .MemLevel = enchant,
                                                                   .MemLevel2 = 1,
                                                                   .MemTranscend = transcend});
    }
    void showDetails(SoldierPtr one) {
        roster().ChangeSoldier(key, std::move(one));
        LookAt::soldierDetails(key);
        advance(0.5f);
    }
};

TEST_F(SoldierDetails, GrowthButtonOpensItsTabOrExplainsTheRefusal) {
    using enum Common::eSoldierUpgradeState;
    constexpr struct {
        int button;
        std::uint32_t code;
        int enchant, transcend, refusal;  // refusal: number of the text that explains it; 0: the tab opens
        Common::eSoldierUpgradeState tab = None;
        bool isLeader = false;
    } cases[] = {{1, 1014, 29, 0, 0, Reinforcement},
                 {1, 1014, 32, 1, 0, Transcendence},
                 {1, 1014, 31, 0, 1696},
                 {1, 1014, 38, 5, 0, Reinforcement},
                 {1, 1014, 40, 5, 2528},
                 {2, 1015, 30, 0, 0, Evolution},
                 {2, 1015, 29, 0, 1692},
                 {2, 1016, 30, 0, 3152},
                 {2, 1017, 30, 0, 3152},
                 {3, 1014, 0, 0, 0, Combine},
                 {3, 1015, 0, 0, 2958},
                 {3, 9024, 0, 0, 2959},
                 {3, 1014, 0, 0, 921, None, true}};
    for (auto& one : cases) {
        SCOPED_TRACE(fmt::format("case {}", &one - cases));
        if (one.isLeader) roster().ChangeLeader(key);
        showDetails(soldier(one.code, one.enchant, one.transcend));
        const auto button = fmt::format("Body/Growth/Btn_Growth_{}", one.button);
        EXPECT_TRUE(one.button == 1 || (at(details, button)->alpha() < 1) == (one.refusal != 0));
        tap(details, button);
        EXPECT_EQ(windows.isOpen(details), one.refusal != 0);
        if (one.refusal) {
            EXPECT_EQ(text("CPopup", "PopupBg/Type_0/Boby_text"), GetString(one.refusal));
        } else {
            ASSERT_TRUE(windows.isOpen("CGUISoldierUpgrade"));
            const auto asked = windows.find("CGUISoldierUpgrade")->MemParamData.get(CSoldierUpgradeOpenType{});
            EXPECT_EQ(std::pair(asked.pk, asked.type), std::pair(key, one.tab));
        }
        windows.ALLCloseWindow();
    }
}

TEST_F(SoldierDetails, SoldierWithThePlayersLevelIsMarkedMax) {
    const auto one = soldier(1014, 0, 5);
    for (const int below : {1, 0}) {
        one->MemLevel2 = static_cast<int>(player().Level) - below;
        showDetails(one);
        EXPECT_EQ(text(details, "Body/Info/Data/EXP_BG01/Text_Value") == "Max", below == 0);
        windows.ALLCloseWindow();
    }
}

TEST_F(SoldierDetails, FriendsSoldierShowsItsItemsAndCannotGrow) {
    const auto item = [](Common::eItemStat stat, int value) {
        return std::make_shared<CItem>(CItem{.OptionTwo = static_cast<std::uint32_t>(stat), .OptionTwoValue = value});
    };
    using enum Common::eItemStat;
    friends().MemFriendSoldier[key] = soldier(1024, 12);
    friends().MemFriendItem[key] = {item(eCritical, 3), item(eCritical, 4), item(eAttackPer, 100)};
    inventory().MemFriend = true;
    showDetails(soldier(1014));

    const auto row = [&](std::string path) { return text(details, "Body/Info/Data/Grid_Data1/" + path); };
    EXPECT_EQ(text(details, "Body/Info/Data/Text_JobType"), GetString(338) + " [+12]");
    EXPECT_EQ(row("0_Info/Value_Plus"), "+" + row("0_Info/Value"));
    EXPECT_EQ(row("1_Info/Value_Plus"), "");
    EXPECT_EQ(row("4_Info/Value") + row("4_Info/Value_Plus"), "15%+7%");
    EXPECT_EQ(text(details, "Body/Info/Data/EXP_BG01/Text_Percent"), "0%");
    EXPECT_EQ(text(details, "Body/Info/Data/LevelMax"), "30")
        << "the player's own level must not limit another player's soldier";
    EXPECT_FALSE(isVisible(details, "Body/Btn_Board"));
    EXPECT_FALSE(Touch::tap(*at(details, "Body/Growth/Btn_Growth_1")));
    friends().DestroyInst();
}

TEST_F(SoldierDetails, UnknownItemOptionIsNotShown) {
    auto& sword = *ownItems().GetChrEquipItemData(roster().MemLeaderServerID)[0];
    sword.OptionOneValue = 150;
    sword.OptionTwo = static_cast<std::uint32_t>(Common::eItemStat::eElectricresist);
    LookAt::soldier(roster().MemLeaderServerID);
    advance(0.5f);
    tap("CGUISoldierInfoPopup", "Body/Equip/Icon0");
    EXPECT_EQ(text("CGUISoldierInfoPopup", "tooltip/ToolTipPos/Sprite/Info"), GetString(122) + " 150");
}

TEST_F(SoldierDetails, TurnedFigureStaysVisibleUntilItsWindowCloses) {
    LookAt::soldierKind(1033);
    advance();
    const Ref<Object> figure = &at(kindInfo, "Stage/Feet/3D_Point")->find<Animator>()->object();
    const auto& drag = at(kindInfo, "Stage/Shadow")->touch()->drag;
    drag({90, 0});
    EXPECT_GT(std::abs(figure->scale().x), figure->scale().y / 3);
    drag({90, 0});
    EXPECT_FLOAT_EQ(figure->scale().x, -figure->scale().y);
    tap(kindInfo, "Body/Btn_X");
    EXPECT_FALSE(figure);
}

TEST_F(SoldierDetails, CollectionIgnoresRepeatedEntries) {
    auto& book = CCollectionManager::GetInst();
    const auto soldiersBefore = book.MemSoldierCollectionList.size(), itemsBefore = book.MemItemCollectionList.size();
    for (int stars : {77, 78}) {
        receive(C2G_SOLDIER_COLLECTION_ACK{.SoldierCodeList = {{.soldiercode = 1017}}, .Count = stars});
        receive(C2G_ITEM_COLLECTION_ACK{.ItemCollectionList = {{.Itemcode = 10007}}});
        EXPECT_EQ(CStarDataManager::GetInst().GetStarCnt(Common::eStarType::Collection), stars);
    }
    EXPECT_TRUE(book.GetSoldierCollection(1017));
    EXPECT_EQ(book.MemSoldierCollectionList.size(), soldiersBefore + 1);
    EXPECT_EQ(book.MemItemCollectionList.size(), itemsBefore + 1);

    logIn();
    EXPECT_FALSE(book.GetSoldierCollection(1017));
}
}
