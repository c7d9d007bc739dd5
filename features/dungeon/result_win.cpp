#include "app/frame_manager.h"
#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/effects/field_layout.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/lobby_chr.h"
#include "battle/hud/battle_hud.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/clock.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/result_buttons.h"
#include "features/dungeon/reward_kind.h"
#include "features/dungeon/victory_board.h"
#include "features/quest/quest_manager.h"
#include "features/web_guild/hollin_data_manager.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
constexpr auto questWindow = "CGUIQuest_Story_UI";

DUNGEON_TYPE guildOrRaid() { return dungeonRun().DungeonGuildRaid; }

// True between the lesson about the first stage and the guide that shows the quests.
bool isQuestGuidePending() { return (CPlayerManager::GetInst().MemPlayerData.Tutorial & (8 | 16)) == 8; }

// The result screen of a won battle: first the victory board, then a chest that opens, then the reward with the buttons
// that lead on.
class CBattleReward : public INGUIWin {
    CBMBattleReward MemBattleReward;
    ResultButtons MemBtns = at("Buttons");
    Ref<Object> MemGetItemEft = at("object"), MemBackEfc = at("hfx-ui-random-gacha01");
    Ref<Object> MemQuestBtn = at("Quest"), MemQuestNewIcon = at("Quest/NewMark");
    Ref<Label> MemAutoTimer = at("AutoTimer");
    Ref<Object> MemQuestWaits = at("QuestWaits");  // covers the screen until the quest window opens; a tap opens it

    Ref<Object> MemType0 = at("Type_0"), MemModelpos = at("Type_0/Char"), MemModelObject;
    Ref<Label> MemSoldierName = at("Type_0/Soldier_Name"), MemRank = at("Type_0/Star");

    Ref<Object> MemType1 = at("Type_1"), MemSkillBookEffect = at("Type_1/Body/Type_Icon/SkillBookEffect");
    ItemCard MemItemIcon = at("Type_1/Body/Type_Icon/Card");
    Ref<Label> MemSkillTitle = at("Type_1/Title_text"), MemGainWhat = at("Type_1/Body/Type_Icon/text");

    Common::sBattleReward MemRewardData;
    enum class eRewardState { Start, Ani, Chest, Open } MemRewardState = eRewardState::Start;
    bool m_RealOpen = true;  // false while the web server's response to a victory is pending
    float MemOpenTime = 0, MemAutoTime = 0, MemQuestTime = 0;

    void Init() override {
        MemBtns.Init();
        MemBattleReward.CreateEffect();
        MemQuestBtn->onClick([] {
            quests().SetQuestTap();
            windows().OpenWindow(questWindow);
        });
        MemQuestWaits->onClick([this] { openQuest(); });
        at("Type_0/CharRot")->onDrag([this](vec2 by) { turnModel(by.x); });
    }

    void Appear(bool on) override { MemWin->show(on && MemRewardState > eRewardState::Ani); }

    void Open() override {
        MemRewardData = MemParamData.get(MemRewardData);
        MemRewardState = eRewardState::Ani;
        MemAutoTime = 5;
        MemWin->show(false);
        MemBtns.ButtonHide(MemRewardData);
        MemBattleReward.Play(MemRewardData);
        uncoverBattle();
        m_RealOpen = guildOrRaid() == DUNGEON_TYPE::none;
        if (!m_RealOpen) reportToWeb();
    }

    void Close() override {
        MemModelObject->destroy();
        dungeons().CheckPackeagePoup();
    }

    void Destroy() override { MemBattleReward.Release(); }
    bool staysOpenOnDisconnect() const override { return true; }  // only its buttons lead out of a won battle

    void reportToWeb() {
        const auto onResponse = [name = MemClassName, gold = dungeonRun().MemRewardData.MemGainGold](bool ok) {
            auto& player = CPlayerManager::GetInst();
            if (ok) player.PlayerGold(player.MemPlayerData.Gold + gold);
            if (auto* window = windows().find<CBattleReward>(name)) window->m_RealOpen = true;
        };
        webGuild().ApiDungeonComplete(onResponse);
    }

    void Update() override {
        if (MemRewardState == eRewardState::Ani) {
            MemBattleReward.Update();
            if (!MemBattleReward.GetPlay()) EffectOpen();
        } else if (MemRewardState == eRewardState::Chest) {
            if (MemOpenTime <= 0 && m_RealOpen) RealOpen();
            MemOpenTime -= Clock::dt();
        } else {
            countDown();
            if (MemQuestWaits->shown() && (MemQuestTime -= Clock::realDt()) <= 0) openQuest();
            QuestNewCheck();
        }
    }

    void EffectOpen() {
        MemRewardState = eRewardState::Chest;
        MemOpenTime = 3.5f;
        MemWin->show();
        for (auto* part :
             {&*MemType0, &*MemType1, &MemBtns.object(), &MemAutoTimer->object(), &*MemQuestBtn, &*MemQuestWaits})
            part->show(false);
        for (auto& effect : MemGetItemEft->children()) effect->show(effect->name() == chestEffect());
        FModManager::GetInst().PlaySoundBgm("BGM_clear1", 0.7f);
    }

    std::string chestEffect() const {
        const auto withRarity = [](const std::string& kind, const Reward& reward) {
            return !reward ? "" : kind + (reward.grade < 4 ? "_n" : "_r");
        };
        const auto code = dungeonRun().MemRewardData.MemRewardCode;
        switch (RewardKind::of(MemRewardData.MemRewardType).type) {
            case RewardKind::soldier: return withRarity("char", Reward::soldier(code));
            case RewardKind::item: return withRarity("item", Reward::item(code));
            case RewardKind::gold: return "gold";
            default: return "etc";
        }
    }

