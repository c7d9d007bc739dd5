// Checks the game's content for errors that the packer can't find: references between tables, and the balance of
// battles.
#include <gmock/gmock.h>

#include <regex>
#include <source_location>

#include "data/formation_data.h"
#include "data/formula.h"
#include "data/soldier_growth.h"
#include "engine/letters.h"
#include "tests/data/samples.h"

namespace {
// Returns the names of all pictures, and the numbers of all icons.
std::set<std::string> pictures() {
    std::set<std::string> names;
    std::ifstream art(SOURCE "/content/art.txt");
    for (std::string line; std::getline(art, line);) {
        std::istringstream words(line);
        for (std::string word; words >> word && word[0] != '#';) {
            int from = 0, to = -1;
            if (std::sscanf(word.c_str(), "%d..%d", &from, &to) == 2)
                while (from <= to) names.insert(std::to_string(from++));
            names.insert(word);
        }
    }
    for (auto* folder : {SOURCE "/content/backgrounds", SOURCE "/content/figures", SOURCE "/content/things"})
        for (auto& drawn : std::filesystem::directory_iterator(folder)) names.insert(drawn.path().stem());
    return names;
}

struct Content : testing::Test {
    COtherXMLParser& t = loadGame();
    const std::set<std::string> art = pictures();

    // These check that a row refers to something that exists. A key of 0 refers to nothing. A failure is reported at
    // the line of the caller, which shows the table.
    using Line = std::source_location;
    void expectFound(const char* what, auto key, bool found, Line line = Line::current()) {
        if (key != decltype(key){} && !found)
            ADD_FAILURE_AT(line.file_name(), line.line()) << "this table refers to an unknown " << what << ": " << key;
    }
    void expectSoldier(std::int32_t code, Line line = Line::current()) {
        expectFound("soldier", code, t.GetMercenaryData(code), line);
    }
    void expectItem(std::int32_t code, Line line = Line::current()) {
        expectFound("item", code, t.GetItemData(code), line);
    }
    void expectPassive(std::int32_t code, Line line = Line::current()) {
        expectFound("passive skill", code, t.GetPasSkillData(code), line);
    }
    void expectBuff(std::int32_t code, Line line = Line::current()) {
        expectFound("buff", code, t.GetBuffBaseData(code), line);
    }
    void expectSound(std::int32_t code, Line line = Line::current()) {
        expectFound("sound", code, t.MemSoundData.contains(code), line);
    }
    void expectStage(std::int32_t id, Line line = Line::current()) {
        expectFound("stage, or one without enemies", id, t.GetDungeonBaseData(id) && t.GetDungeonWaveCount(id) > 0,
                    line);
    }
    void expectMail(std::int32_t code, Line line = Line::current()) {
        expectFound("mail reward", code, t.GetMailRewardData(code), line);
    }
    void expectQuest(std::int32_t id, Line line = Line::current()) {
        expectFound("quest", id, t.GetQuestDataType(id) != eQuestType::Max, line);
    }
    void expectTalk(std::int32_t id, Line line = Line::current()) {
        expectFound("line of a quest's dialogue", id, t.MemQuestTalkDirect.contains(id), line);
    }
    void expectText(std::int32_t id, Line line = Line::current()) {
        expectFound("text", id, !GetString(id).empty() && GetString(id)[0] != '#', line);
    }
    void expectIcon(std::int32_t number, Line line = Line::current()) {
        expectFound("icon", number, art.contains(std::to_string(number)), line);
    }
    void expectPicture(std::string_view name, Line line = Line::current()) {
        expectFound("picture", name, art.contains(std::string(name.substr(0, name.find('/')))), line);
    }
    void expectSpeaker(std::string_view name, Line line = Line::current()) {
        if (!t.MemNpcTalkData.contains(name))  // a speaker is required, so an empty name is an error too
            ADD_FAILURE_AT(line.file_name(), line.line()) << "this table has the unknown speaker \"" << name << '"';
    }
};
}

