#include "player/town_unit_manager.h"
#include "tests/fuzz.h"
#include "tests/game/new_device.h"

using enum Common::eFormationSlot;
using enum Common::eFormationTab;

namespace {
struct Formations : NewDevice {
    Formations() { logIn(); }

    static void logIn(const std::string& account = "ann") {
        restart();
        town().DestroyInst();
        server().MemID = player().Nick = account;
    }
    static CTownUnitManager& town() { return CTownUnitManager::GetInst(); }
    // Returns the formation of a mode: the keys of the soldiers in nine positions. 0: empty, -1: a friend's soldier.
    static Formation& of(Common::eFormationSlot slot) { return roster().GetFormation(slot); }

    void addSoldier(std::int64_t pk, std::string_view name) {
        kinds.emplace_back().MemEName = name;
        roster().ChangeSoldier(pk, std::make_shared<CSoldierDataBase>(CSoldierDataBase{&kinds.back(), pk}));
    }
    std::deque<MercenaryBase> kinds;
};

// Returns a file with a number in each line: numbered(3) is "1\n2\n3\n".
std::string numbered(int lines) {
    std::string text;
    for (int line = 1; line <= lines; ++line) text += std::to_string(line) + "\n";
    return text;
}
}

TEST_F(Formations, SoldierMovesToItsNewPosition) {
    of(Dungeon) = {0, 5, 0, -1};
    roster().HelpAdd();
    roster().FormationChange(5, 2, Dungeon);
    roster().FormationChange(6, 1, Dungeon);
    EXPECT_EQ(of(Dungeon), (Formation{-1, 6, 5}));
    EXPECT_EQ(roster().GetFormationCount(Dungeon), 3);
    EXPECT_EQ(roster().GetFormationCount2(Dungeon), 2);
    EXPECT_EQ(roster().GetNextFormationNum(Dungeon), 3);
    roster().FriendSummon_SoldierFormation_Init();
    EXPECT_EQ(of(Dungeon), (Formation{-1, 6}));
    roster().FormationChange(6, -1, Dungeon);
    EXPECT_EQ(of(Dungeon), Formation{-1});
}

TEST_F(Formations, RepeatedAndSurplusSoldiersAreRemoved) {
    for (auto [before, after] : {std::pair<Formation, Formation>{{7, 7, 3}, {7, 0, 3}},
                                 {{1, 2, 3, 4, 5, 6}, {1, 2, 3, 4, 5}},
                                 {{-1, 1, 2, 3, 4, 5}, {-1, 1, 2, 3, 4, 5}}}) {
        of(Dungeon) = before;
        roster().CheckFormation(Dungeon);
        EXPECT_EQ(of(Dungeon), after);
    }
}

TEST_F(Formations, MaterialForGrowthIsFoundAmongTheOwnSoldiers) {
    const auto add = [this](std::int64_t pk, std::uint32_t code, std::string_view name, std::uint32_t rank,
                            int enchant) {
        addSoldier(pk, name);
        kinds.back().MemCode = code;
        kinds.back().MemRank = rank;
        roster().FindSoldierPKData(pk)->MemLevel = enchant;
    };
    add(1, 11, "flora", 4, 40);
    add(2, 11, "flora", 4, 40);
    add(3, 11, "flora", 4, 39);
    add(4, 12, "flora", 5, 40);
    add(5, 13, "flora", 6, 0);
    kinds.back().MemSoldierType = eMercenaryBattleType::eTranAlly;
    add(6, 14, "cloud", 4, 40);
    EXPECT_THAT(roster().GetTransList(1), testing::ElementsAre(2, 3, 5));
    const auto awakening = roster().GetArousalMatSoldierList(11, 1);
    ASSERT_EQ(awakening.size(), 1);
    EXPECT_EQ(awakening[0]->MemServerId, 2);
    EXPECT_TRUE(roster().CheckSameSoldier(11, 1) && !roster().CheckSameSoldier(14, 6));
    EXPECT_TRUE(roster().CheckTransSoldierRank(7)) << "a material with six stars serves for seven, too";
    EXPECT_FALSE(roster().CheckTransSoldierRank(4));
}

TEST_F(Formations, DefaultFormationIsSetOnlyOnce) {
    for (std::int64_t pk = 1; auto name : {"flora", "cloud", "other", "yubin", "cloud"}) addSoldier(pk++, name);
    roster().FirstSettingDungeonFormation(server().MemID);
    roster().LoadFormationData();
    EXPECT_EQ(of(Dungeon), (Formation{-1, 5, 0, 0, 4, 0, 0, 1, 0}));

    of(Dungeon) = {-1, 3};
    roster().FirstSettingDungeonFormation(server().MemID);
    EXPECT_EQ(of(Dungeon), (Formation{-1, 3}));
}

TEST_F(Formations, DefaultFormationHasOnlyTheThreeStartingSoldiers) {
    addSoldier(1, "other");
    roster().FirstSettingDungeonFormation(server().MemID);
    EXPECT_EQ(of(Dungeon), Formation{-1});
}

TEST_F(Formations, DefaultFormationDoesNotReplaceASavedOne) {
    write("FormationDann.dat", "-1,9\n");
    addSoldier(1, "cloud");
    roster().FirstSettingDungeonFormation(server().MemID);
    roster().LoadFormationData();
    EXPECT_EQ(of(Dungeon), (Formation{-1, 9}));
}