    void RealOpen() {
        MemRewardState = eRewardState::Open;
        battle().MemMapObj->show(false);
        CBattleFormation::GetInst().MemFormation->show(false);
        for (auto& effect : MemGetItemEft->children()) effect->show(false);
        MemBackEfc->show();
        MemBtns.show();
        MemQuestBtn->show();
        if (isQuestGuidePending() && guildOrRaid() == DUNGEON_TYPE::none)
            INGUIWinMgr::GetAnchorObject("tutorial4", MemCamIndex);
        else
            MemQuestWaits->show(!battle().MemMecro && quests().IsExistClearQuest());
        MemQuestTime = 2;
        QuestNewCheck();

        MemRewardData = dungeonRun().MemRewardData;
        const auto kind = RewardKind::of(MemRewardData.MemRewardType);
        if (kind.type == RewardKind::soldier)
            presentSoldier();
        else if (kind.type != RewardKind::nothing)
            presentGoods(kind);
    }

    void openQuest() {
        MemQuestWaits->show(false);
        windows().OpenWindow(questWindow, 0);
    }

    void presentSoldier() {
        const auto code = MemRewardData.MemRewardCode;
        const auto* soldier = tables().GetMercenaryData(code);
        if (!soldier)
            return Log::error("Type = {}, Not RewardData Merc(1) : RewardCode = {}: the table has no such soldier",
                              MemRewardData.MemRewardType, code);
        MemType0->show();
        MemSoldierName->text(fullName(*soldier));
        const unsigned stars = std::min<unsigned>(soldier->MemRank, 6);
        MemRank->text(starsOf(stars), "[5C66A3]", starsOf(std::clamp<unsigned>(soldier->MemMaxRank, stars, 6) - stars));

        auto* model = CCharMngr::GetInst().LobbyCharCreate(code, 0, false);
        MemModelObject = model;
        if (!model) return;
        model->moveTo(*MemModelpos);
        model->layer(MemModelpos->layer());
        model->place(soldier->Reward_3D_Pos);
        model->turn(soldier->Reward_3D_Rot.z);
        model->scale(soldier->Reward_3D_Size);
        auto& figure = *model->get<LobbyChr>();
        figure.MemDropVoiceIdx = soldier->Gacha_Voice;
        figure.SetAnimationState(AniState::Victory);
        figure.MemAnimator->play("Victory");
    }

    void turnModel(float dragged) {
        constexpr float ModelRotSpeed = 0.2f;
        const float degrees = -dragged * Clock::dt() * ModelRotSpeed;
        if (auto* model = MemModelObject.get())
            model->turn(model->turn() * glm::angleAxis(glm::radians(degrees), vec3(0, 1, 0)));
    }

    void presentGoods(const RewardKind& kind) {
        constexpr int largeStone = 20, found = 804;
        const auto code = MemRewardData.MemRewardCode;
        const int amount = kind.amount ? MemRewardData.*kind.amount : 0;
        const auto unit = GetString(kind.unit);
        Reward reward{kind.icon};
        std::string text;
        if (kind.type == RewardKind::item) {
            reward = Reward::item(code, 0);
            if (!reward)
                return Log::error("Not RewardData Item(2) : RewardCode = {}: the table has no such item", code);
            text = fmt::format("[FF7D42]{} [D8A276]{}", reward.name, unit);
        } else if (kind.type == RewardKind::material) {
            reward = Reward::item(code, 0);
            if (!reward)
                return Log::error("Not RewardData Material(3) : RewardCode = {}: the table has no such material", code);
            reward.icon += largeStone;
            text = fmt::format("[FF7D42]{} [D8A276]{}", reward.name, filled(unit, "<v>", grouped(amount)));
        } else if (kind.type == RewardKind::gold) {
            text = fmt::format("[FF7D42]{}{}", grouped(amount), unit);
        } else if (kind.type == RewardKind::currency) {
            text = fmt::format("[FF7D42]{} [D8A276]{}", withUnit(amount, unit), GetString(found));
        } else {
            text = filled(unit, "<v>", amount);
        }
        MemType1->show();
        MemSkillTitle->showText(kind.title);
        MemItemIcon.set(reward);
        MemGainWhat->text(text);
        MemSkillBookEffect->show(kind.type == RewardKind::item && tables().GetItemData(code)->IsSkillBook());
    }

    // Counts down to the next battle while a stage is repeated automatically. The countdown pauses while another window
    // is on top, and during a reconnect.
    void countDown() {
        MemAutoTimer->show(battle().MemMecro);
        if (!battle().MemMecro || frames().ChangingScene() || windows().MemOpenList.back() != MemClassName) return;
        if (CSceneLoadingManager::GetInst().IsLoadingOpen()) return;
        MemAutoTimer->text(static_cast<int>(MemAutoTime));
        if ((MemAutoTime -= Clock::realDt()) <= 0) BattleExit{Common::eReturnLobby::AutoBattle}.go();
    }

    void QuestNewCheck() {
        if (isQuestGuidePending()) return MemQuestBtn->show(false);
        MemQuestNewIcon->show(quests().IsExistClearQuest());
        if (MemQuestNewIcon->shown()) quests().SetQuestTap();
    }
};

const WindowClass<CBattleReward> known{"CBattleReward"};
}
