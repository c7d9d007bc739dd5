#include "data/tables.h"
#include "engine/animator.h"
#include "engine/sound.h"
#include "features/shop/packs/pack_popup.h"
#include "features/shop/summon/media_player_mngr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

namespace {
constexpr auto elevenSoldiers = "CUISummonChar11UI", normalSoldier = "CUISummonChar1UI_N",
               rareSoldier = "CUISummonChar1UI_R";
constexpr auto elevenItems = "CUISummonEquip11UI", oneItem = "CUISummonEquip1UI";

std::vector<SSoldierData> soldiers() {
    std::vector<SSoldierData> all;
    for (int code : {2063, 2064, 1033, 2081, 2072, 1016, 2091, 2075, 2092, 1044, 2083})
        all.push_back({.soldier_pk = 9000 + std::ssize(all), .soldier_code = code, .level = 1});
    return all;
}

std::vector<SItemData> items() {
    std::vector<SItemData> all;
    for (auto& kind : tables().MemItemDictionary)
        if (all.size() < 11)
            all.push_back({.item_pk = 9000 + std::ssize(all), .item_code = static_cast<int>(kind.Code)});
    return all;
}

const SweepCase known[] = {
    {normalSoldier, [] { return soldiers()[0]; }},
    {rareSoldier, [] { return soldiers()[5]; }},
    {elevenSoldiers, soldiers},
    {oneItem, [] { return items()[4]; }},
    {elevenItems, items},
};

class Summon : public Lobby {
protected:
    void SetUp() override {
        CContentOpenManager::GetInst().MemContentOpenList = -1;
        windows.CreateWindows(Common::eSceneID::Frame_Lobby);
    }
    void open(const std::string& name, Value data = {}) {
        windows.OpenWindow(name, std::move(data));
        advance(1.3f);
    }
};
using Packs = Summon;
}

TEST_F(Summon, CardsAreTurnedOneByOneBeforeTheWindowCloses) {
    const auto& roster = CSoldierDataManager::GetInst().MemSoldierData;
    const auto before = roster.size();
    open(elevenSoldiers, soldiers());
    const std::pair<const char*, const char*> turns[] = {
        {"Icon_Char_1", normalSoldier},
        {"Icon_Char_2", rareSoldier},
        {"Icon_Char_3", rareSoldier}};  // an adventurer counts as rare at any rank
    for (auto [card, single] : turns) {
        tap(elevenSoldiers, card + std::string("/btn"));
        for (auto* ignored : {"Icon_Char_4/btn", "Label_Skip", "Texture_BG"}) tap(elevenSoldiers, ignored);
        advance(1.1f);
        ASSERT_TRUE(windows.isOpen(single)) << card << " must open the window of its soldier";
        tap(single, "Texture_BG");
        ASSERT_TRUE(windows.isOpen(single)) << "a tap must not close the window while it is still opening";
        advance(2);
        tap(single, "Texture_BG");
        EXPECT_EQ(windows.MemOpenList.back(), elevenSoldiers);
        EXPECT_TRUE(isVisible(elevenSoldiers, "Icon_Char_4/normal_card/card"));
    }
    tap(elevenSoldiers, "Label_Skip");
    advance(1.5f);
    tap(elevenSoldiers, "Texture_BG");
    EXPECT_FALSE(windows.isOpen(elevenSoldiers));
    EXPECT_EQ(roster.size(), before + 11);

    // Closes the window while a card is turning, and opens it again with a single soldier.
    open(elevenSoldiers, soldiers());
    tap(elevenSoldiers, "Icon_Char_1/btn");
    windows.CloseWindow();
    open(elevenSoldiers, std::vector{soldiers()[0]});
    EXPECT_TRUE(isVisible(elevenSoldiers, "Icon_Char_1/normal_card/card"));
    EXPECT_EQ(at(elevenSoldiers, "Icon_Char_1/normal_card")->scale(), vec3(1));
    EXPECT_FALSE(isVisible(elevenSoldiers, "Icon_Char_2") || windows.isOpen(normalSoldier));
}

TEST_F(Summon, SingleSoldiersWindowClosesAfterItsFade) {
    open(normalSoldier, std::uint32_t(2063));
    Ref<Animator>(at(normalSoldier, ""))->play("fade_out");
    advance(0.5f);
    EXPECT_FALSE(windows.isOpen(normalSoldier));
}