TEST_F(Content, SoldiersAndItemsReferToExistingRows) {
    for (auto& r : t.MemMerCenaryBaseData) {
        SCOPED_TRACE(r.MemCode);
        expectIcon(r.MemTexture);
        expectPicture(r.MemPortrait);
        expectSound(r.Gacha_Voice);
        EXPECT_TRUE(t.GetHitSoundCode(r.MemEName, 0)) << "needs a row in hitsounddata.txt, or its blows are silent";
        EXPECT_TRUE(t.GetMercenaryBonusStatus(r.MemRank, r.MemType) && t.GetMercenaryBonusStatus2(r.MemRank, r.MemType))
            << "needs rows for its rank and type in StatusGrow.txt and StatusGrow2.txt";
        for (auto code : r.MemActiveSkill) {
            const auto skill = t.GetActSkillData(code);
            expectFound("skill, or one without a row for this rank in AcRank.txt", code,
                        skill && t.GetAcRankData(skill->SkillIndex, r.MemRank));
        }
        using enum eMercenaryBattleType;
        const bool own = r.MemCode < 10000 && r.MemSoldierType != eEnemy && r.MemSoldierType != eSiege;
        const auto* figure = t.GetFriendGraphicData(r.MemCode);
        EXPECT_TRUE(!own || (figure && !figure->LobbyTexName.empty() && !r.MemTalk[0].empty()))
            << "can become the leader, so it needs a lobby picture and a line to say";
        if (r.MemType < eMercenaryType::Siege || !r.MemNextCode) continue;
        EXPECT_TRUE(t.GetTownUnitRacipeData(r.MemCode))
            << "can be promoted, so it needs a recipe in towerracipedata.txt";
        const auto last = t.GetTownUnitState(r.MemCode, r.MemEnchantMax), next = t.GetTownUnitState(r.MemNextCode, 0);
        EXPECT_TRUE(last.UnitHP < next.UnitHP && last.UnitAtt < next.UnitAtt && last.UnitDef < next.UnitDef)
            << "a promotion must raise all values of an engine";
    }
    for (auto& r : t.MemActSkillData) {
        expectIcon(r.SkillIcon);
        expectSound(r.Skill_Voidce);
        expectSound(r.Talk_Voice);
    }
    for (auto& r : t.MemPasSkillData) {
        expectIcon(r.SkillIcon);
        expectBuff(r.BuffCode2);
        // With NormalAddAtt, BuffCode is the kind of extra damage, not a buff.
        if (r.ActivationCondition != Common::eActivationCondition::NormalAddAtt) expectBuff(r.BuffCode);
        EXPECT_NE(r.BuffCode, 1) << r.SkillCode
                                 << " must not use buff 1 (bleeding): only active skills can limit its damage";
    }
    for (auto& r : t.MemGlobalSkillData) expectPassive(r.Code);
    for (auto& r : t.MemHitSoundData) expectSound(r.SoundCode);
    for (auto& r : t.MemItemDictionary) {
        expectIcon(r.IconNumber);
        if (r.IsSkillBook()) expectPassive(r.StatValue3);
        if (r.IsEquip())
            for (auto option : {r.StatValue1, r.StatValue2, r.StatValue3})
                expectFound("option", option, t.MemItemOptionDictionary.contains(option));
    }
    for (auto& r : t.MemItemMakeDictionary) expectItem(r.MaterialGrade3);
    for (auto& r : t.MemFriendEvolvData)
        for (int i = 0; i < 3; ++i) {
            expectItem(r.MaterialCode[i]);
            expectIcon(r.MatIconNum[i]);
        }
    for (auto& r : t.MemSoldierTransData) expectItem(r.MatCode);
    for (auto& r : t.MemTowerRacipe)
        for (auto& recipe : r.Racipe) {
            expectItem(recipe.MaterialCode[0]);
            expectItem(recipe.MaterialCode[1]);
        }
    for (auto list : {&t.MemCollectionSoldierTitleData, &t.MemCollectionItemTitleData})
        for (auto& r : *list) expectText(r.NameString);
}

