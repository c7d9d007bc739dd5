// Tests of whole battles: reports, shadows, sounds, equipment, revivals, called friends, and missing data.
#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "engine/sound.h"
#include "features/guild/guild_manager.h"
#include "net/server_manager.h"
#include "player/game_setting_mgr.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"
#include "tests/game/battle.h"

namespace {
class BattleKinds : public Battle {
protected:
    static constexpr std::uint32_t stage = 1100003;

    BattleKinds() {
        CFormationData::GetInst().SetFormation();
        createConnection();
    }
    ~BattleKinds() override { server().DestroyInst(); }

    static void setTeam(std::initializer_list<std::uint32_t> codes, int level, bool withFriend = false) {
        Formation formation{};
        for (int place = 0; const auto code : codes) {
            const CSoldierDataBase soldier{tables().GetMercenaryData(code), 9000 + place, 0, 0, level};
            roster().ChangeSoldier(soldier.MemServerId, std::make_shared<CSoldierDataBase>(soldier));
            formation[place++] = soldier.MemServerId;
        }
        if (withFriend) formation[8] = Define::FRIEND;
        roster().SetFormation(Common::eFormationSlot::Dungeon, formation);
    }
    static bool isPending(PACKET request) { return server().MemDisconnectCheck.contains(request); }
    static float healthOf(Common::eTeamType team) {
        float sum = 0;
        for (auto* one : battle().MemCharData) sum += one->team() == team ? one->MemChrStatus.MemHp : 0;
        return sum;
    }
};
}

TEST_F(BattleKinds, EachKindOfBattleReportsItsWinByItsOwnRequest) {
    setTeam({1056, 1076, 1016, 1026, 1046}, 40);
    for (auto [dungeon, request] : {std::pair(7000001, packetOf<C2G_DESTINYTOWER_CLEAR_REQ>),
                                    {4000101, packetOf<C2G_ANCIENTTEMPLE_REWARD_REQ>}}) {
        startStage(dungeon);
        EXPECT_FALSE(isPending(request));
        ASSERT_TRUE(runUntilDecided());
        EXPECT_TRUE(within(20, [request] { return isPending(request); })) << "the win of stage " << dungeon;
    }
}

TEST_F(BattleKinds, ShadowOptionSelectsFullSimpleOrNoShadow) {
    setTeam({1014}, 1);
    for (auto [option, fullShadow, simpleShadow] : {std::tuple(1, true, false), {2, false, true}, {3, false, false}}) {
        CGameSettingMgr::GameOptionValueSave(Common::eGameSettingType::eShadow, option);
        startStage(stage);
        auto& figure = CBattleChr::of(*battle().MemCharData.at(0)).object();
        EXPECT_EQ(figure.child("Figure/Shadow")->shown(), fullShadow) << "option " << option;
        EXPECT_EQ(figure.child("Dummy_" + figure.name() + "/Dummy_R/Blob1") != nullptr, simpleShadow)
            << "option " << option;
    }
}

TEST_F(BattleKinds, TowerFloorsAreNotRepeatedAndAllowManualPlay) {
    setTeam({1014}, 1);
    battle().SetMecro(true);
    startStage(7000001, false);
    EXPECT_FALSE(battle().MemMecro);
    EXPECT_FALSE(CBattleManager::automatic());
}

TEST_F(BattleKinds, FollowUpAttackIsCountedAndEndsTheAction) {
    setTeam({1014}, 20);
    startStage(stage, false);
    ASSERT_TRUE(within(60, [] { return battle().awaitsCommand(9000); }));
    auto& actor = CBattleChr::of(*battle().find(9000));
    EXPECT_FALSE(battle().CheckEndAttack(actor));
    const int followUps = battle().MemJoinAtkCnt, acts = battle().MemNowAct;
    ASSERT_TRUE(battle().Attack(actor, Common::eAttackPage::Next));
    EXPECT_EQ(battle().MemJoinAtkCnt, followUps + 1);
    EXPECT_TRUE(within(20, [acts] { return battle().MemNowAct > acts; }));
}

