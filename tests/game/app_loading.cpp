#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/map_layers.h"
#include "data/tables.h"
#include "engine/letters.h"
#include "engine/screen.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/frame_arena.h"
#include "features/dungeon/loading.h"
#include "features/raid/loading.h"
#include "features/raid/raid_data_manager.h"
#include "features/siege/loading.h"
#include "features/siege/match_data.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/loading.h"
#include "player/town_unit_manager.h"
#include "tests/game/new_device.h"
#include "ui/window_manager.h"

#include <zip.h>

using enum Common::eSceneID;
using enum Common::eFormationSlot;
using testing::ElementsAre;

namespace {
constexpr std::uint32_t leaf = 1014, ord = 1024, stranger = 1015;  // codes of soldiers

struct LoadedFrame : IFrameBase {
    void FadeInEnd() override { closeLoadingScreen(); }
};

// The player owns the soldiers Leaf (key 1) and Ord (key 2). The frames of the loaded scenes only close the loading
// screen.
struct Loading : NewDevice {
    Loading() {
        World::reset();
        Screen::open({.window = false});
        World::scenes({"lobby", "lobby", "lobby", "lobby", "load", "lobby", "lobby", "lobby", "lobby", "lobby", "lobby",
                       "lobby"});
        for (int scene = 0; scene < static_cast<int>(Frame_ALL); ++scene)
            registerFrame(static_cast<Common::eSceneID>(scene), makeFrame<LoadedFrame>);
        roster().SelectServerSoldier({{.soldier_pk = 1, .soldier_code = leaf}, {.soldier_pk = 2, .soldier_code = ord}});
        Assets::builtin<Object>("scenes/intro")->child("FadeInOut")->copy(World::root());
        frames().ChangeSceneID(Frame_Intro);
        while (frames().ChangingScene()) frame();
    }

    static void frame() {
        World::step(0.1f);
        windows().INGUIWinMgrUpdate();
        frames().UpdateFrame();
    }

    // Runs the loading scene `Frame`. Records its progress bar, the figures that it loads and the windows that it
    // opens.
    template <class Frame>
    void load(Common::eSceneID destination) {
        frames().ChangeSceneClass<Frame>(Frame_Load);
        for (int i = 0; i < 200 && (frames().ChangingScene() || frames().GetNowSceneID() != destination); ++i) {
            frame();
            const auto* now = dynamic_cast<Frame*>(frames().GetNowScene());
            if (!now) continue;
            if (now->progress() != (bar.empty() ? 0 : bar.back())) bar.push_back(now->progress());
            if constexpr (std::derived_from<Frame, CFrameLoad_Fighters>) codes = now->MemLoadAssetDataID;
            shown.insert(windows().MemOpenList.begin(), windows().MemOpenList.end());
        }
        EXPECT_EQ(frames().GetNowSceneID(), destination);
        EXPECT_THAT(windows().MemOpenList, ElementsAre());
    }
    std::vector<float> bar;
    std::vector<std::uint32_t> codes;
    std::set<std::string> shown;

    // Installs a map in the save folder, where it replaces the built-in one.
    void writeMap(const std::string& name, const std::string& layout) const {
        std::filesystem::create_directories(folder / "Map");
        auto* zip = zip_open((folder / "Map" / (lower(name) + ".assetbundle")).c_str(), ZIP_CREATE, nullptr);
        zip_file_add(zip, (name + ".layout").c_str(), zip_source_buffer(zip, layout.data(), layout.size(), 0), 0);
        zip_close(zip);
    }
    // A map with three layers, two lights whose names are their colours, and an object whose name is no colour. A
    // dungeon uses the last light, every other battle the first.
    const std::string mapLayout = "\"10 20 30\"\n1\n2\n4\n\"120 80 40\"\n\"1 2 300\"\n";
};
}

TEST_F(Loading, DungeonLoadsItsFightersAndMap) {
    dungeonRun().SelectDungeon = 1101001;
    dungeonRun().SelectFriend = {.FriendUserPK = 5, .LeaderCode = ord};
    roster().GetFormation(Dungeon) = {-1, 1, 2, 99};
    writeMap(std::string(tables().GetDungeonBaseData(1101001)->ResourceName[0]), mapLayout);
    load<CFrameLoad_Battle>(Frame_Battle);

    std::vector<std::uint32_t> expected{ord, leaf};
    for (auto monster : tables().GetDungeonMonster(1101001)) expected.push_back(monster);
    EXPECT_EQ(codes, expected);
    EXPECT_THAT(bar, ElementsAre(0.25f, 0.5f, 0.75f, 1));
    ASSERT_TRUE(battle().MemMapObj);
    EXPECT_EQ(battle().MemAmbientLight, (Colour{120, 80, 40}));
    EXPECT_EQ(&battle().MemMapMeshColor->object(), battle().MemMapObj->child("1"));
    EXPECT_EQ(battle().MemMapObj->child("4")->get<CMoveMap_1>()->MemMoveGap, 300);
    EXPECT_TRUE(battle().MemMapObj->child("2")->components().empty());
}