// Clips play sounds by their codes, directly or through the settings of a figure. A wrong code would be silent.
TEST_F(Content, SoundsOfClipsAndFiguresExist) {
    std::vector<std::filesystem::path> files{SOURCE "/content/characters/figures.txt",
                                             SOURCE "/content/effects/raid.txt"};
    for (auto& clips : std::filesystem::directory_iterator(SOURCE "/content/clips")) files.push_back(clips.path());
    static const std::regex soundCode(R"((Sound "?|Swing=|Launch=| beast_\w+ (?:\w+ )?)(\d{4}))");
    int count = 0;
    for (auto& file : files) {
        std::ifstream lines(file);
        for (std::string line; std::getline(lines, line);)
            for (std::sregex_iterator match(line.begin(), line.end(), soundCode), end; match != end; ++match, ++count) {
                SCOPED_TRACE(file.filename().string() + ": " + line);
                expectSound(std::stoi((*match)[2]));
            }
    }
    EXPECT_GT(count, 200);
}

// Several effects can share their clips, which then test for the effect: "efcSound 8109 if skill2071=1". If the effect
// doesn't set this number, its sounds are never played.
TEST_F(Content, EffectsSetTheNumbersThatTheirClipsTestFor) {
    std::map<std::string, std::string> effects;  // the text of each template, by its name
    for (auto& file : std::filesystem::directory_iterator(SOURCE "/content/effects")) {
        std::ifstream lines(file.path());
        std::string name;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with("template ")) name = line.substr(9, line.find(' ', 9) - 9);
            effects[name] += line + '\n';
        }
    }
    static const std::regex condition(R"(if (skill\d+)=1)");
    int count = 0;
    for (auto& file : std::filesystem::directory_iterator(SOURCE "/content/clips")) {
        const auto clips = file.path().stem().string();
        std::ifstream lines(file.path());
        for (std::string line; std::getline(lines, line);)
            for (std::sregex_iterator match(line.begin(), line.end(), condition), end; match != end; ++match, ++count) {
                const std::string name = (*match)[1];
                EXPECT_THAT(effects[name],
                            testing::AnyOf(testing::HasSubstr("include effect " + clips),
                                           testing::HasSubstr("clips " + clips + " with " + name + "=1")))
                    << name << " doesn't set the number that clips/" << clips << ".txt tests for";
            }
    }
    EXPECT_GT(count, 20);
}