TEST_F(BattleKinds, FestivalBattleUsesTheUsualPlaces) {
    setTeam({1014}, 1);
    startStage(5000113);
    ASSERT_TRUE(within(30, [] { return battle().MemNowTurn > 0; }));
    std::set<std::pair<float, float>> places;
    for (auto* one : battle().MemCharData) {
        const vec3 at = CBattleChr::of(*one).wrapper().worldPlace();
        EXPECT_TRUE(places.emplace(at.x, at.y).second);
    }
    EXPECT_GT(places.size(), 1u);
    ASSERT_TRUE(runUntilDecided());
    EXPECT_EQ(healthOf(Common::Ally), 0);
}

TEST_F(BattleKinds, TombstoneMakesASoundUnlessSoundsAreOff) {
    setTeam({1014}, 1);
    for (const int setting : {1, 2}) {
        CGameSettingMgr::GameOptionValueSave(Common::eGameSettingType::eEftSound, setting);
        startStage(5000113);
        const auto& stone = CBattleChr::of(*battle().find(9000)).MemTombstone;
        ASSERT_TRUE(within(700, [&] { return bool(stone); }));
        const auto* sound = stone->get<Source>();
        EXPECT_EQ(sound && sound->playing(), setting == 1);
    }
}

TEST_F(BattleKinds, SoldiersFallenInEarlierWavesAreRevivedInPlace) {
    setTeam({1066, 1014}, 30);
    startStage(stage);
    ASSERT_TRUE(within(300, [] { return battle().MemNextWave == 2; }));
    auto& fallen = *battle().find(9001);
    fallen.MemChrStatus.MemHp = 0;
    ASSERT_TRUE(within(20, [] { return battle().MemNowTurn > 0 && battle().MemNowWave == 2; }));
    EXPECT_FALSE(fallen.alive());
    ASSERT_TRUE(within(60, [&] { return fallen.alive(); }));
    EXPECT_LT(glm::length(CBattleChr::of(fallen).wrapper().place()), 0.01f);
}

TEST_F(BattleKinds, MeleeHitsMakeASound) {
    setTeam({1083}, 1);
    startStage(stage);
    const auto hitSound = FModManager::GetInst().LoadEffectSoundSet(8002);
    const auto playsHitSound = [&](auto& source) { return source->template get<Source>()->clip() == hitSound.get(); };
    EXPECT_TRUE(
        within(60, [&] { return std::ranges::any_of(World::find("SoundManager")->children(), playsHitSound); }));
}