TEST_F(Summon, MusicWaitsForTheMovie) {
    CMediaPlayerMngr::GetInst().Init();
    open(oneItem, items()[4]);
    const auto* music = World::find("SoundManager")->child("BGM_clear1")->get<Source>();
    EXPECT_FALSE(music->playing());
    tap("CGUISummon_Movie", "Col");
    EXPECT_TRUE(music->playing());
    const auto* fanfare = music->clip();
    windows.CloseWindow();  // as the back key does
    EXPECT_NE(music->clip(), fanfare);
}

TEST_F(Packs, GlobalPacksAreSoldOneAfterAnother) {
    constexpr auto popup = "CGUIGlobalPackPopup";
    const std::pair<std::vector<int>, std::string> cases[] = {
        {{}, "offered covered covered "},
        {{1}, "bought offered covered "},
        {{2}, "offered bought covered "},
        {{1, 2, 3}, "bought bought bought "},
    };
    for (auto& [bought, expected] : cases) {
        auto& counts = ownItems().MemPremiumBuyIndexList;
        counts.clear();
        for (int pack : bought) counts[10000000 + pack] = 1;
        open(popup);
        std::string shown;
        for (int i = 1; i <= 3; ++i) {
            const auto has = [&](auto* part) {
                return isVisible(popup, fmt::format("Body/Reward_{}/Btn_OK/{}", i, part));
            };
            shown += !has("Cover") ? "offered " : has("Label_End") ? "bought " : "covered ";
        }
        EXPECT_EQ(shown, expected);
    }
}

TEST_F(Packs, StudyPackIsCoveredAtItsLimit) {
    constexpr auto popup = "CGUIExpPackagePopup";
    player().ExpPackageMaxCnt = 3;
    for (int times : {2, 3}) {
        ownItems().MemPremiumBuyIndexList = {{10000041, times}};
        open(popup);
        EXPECT_EQ(isVisible(popup, "Body/Reward_1/Btn_OK/Cover"), times == 3);
    }
}

TEST_F(Packs, PremiumPacksAreOfferedOneAfterAnother) {
    for (auto* popup : {"CGUIPremiumPackPopup", "CGUIPremumPopup"})
        for (auto [last, next] : {std::pair(0, 10000001u), {10000001, 10000002u}, {10000003, 0u}}) {
            player().NowPremiumCode = last;
            EXPECT_EQ(nextPremiumPack(), next);
            open(popup);
            EXPECT_EQ(windows.isOpen(popup), next != 0);
            EXPECT_EQ(isVisible(popup, ""), next != 0);
        }
}

TEST_F(Packs, LevelUpPackShowsTheChosenSet) {
    constexpr auto popup = "CGUILevelUpPackPopup";
    open(popup, 1);
    EXPECT_EQ(Prefs::get(player().Nick + popup, 0), 1);
    for (int set : {2, 0, 1}) {
        if (set != 2) windows.find<PackPopup>(popup)->select(set);
        EXPECT_EQ(text(popup, "Body/Label_Name"), GetString(1866 + set));
        EXPECT_EQ(text(popup, "Body/Reward_2/Btn_OK/Label"),
                  tables().GetPremiumIdxData(10000022 + 2 * set)[0]->CostText);
    }
}

TEST_F(Packs, LevelPackageOpensOnlyFromItsLevelOn) {
    for (int level : {9, 15}) {
        player().Level = level;
        open("CGUIPackagePopup", 1);
        EXPECT_EQ(windows.isOpen("CGUIPackagePopup"), level == 15);
        EXPECT_EQ(Prefs::has(fmt::format("PlayerLeveUp_{}{}", level, player().Nick)), level == 15);
    }
}

TEST_F(Packs, PackWithFewRewardsHidesTheOtherSlots) {
    constexpr auto popup = "CGUINewBePackPopup";
    open(popup);
    PackCard card;
    card.put(at(popup, "Body/Reward_1"));
    card.set(tables().GetPremiumIdxData(10000061).first(1), 2);
    EXPECT_TRUE(isVisible(popup, "Body/Reward_1/Grid_Reward/01_Icon"));
    EXPECT_FALSE(isVisible(popup, "Body/Reward_1/Grid_Reward/02_Icon"));
}

TEST_F(Packs, NewcomersCountdownStopsAtZero) {
    constexpr auto popup = "CGUIBM_Newcomer_Knights_UI";
    player().NewPackageTime = now() - std::chrono::hours(30);
    open(popup);
    EXPECT_EQ(text(popup, "Body/Time/Label").find_first_of("-123456789"), std::string::npos);
    windows.CloseWindow();
    EXPECT_EQ(Prefs::get(player().Nick + popup, 0), 1);
}