TEST_F(Content, StagesAndQuestsReferToExistingRows) {
    for (auto& r : t.MemDungeonBaseData) {
        if (r.Type != Common::eMapType::Guild) expectStage(r.DungeonID);
        expectPicture(r.MemNpcTextures);
        for (auto code : r.MemCharReward) r.Type == Common::eMapType::Tower ? expectIcon(code) : expectSoldier(code);
        for (auto index : r.MemItemReward)
            expectFound("reward info", index, t.MemDungeonItemRewardInfo.contains(index));
        const auto rows = t.GetDungeonMonsterDB(r.DungeonID);
        const bool finds = std::ranges::any_of(r.MemItemReward, [](auto index) { return index > 1; });
        EXPECT_TRUE(!finds || rows.empty() || rows.front()->MemGachaCode)
            << "stage " << r.DungeonID
            << " needs a \"draw\" in ServerDungeon.txt, or all items found there are of grade 1";
    }
    for (auto& r : t.MemServerDungeonData) expectStage(r.MemNextID);
    for (auto& r : t.MemPartMapData)
        for (auto id : r.PartMapInDungeonID) {
            expectStage(id);
            EXPECT_EQ(id / 1000, r.PartMapID) << "stage " << id << " is listed by the wrong part map";
            const auto* row = t.GetDungeonBaseData(id);
            EXPECT_TRUE(row && row->StagePos.y < 100)
                << "stage " << id << " is so high that the top bar hides the leader";
        }
    for (auto& r : t.MemHellPartMapData)
        for (auto id : r.PartMapInDungeonID) expectStage(id);
    for (auto& r : t.MemDungeonItemRewardInfo) expectIcon(r.Icon);
    for (auto& lines : t.MemDungeonDialogueData)
        for (auto& r : lines) expectSpeaker(r.TexName);
    for (auto& r : t.MemWebToonData) expectText(r.TextNum);
    for (auto& r : t.MemDailyDungeon) {
        expectStage(r.MapID);
        expectIcon(r.Icon);
    }
    for (auto& r : t.MemBurningCrusadeList) {
        expectStage(r.DunCode);
        expectStage(r.DunNext);
    }
    for (auto& r : t.MemRaidBaseData) {
        expectSoldier(r.BossCode);
        expectIcon(r.RewardIcon1);
        expectIcon(r.RewardIcon2);
        expectIcon(r.RewardIcon3);
        const auto index = r.BossCode / 1000000;
        EXPECT_TRUE(t.MemBossRageData.contains(r.BossCode) && t.MemBossCameraData.contains(index) &&
                    t.MemRaidChanceLimitData.contains(index));
        EXPECT_EQ(r.BossCode % 100, r.BossLv);
    }

    const auto expectStoryQuest = [&](const QuestData& r) {
        expectIcon(r.m_QuestIconNumber);
        expectStage(r.m_DungoenID);
        expectTalk(r.m_AcceptTextID);
        expectTalk(r.m_CompleteTextID);
        expectPicture(r.MemNpcTextures);
        for (auto next : r.m_NextQuestID) expectQuest(next);
        const int waves = t.GetDungeonWaveCount(r.m_DungoenID);
        const bool isInStage = waves > 0;
        for (int wave = waves + 1; isInStage && wave < std::ssize(r.WaveEnd); ++wave)
            EXPECT_FALSE(r.WaveStart[wave] || r.WaveEnd[wave]) << "quest " << r.m_ID << " has a talk for wave " << wave
                                                               << ", which stage " << r.m_DungoenID << " lacks";
    };
    std::ranges::for_each(t.MemDungeonQuestData, expectStoryQuest);
    std::ranges::for_each(t.MemTownQuestData, expectStoryQuest);
    for (auto& r : t.MemDailyQuestData) expectIcon(r.m_QuestIconNumber);
    for (auto& r : t.MemSpecialQuestData) {
        expectIcon(r.m_QuestIconNumber);
        expectStage(r.m_DungoenID);
        expectQuest(r.m_NextQuestID[0]);
    }
    for (auto& r : t.MemSpecialQuestGroup) {
        expectQuest(r.QuestID);
        expectQuest(r.S_QuestID[0]);
    }
    for (auto& r : t.MemQuestCompleteData) {
        expectStage(r.m_ConditionID);
        for (auto& reward : r.m_Reward) {
            expectIcon(reward.m_IconNumber);
            reward.m_Type == 8 ? expectMail(reward.m_RewardID) : expectItem(reward.m_RewardID);
        }
    }
    for (auto& r : t.MemQuestTalkDirect) {
        expectSpeaker(r.m_PortraitResourceName);
        expectTalk(r.m_NextID);
    }
    for (auto& r : t.MemTutorialDialogue) {
        expectSpeaker(r.TexName);
        expectFound("line", r.Order, t.GetTutorialTalk(r.Order));
    }
    for (auto& r : t.MemTutorialQuestList) {
        expectText(r.Title);
        expectText(r.Explain);
        expectText(r.RewardString);
        expectIcon(r.IconCode);
        for (auto& list : {r.SoldierID, r.AddSoldierID, r.WarfareID, r.AddWarfareID})
            for (auto code : list) expectSoldier(code);
        for (auto& list : {r.ItemID, r.AddItemID, r.MaterialID})
            for (auto code : list) expectItem(code);
        for (auto id : r.TalkID) expectFound("line", id, t.GetTutorialTalk(id));
    }
}