TEST_F(BattleKinds, EquipmentBoardAndGuildSkillsCountInBattle) {
    constexpr std::uint32_t skillBook = 40011, attackUp = 17, defenceUp = 19;
    constexpr auto attack = static_cast<std::uint32_t>(Common::eItemStat::eAttack),
                   speed = static_cast<std::uint32_t>(Common::eItemStat::eAttackSpeed),
                   health = static_cast<std::uint32_t>(Common::eItemStat::eHeath);
    setTeam({1014, 1014, 1014}, 20);
    roster().SetFormation(Common::eFormationSlot::Dungeon, {9000, 0, 0, 9001, 0, 0, 9002});
    const auto fighter = [this]() -> const Fighter& {
        startStage(stage);
        EXPECT_TRUE(within(30, [] { return battle().MemNowTurn > 0; }));
        return *battle().find(9000);
    };
    const Fighter bare = fighter();
    EXPECT_FALSE(bare.buff(attackUp) || bare.buff(defenceUp));
    for (auto* one : battle().MemCharData) {
        const auto& status = one->MemChrStatus;
        EXPECT_EQ(one->baseAttack, CSoldierDataManager::GetSoldierAttack(*one->record, status.MemLV, status.MemLV2,
                                                                         one->team() == Common::Enemy));
    }

    ownItems().AddNewEquipItem(
        {.ItemPk = 50, .OptionTwo = attack, .OptionTwoValue = 500, .OptionThree = speed, .OptionThreeValue = 7}, 9000,
        1, false);
    ownItems().AddNewEquipItem({.ItemPk = 52, .OptionTwo = health, .OptionTwoValue = 300}, 9000, 3, false);
    ownItems().AddNewEquipItem({.BaseItem = tables().GetItemData(skillBook), .ItemPk = 51}, 9000, 4, false);
    roster().MemSoldierFormationLevel = {30, 30, 30};
    roster().SetFormationTap(Common::eFormationSlot::Dungeon, Common::eFormationTab::Defence);
    guild().MemGuildMemberList = {{.user_pk = player().userpk, .skill_1 = 2}};
    const auto& equipped = fighter();
    guild().DestroyInst();
    EXPECT_EQ(equipped.outfit.Atk, bare.outfit.Atk + 500);
    EXPECT_EQ(equipped.MemChrStatus.MemSpd, bare.MemChrStatus.MemSpd + 7);
    EXPECT_TRUE(equipped.buff(attackUp) && equipped.buff(defenceUp));  // from the skill book and the guild
    EXPECT_GT(equipped.outfit.DefFormtPer, 1) << "the formation's board must raise the defence";
    EXPECT_GT(equipped.outfit.HpFormtPer, 1) << "a full line of the formation must raise the health";
    const float baseHp = CSoldierDataManager::GetSoldierMaxHp(*equipped.record, 0, 20, false);
    EXPECT_FLOAT_EQ(equipped.MemChrStatus.MemMaxHp, (baseHp + 300) * equipped.outfit.HpFormtPer);
}

TEST_F(BattleKinds, CalledFriendJoinsTheBattleAndAttacks) {
    setTeam({1014}, 20, true);
    startStage(stage, false, 2);  // with this seed, the attack isn't evaded
    ASSERT_TRUE(within(60, [] { return battle().awaitsCommand(9000); }));
    const float before = healthOf(Common::Enemy);
    dungeonRun().SelectFriend = CFriendData{.FriendUserPK = 5, .LeaderCode = 1056, .LeaderLevel2 = 30};
    CSkillManager::GetInst().MemFriend = true;
    EXPECT_TRUE(within(15, [&] { return healthOf(Common::Enemy) < before; }));
    EXPECT_EQ(battle().MemFriendUserPK, 5);
    EXPECT_FALSE(dungeonRun().SelectFriend) << "a friend who has been called must not come again";
    EXPECT_TRUE(within(60, [] { return battle().awaitsCommand(9000) || battle().awaitsCommand(Define::FRIEND); }));

    const auto fighters = battle().MemCharData.size();
    dungeonRun().SelectFriend = CFriendData{.FriendUserPK = 5, .LeaderCode = 1056, .LeaderLevel2 = 30};
    CSkillManager::GetInst().MemFriend = true;
    EXPECT_TRUE(within(15, [] { return !dungeonRun().SelectFriend; }));
    EXPECT_EQ(battle().MemCharData.size(), fighters)
        << "a friend who is already in the battle must not join it a second time";
}

TEST_F(BattleKinds, MissingSoldierDataIsLoggedAndTheBattleGoesOn) {
    auto& record = const_cast<MercenaryBase&>(*tables().GetMercenaryData(1014));
    const auto original = record;
    const std::pair<const char*, std::function<void()>> faults[] = {
        {"nobody", [&] { record.MemEName = "nobody"; }},
        {"987654", [&] { record.MemActiveSkill[0] = 987654; }},
        {"987655", [&] { record.MemPassiveSkill = 987655; }},
    };
    for (auto& [name, corrupt] : faults) {
        corrupt();
        setTeam({1014, 1056}, 30);
        startStage(stage);
        EXPECT_TRUE(runUntilDecided()) << "the battle must go on without " << name;
        leaveBattle();
        record = original;
        EXPECT_THAT(std::exchange(warnings, {}), testing::ElementsAre(testing::HasSubstr(name)));
    }
}
