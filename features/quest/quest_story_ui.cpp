#include "app/frame_manager.h"
#include "data/string_manager.h"
#include "engine/tween.h"
#include "features/quest/quest_manager.h"
#include "net/notice.h"
#include "ui/navi_popup_manager.h"
#include "ui/open_window.h"
#include "ui/window_manager.h"

namespace {
constexpr auto storyWindow = "CGUIQuest_Story_UI";

bool inBattle() { return frames().GetNowSceneID() == Common::eSceneID::Frame_Battle; }

// The current story quest; null: the story is finished.
const QuestData* firstQuest() {
    const auto story = quests().GetAcceptQuestList(eQuestType::StoryQuest);
    return story.empty() ? nullptr : &quests().m_AcceptQuest.at(story.front());
}

// Shows the current story quest with its giver, its goal, the progress and the rewards.
class CGUIQuest_Story_UI : public INGUIWin {
public:
    // Updates the window if it is open. Plays the quest's first talk when the player first sees the quest, and its last
    // talk when they first see that it is finished.
    static void SetRefresh() {
        auto* window = findOpenWindow<CGUIQuest_Story_UI>(storyWindow);
        if (!window) return;
        window->QuestGUIRefresh();
        if (const auto* quest = firstQuest()) quests().QuestSlotPush(quest->m_ID);
    }

private:
    struct Prize : Piece {
        Ref<Picture> icon = at("Icon");
        Ref<Label> amount = at("Amount");
    };

    Ref<Object> MemBody = at("Body"), MemQuest = at("Body/Quest"), MemEmpty = at("Body/Empty");
    Ref<Picture> MemNpc = at("=texture0");
    Ref<Label> MemNpcName = at("=label9"), MemTitle = at("=label0"), MemContent = at("=label10");
    Ref<Label> MemPurposeClear = at("=label3"), MemPurpose = at("=label4");
    Pieces<Prize, 2> MemRewards = at("Body/Quest/Reward{}");
    Ref<Object> MemRewardBtn = at("=button1"), MemGoBtn = at("=button2");

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        MemRewardBtn->onClick(GetRewardButtonPush);
        MemGoBtn->onClick(GoDirectButtonPush);
        if (inBattle())  // a battle has no shop and no chat, and doesn't update the top bar
            for (auto& part : at("TopBar")->children())
                part->show(part->name() == "Btn_Close" || part->name() == "Title");
    }

    void Open() override { SetRefresh(); }

    // Called when a battle's result opens the window, which then pops up with an animation.
    void Open(const Value&) override {
        SetRefresh();
        MemBody->scale(0.8f);
        tween(*MemBody).scale(vec3(1), 0.25f).ease(quadOut).real();
    }

    void QuestGUIRefresh() {
        const auto* quest = firstQuest();
        MemQuest->show(quest);
        MemEmpty->show(!quest);
        if (quest) fill(*quest, quests().m_AcceptQuestState[quest->m_ID]);
    }

    void fill(const QuestData& quest, const QuestState& state) {
        const bool fromDorothy = quest.MemNpcTextures.empty();  // Dorothy gives these quests herself
        MemNpc->name(fromDorothy ? "dorothy" : quest.MemNpcTextures);
        MemNpcName->text(fromDorothy ? GetString(708) : std::string(quest.MemNpcName.localized()));
        MemTitle->text(quest.m_QuestTitle.localized());
        MemContent->text(quest.m_QuestContentText.localized());

        const bool done = quests().GetQuestIsClear(quest.m_ID);
        (done ? MemPurposeClear : MemPurpose)
            ->text(quest.m_QuestPurpose.localized(), " : (", state.m_CurNumberCondition, "/",
                   quest.m_Complete.m_NumberCondition, ")", done ? GetString(328) : "");
        MemPurposeClear->show(done);
        MemRewardBtn->show(done);
        MemPurpose->show(!done);
        MemGoBtn->show(!done);

        for (int i = 0; i < MemRewards.size(); ++i) {
            const auto& reward = quest.m_Complete.m_Reward[i];
            MemRewards[i].show(reward.m_IconNumber);
            if (!reward.m_IconNumber) continue;
            MemRewards[i].icon->cell(reward.m_IconNumber);
            MemRewards[i].amount->text("x ", reward.m_Valume);
        }
    }

    static void GoDirectButtonPush() {
        if (const auto* quest = firstQuest())
            navi().NaviState(static_cast<Common::eNaviPosType>(quest->m_Navi), quest->m_DungoenID);
    }

    static Click GetRewardButtonPush() {
        const auto* quest = firstQuest();
        if (!quest || !quests().m_CanSendQuestClear || quests().m_QuestRewardPopupOpen) return Click::Ignored;
        if (!QuestManager::ThisQuestHasSpecialQuest(quest->m_ID) ||
            quests().GetAcceptQuestList(eQuestType::SpecialQuest).empty()) {
            SendQuestCompleteReq();
            return Click::Done;
        }

        if (!windows().opened(Common::eWinType::Popup).empty() && !inBattle()) return Click::Ignored;
        question(706, GetString(382), 1010, SendQuestCompleteReq, 718);  // the current special quests would end
        return Click::Done;
    }

    static void SendQuestCompleteReq() {
        if (const auto* quest = firstQuest()) quests().QuestCompleteReq(quest->m_ID);
    }
};

const WindowClass<CGUIQuest_Story_UI> known{storyWindow};
const Listener changes{QuestManager::RefreshQuestInfo, CGUIQuest_Story_UI::SetRefresh};
}