TEST_F(Content, RewardsAndOffersReferToExistingRows) {
    for (auto& r : t.MemMailRewared) {
        expectIcon(r.IconNumber);
        expectFound("mail title", r.PurposeCode, t.GetMailTitleData(r.PurposeCode));
        if (r.Type == 7) expectItem(r.TypeValue);
    }
    const auto expectGoods = [&](const ShopOffer& r) {
        if (r.CostType != Common::ShopCostType::Pay)
            expectItem(r.ItemType == Common::ShopItemType::MatrialCode ? r.ItemValue : 0);
        else if (r.ItemType != Common::ShopItemType::Cash)
            expectMail(r.ItemValue);
    };
    for (auto& r : t.MemMainShopData) {
        expectGoods(r);
        expectIcon(r.IconNumber);
    }
    for (auto& r : t.MemShopPremiumData) {
        expectGoods(r);
        expectPicture(r.ImageName);
        expectStage(r.DungeonID[0]);
        expectFound("package", r.NextIndex, t.MemShopPremiumData.contains(r.NextIndex));
    }
    for (auto& r : t.MemStarData) expectIcon(r.IconNumber);
    for (auto& r : t.MemRaidRewardData) {
        for (auto code : {r.Reward_Damage1, r.Reward_Damage2, r.Reward_Damage3, r.Reward_Join, r.Reward_Find})
            expectMail(code);
        const auto& raid = *t.MemRaidBaseData.find(r.BossCode);
        EXPECT_EQ(raid.RewardTitle2, t.GetMailRewardData(r.Reward_Join)->Text);
        EXPECT_EQ(raid.RewardTitle3, t.GetMailRewardData(r.Reward_Find)->Text);
    }
    for (auto& r : t.MemAchievementData) {
        expectIcon(r.MemIconCode);
        expectIcon(r.MemStartTime);
        expectText(r.MemRewardString);
        if (r.MemResultType <= Common::eAchievementResultType::Honor) {
            EXPECT_THAT(GetString(r.MemRewardString), testing::HasSubstr(grouped(r.MemResultValue)))
                << "achievement " << r.MemCode << " must show the amount that it gives";
        }
    }
    for (auto& r : t.MemEventType1) {
        expectIcon(r.RewardIcon);
        expectPicture(r.PriceIcon);
    }
    for (auto& r : t.MemEventType2) expectIcon(r.Icon);
    for (auto& r : t.MemEventDataList) expectIcon(r.IconNum);
    for (auto& r : t.MemAccessTimeRewardData) {
        expectIcon(r.IconNum[0]);
        expectIcon(r.IconNum[1]);
    }
    for (auto& r : t.MemLobbyPopupMenu)
        for (int menu = 0; menu < 3; ++menu) {
            expectText(r.Name[menu]);
            expectIcon(r.Icon[menu]);
        }
    for (auto& r : t.MemArenaData) {
        expectIcon(r.RankIcon);
        expectText(r.RankName);
    }
    for (auto& r : t.MemSiegeRank_DegredList) {
        expectIcon(r.IconNum);
        expectText(r.RankName);
    }
    for (auto& r : t.MemGuildSkillData) expectPassive(r.Code);
    for (auto& r : t.MemGuildMarketData) expectIcon(r.IconNum);
    for (auto& r : t.MemGuildPuzzleData) expectPicture(r.Texture);
    for (auto& r : t.MemGuildBullingData)
        for (auto name : r.ImgName) expectPicture(name);
    for (int total = 0; auto& r : t.MemPlayerExpData) EXPECT_EQ(total += r.Exp, r.TotalExp);
}

TEST_F(Content, TextsNameTheLevelsThatUnlockFeatures) {
    using enum Common::eContent;
    for (auto [text, place] : {std::pair(1684, Guild), {1685, Crusade}, {3121, Arena}, {3122, Weekly}})
        EXPECT_THAT(GetString(text), testing::HasSubstr(std::to_string(t.UnlockLevel(place)))) << text;
}