// Where the team stops on its way through a stage, it sees something else each time.
TEST_F(Loading, EachLandmarkStandsAtOneWaveOnly) {
    const auto shown = [] {
        std::vector<std::string> names;
        for (auto* stop : {"Start", "Wave_1", "Wave_2", "Wave_3"}) {
            auto* landmark = battle().MemMapObj->child(fmt::format("Center/{}/Landmark", stop));
            const auto name = landmark && landmark->shown() ? landmark->child("Art")->get<Picture>()->name() : "";
            names.push_back(name.substr(0, name.find('/')));
        }
        return names;
    };
    // All difficulties of a stage have the same landmark. A hell stage, such as 1202011, has no neighbour.
    for (auto& [stage, names] : std::map<std::uint32_t, std::vector<std::string>>{
             {1103003, {"landmark_1103002", "landmark_1103003", "", "landmark_1103004"}},
             {1301004, {"landmark_1101003", "landmark_1101004", "", ""}},
             {2101005, {"landmark_2101005", "landmark_2101004", "landmark_2101005", ""}},  // the boss waits beside it
             {1401010, {"landmark_1101009", "landmark_1101010", "", ""}},
             {1202011, {"", "landmark_1102011", "", ""}}}) {
        dungeonRun().SelectDungeon = stage;
        load<CFrameLoad_Battle>(Frame_Battle);
        EXPECT_EQ(shown(), names) << stage;
    }
}

TEST_F(Loading, CrusadeLoadsItsOwnFormationAndMap) {
    roster().GetFormation(Dungeon) = {2};
    roster().GetFormation(HellDun) = {1};
    CBurningCrusadeManager::GetInst().MemBCEnemyData.DuelUserSoldier = {{{7, stranger}, {8, stranger}}};
    CBurningCrusadeManager::GetInst().MemProgDun = 5000002;
    CStringManager::GetInst().Init(Common::eStringType::ja);
    writeMap(GetString(2432), mapLayout);
    load<CFrameLoad_BurningCrusade>(Frame_BurningCrusade);
    EXPECT_THAT(codes, ElementsAre(leaf, stranger));
    EXPECT_EQ(battle().MemAmbientLight, (Colour{10, 20, 30}));
}

TEST_F(Loading, ArenaLoadsDespiteAnUnknownSoldier) {
    roster().GetFormation(ArenaAtt) = {0, 2};
    arena().GetMatchList().DuelUserSoldier = {{{0, leaf}, {7, 424242}, {8, stranger}}};
    load<CFrameLoad_Arena>(Frame_Arena);
    EXPECT_THAT(std::exchange(warnings, {}), ElementsAre(testing::HasSubstr("424242")));
    EXPECT_THAT(codes, ElementsAre(ord, 424242, stranger));
    EXPECT_THAT(shown, ElementsAre("CGUIBattleReady_BattleStartFX"));
}

TEST_F(Loading, DefendedSiegeLoadsTheEnginesOfBothSides) {
    player().Tutorial = 4;
    roster().GetFormation(TownAtt) = {1};
    auto& town = CTownUnitManager::GetInst();
    town.GetAttUnitSlot = town.GetDefUnitSlot = {0, 1};
    town.SetDefUnitList(SSiegeDefWeapon{.siegedefweapon_code = 1, .advance = 1});
    auto& enemy = CMatchData::GetInst().GetDefensePlayerData();
    enemy.defends = true;  // the player's own town is besieged, as in every other week
    enemy.DuelUserData.DuelUserSoldier[3].SoldierCode = stranger;
    enemy.DEF_DuelUserUnit[0].UnitCode = ord;
    enemy.ATK_DuelUserUnit[2].UnitCode = static_cast<int>(tables().MemAttUnitList.at(0) + 1);
    load<CFrameLoad_Warfare>(Frame_Warfare);
    EXPECT_THAT(codes, ElementsAre(leaf, tables().MemDefUnitList.at(0) + 1, stranger, tables().MemAttUnitList[0] + 1));
    EXPECT_THAT(shown, ElementsAre("CGUIBattleReady_BattleStartFX_Siege"));
}

TEST_F(Loading, SiegeInTheTutorialShowsNoStartWindow) {
    player().Tutorial = 3;
    load<CFrameLoad_Warfare>(Frame_Warfare);
    EXPECT_THAT(shown, ElementsAre("CGUILoading_BG", testing::StartsWith("CGUILoading_Content")));
}

TEST_F(Loading, RaidLoadsItsBossAfterTheTeam) {
    roster().GetFormation(RaidDun) = {2, 1};
    constexpr int beast = 1000001;
    raids().UpdateRoomInfo({.BC = beast, .UP = 9});
    raids().RoomPK = 9;
    load<CFrameLoad_Raid>(Frame_Raid);
    EXPECT_THAT(codes, ElementsAre(ord, leaf, beast));
    EXPECT_THAT(bar, ElementsAre(0.25f, 0.75f, 1));
}

TEST_F(Loading, LobbyAndTownFillTheProgressBarInSteps) {
    load<CFrameLoad_Lobby>(Frame_Lobby);
    EXPECT_THAT(std::exchange(bar, {}), ElementsAre(0.3f, 0.6f));
    load<CFrameLoad_Town>(Frame_Town_0);
    EXPECT_THAT(bar, ElementsAre(0.25f, 0.5f, 0.75f, 1));
}
