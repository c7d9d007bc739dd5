#include "app/asset_bundle.h"
#include "data/tables.h"
#include "engine/inspection.h"
#include "features/quest/quest_direct.h"
#include "features/quest/quest_manager.h"
#include "tests/game/lobby.h"
#include "tests/game/sweep.h"

using enum eQuestState;

namespace {
constexpr auto talkWindow = "CNGUIQuestDirect", story = "CGUIQuest_Story_UI";

QuestTalkDirect line(std::string_view text, std::string_view portrait = "npc_leaf") {
    QuestTalkDirect talk{.m_PortraitResourceName = portrait, .m_PortraitPos = Common::eQuestPortraitPos::Left};
    talk.m_ContentText.fill(text);
    return talk;
}

const SweepCase aTalk{talkWindow, [] { CNGUIQuestDirect::play(QuestManager::QuestTalkQueue(10020), true); }};
const SweepCase aQuest{story, [] {
                           quests().ClearAllQuest();
                           quests().AddQuest(2001, 0, InProgress);
                       }};
const SweepCase noQuest{story, [] { quests().ClearAllQuest(); }};

struct Quests : Lobby {
    Quests() {
        quests().DestroyInst();
        enterLobby();
    }
    ~Quests() override {
        quests().DestroyInst();
        Inspection::stop();
    }

    std::string dialogueText() { return text(talkWindow, "Label_Contents"); }
    void tapDialogue() { tap(talkWindow, "Text_Bg"); }

    void completeQuest(int id, std::vector<SQuest> next) {
        quests().QuestClear({.CompleteQuestData = {.quest_id = id}, .NextQuestDataList = std::move(next)});
    }
};
}

TEST_F(Quests, DialoguesOfAQuestAreShownOnce) {
    const auto load = [] {
        quests().ClearAllQuest();
        quests().AddQuest(1002, 1, SatisfyCondition);
        const auto& state = quests().m_AcceptQuestState[1002];
        return std::tuple(state.m_FirstAccept, state.m_FirstClear, quests().m_QuestDirectReserved);
    };
    EXPECT_EQ(load(), std::tuple(true, true, true));
    quests().QuestSlotPush(1002);
    quests().NaviDirectClear();
    EXPECT_EQ(load(), std::tuple(false, true, false));
    quests().QuestSlotPush(1002);
    EXPECT_EQ(load(), std::tuple(false, false, false));
    constexpr int shown = 444;  // as stored on players' devices
    EXPECT_EQ(Prefs::get(fmt::format("{}{}QuestFirstClear1002", player().userpk, player().Nick), 0), shown);
    EXPECT_FALSE(quests().AddQuest(1002, 0, InProgress) || quests().AddQuest(77, 0, InProgress));
}

TEST_F(Quests, NextQuestStartsHoweverTheRewardPopupCloses) {
    auto& popups = CPopupManager::GetInst();
    const std::function<void()> closings[] = {
        [&] {
            completeQuest(1002, {{0, 1003, 0, 1}});
            advance();
            popups.OpenPopup({.MemBody = "replaces the reward"});
        },
        [&] {
            popups.OpenPopup({.MemBody = "is replaced before it opens"});
            completeQuest(1002, {{0, 1003, 0, 1}});
        },
        [&] {
            completeQuest(1002, {{0, 1003, 0, 1}});
            advance();
            windows.ALLCloseWindow();
        },
    };
    for (auto& completeAndClose : closings) {
        SCOPED_TRACE(&completeAndClose - closings);
        quests().ClearAllQuest();
        quests().AddQuest(1002, 1, SatisfyCondition);
        completeAndClose();
        quests().QuestUpdate({.UpdateQuestDataList = {{0, 77, 1, 2}, {0, 1003, 1, 2}}});
        EXPECT_TRUE(quests().m_AcceptQuestState.empty());
        advance();
        EXPECT_TRUE(quests().GetQuestIsClear(1003) && !quests().m_QuestRewardPopupOpen);
        windows.ALLCloseWindow();
    }
}

TEST_F(Quests, DialogueIsTypedInWholeLettersAndColours) {
    CNGUIQuestDirect::play({line("あ[FF7D42]é[FF", "nobody"), line("")});
    std::vector<std::string> steps;
    for (int i = 0; i < 20; ++i)
        if (step(); steps.empty() || steps.back() != dialogueText()) steps.push_back(dialogueText());
    EXPECT_EQ(steps, (std::vector<std::string>{"", "あ", "あ[FF7D42]", "あ[FF7D42]é", "あ[FF7D42]é[FF"}));
    tapDialogue();
    EXPECT_TRUE(dialogueText().empty() && isVisible(talkWindow, "Pointer"));
}

TEST_F(Quests, SecondDialogueWaitsForTheFirst) {
    const std::string longLine(200, 'x');
    CNGUIQuestDirect::play({line("one"), line(longLine), line("three")});
    CNGUIQuestDirect::play({line("four")}, true);
    advance(0.5f);
    tapDialogue();
    tapDialogue();  // completes the line
    tapDialogue();  // ignored, since it comes too soon
    EXPECT_EQ(dialogueText(), longLine);
    EXPECT_FALSE(isVisible(talkWindow, "QuestClear"));

    tap(talkWindow, "Skip");
    advance(0.5f);
    EXPECT_TRUE(dialogueText() == longLine && isVisible(talkWindow, "QuestClear"));
    tapDialogue();
    advance(0.5f);
    EXPECT_EQ(dialogueText(), "four");
    tapDialogue();
    EXPECT_FALSE(windows.isOpen(talkWindow));

    CNGUIQuestDirect::play({line(longLine), line("two")});
    CNGUIQuestDirect::play({line("five")});
    advance(0.5f);
    tap(talkWindow, "Skip");  // in the middle of a line
    advance(0.5f);
    tapDialogue();
    advance(0.5f);
    EXPECT_EQ(dialogueText(), "five");
}

TEST_F(Quests, AllQuestTextsFitAndAllSpeakersHaveAPicture) {
    Inspection::start();
    for (auto& row : tables().MemNpcTalkData)
        EXPECT_TRUE(CLoadAssetBundle::GetInstance().LoadEffect(std::string(row.TexName)))
            << "no picture " << row.TexName;
    for (auto language : {Common::eStringType::en, Common::eStringType::ja}) {
        CStringManager::GetInst().SelectLanguage(language);
        for (std::uint32_t id = 1001; id; id = tables().GetQuestData(id).m_NextQuestID[0]) {
            quests().ClearAllQuest();
            quests().AddQuest(id, 1, SatisfyCondition);
            windows.OpenWindow(story);
            advance();
            EXPECT_TRUE(windows.isOpen(talkWindow)) << "no dialogue for quest " << id;
            Inspection::checkTree(World::root());
            windows.ALLCloseWindow();
        }
        for (auto& talk : tables().MemQuestTalkDirect) {
            CNGUIQuestDirect::play({talk});
            advance(0.2f);
            tapDialogue();
            Inspection::checkTree(World::root());
        }
        quests().ClearAllQuest();
        windows.ALLCloseWindow();
    }
}