TEST_F(Content, StagesAreReachableAndDifferFromTheNext) {
    const LoggedProblems problems;
    CFormationData::GetInst().SetFormation();
    EXPECT_THAT(problems, testing::IsEmpty());

    const auto enemies = [&](std::uint32_t stage) {
        std::multiset<std::int32_t> all;
        for (auto row : t.GetDungeonMonsterDB(stage)) all.insert(row->MemMonsterCode);
        return all;
    };
    std::set<std::uint32_t> reached;
    for (std::vector<std::uint32_t> open{1101001, 2101001}; !open.empty();) {
        const auto id = open.back();
        open.pop_back();
        std::set<std::pair<int, int>> places;
        if (id && reached.insert(id).second)
            for (auto row : t.GetDungeonData(id)) {
                open.push_back(row->MemNextID);
                EXPECT_TRUE(!row->MemNextID || row->MemNextID > id) << "stage " << id << " leads back";
                EXPECT_TRUE(places.emplace(row->MemWave, row->MemMonsterPosition).second)
                    << "stage " << id << " has two enemies in the same place";
                EXPECT_NE(enemies(id), enemies(row->MemNextID))
                    << "stage " << id << " has the same enemies as its next";
            }
    }
    for (auto& r : t.MemDungeonBaseData)
        EXPECT_TRUE(reached.contains(r.DungeonID) || r.DungeonID < 1101001 || r.DungeonID > 4000000)
            << "no stage names " << r.DungeonID << " as its next";
}

// A soldier that is trained only to serve as material must not pass on more experience than its own materials would
// have given directly, even on a day with double experience.
TEST_F(Content, TrainedMaterialsAreNotCheaper) {
    using Growth::materialExp;
    const MercenaryBase* const roles[] = {t.GetMercenaryData(1014), t.GetMercenaryData(1054)};
    for (auto& kind : t.MemMerCenaryBaseData)
        for (int level = 1; level <= Growth::enchantCap(Growth::maxTranscends); ++level)
            for (auto* material : roles)
                for (auto* target : roles) {
                    const double totalExp = t.GetTotalLowMerCenaryExpData(level, kind.MemRank);
                    const double materialCount = totalExp / (2 * materialExp({material}, kind));
                    const int addedExp = materialExp({&kind, level}, *target) - materialExp({&kind}, *target);
                    EXPECT_LE(addedExp, materialCount * materialExp({material}, *target))
                        << "training must not get cheaper by way of " << kind.MemCode << "+" << level;
                }
}

// The help explains weak points, and each soldier's details show this chance in percent.
TEST_F(Content, SoldiersCanFindWeakPoints) {
    for (auto& soldier : t.MemMerCenaryBaseData)
        if (soldier.MemSoldierType <= eMercenaryBattleType::eAlly) {
            EXPECT_GE(soldier.MemWeakPercent, 100) << soldier.MemCode;
        }
}

// Between soldiers of the same rank, it takes more than 3 and fewer than 45 normal attacks to win.
TEST_F(Content, EqualSoldiersNeedSeveralBlowsToWin) {
    using CAurelFunction::FunctionA;
    const auto fights = [](auto& r) { return r.MemSoldierType <= eMercenaryBattleType::eAlly; };
    for (auto& attacker : t.MemMerCenaryBaseData)
        for (auto& target : t.MemMerCenaryBaseData) {
            if (!fights(attacker) || !fights(target) || attacker.MemRank != target.MemRank) continue;
            const std::initializer_list<double> inputs{
                1.0 * attacker.MemAttack, 1, 1, 10000, 1.0 * target.MemDefence, 10000, 10000, 1, 1, 1, 1};
            const auto raw = FunctionA(GetString(3996), inputs).value(),
                       ratio = FunctionA(GetString(3997), inputs).value();
            const auto blows = target.MemHp / FunctionA(GetString(3998), {raw, std::clamp(ratio, 0.01, 0.8)}).value();
            EXPECT_TRUE(blows > 3 && blows < 45)
                << attacker.MemCode << " must defeat " << target.MemCode << " with 4 to 44 blows, not " << blows;
        }

    // Formulas need no more values than their callers pass.
    for (auto [id, count] : {std::pair{3999, 4},
                             {4922, 3},
                             {4914, 2},
                             {2527, 3},
                             {434, 1},
                             {2724, 1},
                             {3026, 3},
                             {3027, 3},
                             {2716, 6},
                             {2717, 6},
                             {2718, 2}})
        EXPECT_GT(Formula(GetString(id))(std::vector<double>(count, 100)).value_or(0), 0) << id;
}