TEST_F(Formations, AnotherAccountHasItsOwnFormations) {
    of(HellDun) = {4};
    roster().SetFormationTap(HellDun, Average);
    town().GetDefUnitSlot = {4};
    server().MemID = player().Nick = "bob";
    roster().FirstSettingDungeonFormation(server().MemID);
    roster().LoadFormationData();
    EXPECT_EQ(of(HellDun), Formation{});
    EXPECT_EQ(roster().GetFormationTap(HellDun), Attack);
    EXPECT_EQ(town().GetDefUnitSlot, CTownUnitManager::Slots{});
}

TEST_F(Formations, EachLineOfTheFileIsTheFormationOfOneMode) {
    write("FormationDann.dat", numbered(19));
    of(ArenaAtt) = {77};  // the server's formation wins
    roster().LoadFormationData();
    const std::int64_t firstKeys[] = {1, 2, 77, 0, 0, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 18, 17, 19};
    for (int slot = 0; slot < 19; ++slot)
        EXPECT_EQ(of(static_cast<Common::eFormationSlot>(slot)), Formation{firstKeys[slot]})
            << "wrong formation for eFormationSlot " << slot;
    EXPECT_EQ(town().GetAttUnitSlot[0], 15);
    EXPECT_EQ(town().GetDefUnitSlot[0], 16);
}

TEST_F(Formations, AreRestoredAsTheyWereSaved) {
    logIn("a/b\\c");
    of(Dungeon) = {-1, 31, 0, 0, 5'000'000'000};
    town().GetDefUnitSlot = {1, 0, 2, 0};
    roster().SetFormationTap(GuildBattleDef, Defence);
    roster().SetFormationTap(VevuveBattleAtt, Average);
    ASSERT_TRUE(roster().SaveFormationData());
    const auto keys = read("FormationDa_b_c.dat");
    EXPECT_THAT(keys, testing::StartsWith("-1,31,0,0,5000000000,0,0,0,0\n0,0,"));
    EXPECT_EQ(read("FormationSlota_b_c.txt"), "0\n0\n0\n0\n0\n0\n0\n0\n0\n0\n0\n0\n0\n0\n0\n1\n2\n");

    logIn("a/b\\c");
    roster().LoadFormationData();
    EXPECT_EQ(roster().GetFormationTap(GuildBattleDef), Defence);
    EXPECT_EQ(roster().GetFormationTap(VevuveBattleAtt), Average);
    roster().SaveFormationData();
    EXPECT_EQ(read("FormationDa_b_c.dat"), byteOrderMark + keys);
}

TEST_F(Formations, ShortAndLongLinesAreRead) {
    of(RaidDun) = {8};
    write("FormationDann.dat", byteOrderMark + "\r\n5,6\r\r1,2,3,4,5,6,7,8,9,10\n");
    roster().LoadFormationData();
    EXPECT_EQ(of(Dungeon), Formation{-1});
    EXPECT_EQ(of(infiniteTower), (Formation{5, 6}));
    EXPECT_EQ(of(TownAtt), (Formation{1, 2, 3, 4, 5, 6, 7, 8, 9}));
    EXPECT_EQ(of(RaidDun), Formation{});
}

TEST_F(Formations, DamagedFileIsKeptAndItsValidPartsAreRead) {
    write("FormationDann.dat", "-1,x,3\n4\n");
    roster().LoadFormationData();
    expectWarning("damaged");
    EXPECT_EQ(read("FormationDann.dat.damaged"), "-1,x,3\n4\n");
    write("FormationSlotann.txt", "2\nx\n");
    roster().LoadFormationData();
    expectWarning("damaged");

    logIn();
    roster().LoadFormationData();
    EXPECT_EQ(of(Dungeon), (Formation{-1, 0, 3}));
    EXPECT_EQ(of(infiniteTower), Formation{4});
    EXPECT_EQ(roster().GetFormationTap(Dungeon), Average);
}

// The old file has a line for each position. The new one has a line for each formation.
TEST_F(Formations, OldFileIsDeletedOnceTheNewOneIsWritten) {
    write("FormationDann.txt", numbered(161));
    roster().LoadFormationData();
    EXPECT_EQ(read("FormationDann.txt"), "(none)");

    logIn();
    roster().LoadFormationData();
    EXPECT_EQ(of(TownAtt)[0], 28);
    EXPECT_EQ(town().GetAttUnitSlot, (CTownUnitManager::Slots{109, 110, 111, 112}));
    EXPECT_EQ(of(HellDun)[0], 117);
    EXPECT_EQ(of(GuildBattleAtt)[0], 135);
    EXPECT_EQ(of(VevuveBattleAtt)[8], 161);
}

TEST_F(Formations, OldFileStaysIfTheNewOneCannotBeWritten) {
    const std::string longest(241, 'n');  // so long that the name of a temporary file would be invalid
    logIn(longest);
    write("FormationD" + longest + ".txt", numbered(161));
    roster().LoadFormationData();
    expectWarning("FormationD");
    EXPECT_EQ(of(Dungeon)[8], 9);
    EXPECT_EQ(read("FormationD" + longest + ".txt"), numbered(161));
}

TEST(Fuzz, FormationFiles) {
    FuzzedDevice device;
    for (std::string name : {"FormationD.dat", "FormationD.txt", "FormationSlot.txt"})
        fuzz(
            {"-1,31,0,0,58,0,0,0,0\n1,2,3\n" + numbered(17), numbered(161), "0\n1\n2\n0\n1\n2\n"},
            [&](const std::string& bytes) {
                std::filesystem::remove(Assets::saveFolder() / "FormationD.dat");
                device.write(name, bytes);
                roster().LoadFormationData();
                EXPECT_LT(static_cast<unsigned>(roster().GetFormationTap(Dungeon)), 3u);
            },
            150);
}
