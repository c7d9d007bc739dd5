#include "app/define.h"
#include "app/sound_manager.h"
#include "battle/dungeon_run.h"
#include "battle/effects/drops.h"
#include "battle/effects/effect_manager.h"
#include "battle/effects/trigger_manager.h"
#include "battle/engine/battle_chr.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/char_mngr.h"
#include "battle/engine/frame_battle.h"
#include "battle/engine/report.h"
#include "battle/hud/banners.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/overlay.h"
#include "battle/hud/start_faces.h"
#include "data/formation_data.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/dungeon_talks.h"
#include "features/dungeon/requests.h"
#include "features/formation/auto_fomation_mgr.h"
#include "features/quest/event_manager.h"
#include "features/special/requests.h"
#include "player/player_manager.h"
#include "ui/exit_manager.h"
#include "ui/window_manager.h"

using enum Common::eReturnLobby;
using Common::eMapType;
using Report::clearTime;
using Report::deadCount;

namespace {
CGUIBattleControl& controls() { return CGUIBattleControl::GetInst(); }
struct LevelProgress {
    int level = 0, exp = 0;
    float fraction = 0;

    static LevelProgress current() {
        const auto level = static_cast<int>(player().Level), exp = static_cast<int>(player().Exp);
        const int needed = tables().GetPlayerExpData(level);
        const auto gained = static_cast<float>(exp - tables().GetTotalLowPlayerExpData(level - 1));
        return {level, exp, needed > 0 ? gained / static_cast<float>(needed) : 0};
    }
};

// A battle against waves of monsters: story, hell, tower, weekly and event dungeons.
class CFrameBattle : public IFrameBattle {
    const int stage = static_cast<int>(dungeonRun().SelectDungeon);
    const DungeonBase* const row = tables().GetDungeonBaseData(stage);
    std::span<const CFormationData::Wave> waves;
    std::int64_t MemMonsterPkID = 1000000;
    std::vector<bool> MemAurelDropPos;  // for each of the stage's monsters: it drops an event coin
    Ref<Object> MemBossCam, MemBossCamEfc;
    bool MemEndTalk = false;  // the dialogue after the current wave has been started
    float secondsSinceLoot = 0;
    LevelProgress progressBefore;
    int MemStar = 0;
    bool travellerHelped = false;

    Mode choose() override {
        const auto type = row ? row->Type : eMapType::Normal;
        if (const auto& all = CFormationData::GetInst().MemFormation; all.contains(stage)) waves = all.at(stage);
        if (type == eMapType::Tower) battle().SetMecro(false);  // otherwise the HUD would switch to automatic play
        const bool isChristmas = type == eMapType::Event && row->ResourceName[0] == "Map_DG_Christmas";
        return {.type = type,
                .slot = Common::eFormationSlot::Dungeon,
                .hud = &controls(),
                .music = isChristmas ? "1_Dongeon_L2" : "1_Dongeon_L1",
                .waves = std::max(static_cast<int>(waves.size()), 1),
                .walksBetweenWaves = true,
                .buffsFirst = true,
                .eventCoins =
                    type == eMapType::Normal && events().MemAncientCoin && CExitManager::GetInst().CheckTutorial()};
    }

    void setUp() override {
        if (row && row->MapEffect != "0")
            if (auto* camera = director().MemCamChr.get()) spawnEffect(row->MapEffect, camera->object());
        if (battle().is(eMapType::Dailly)) dungeonRun().SelectFriend.reset();
        CheckEventPiece();
        CreateMonster(1);
        LoadBattle();
        showAllies(false);
    }

    // Chooses the monsters that drop an event coin: up to 50 tries, each with a chance of 35 %. The monster that
    // carries the stage's reward drops none.
    void CheckEventPiece() {
        const auto monsters = tables().GetDungeonMonsterDB(stage);
        const auto& reward = dungeonRun().MemRewardData;
        MemAurelDropPos.assign(monsters.size(), false);
        for (std::size_t i = 0;
             i < 50 && !monsters.empty() && std::ranges::count(MemAurelDropPos, true) < reward.MemAurelPiece; ++i) {
            const auto& monster = *monsters[i % monsters.size()];
            const bool carrier =
                monster.MemWave == mode().waves && monster.MemMonsterPosition == reward.MemDropMonsterPos;
            if (!carrier && Random::real(0, 100) > 65) MemAurelDropPos[i % monsters.size()] = true;
        }
    }

    void CreateMonster(int wave) {
        if (wave > std::ssize(waves)) return;
        for (int place = 0; place < 9; ++place) {
            const auto& slot = waves[wave - 1][place];
            if (!slot || !slot->MonsterID) continue;
            auto* monster = CCharMngr::GetInst().Create({.code = slot->MonsterID,
                                                         .key = MemMonsterPkID++,
                                                         .team = Common::Enemy,
                                                         .place = place,
                                                         .level = slot->Lv,
                                                         .wave = battle().MemNowWave});
            if (!monster) continue;
            const int money = dungeonRun().MemRewardData.GetDrapMoney(wave, place);  // an event may have raised it
            monster->MemChrStatus.MemMoney = money ? money : slot->Money;
            monster->MemChrStatus.MemEventPiece =
                slot->MapPos < std::ssize(MemAurelDropPos) && MemAurelDropPos[slot->MapPos];
            monster->wrapper().place(vec3(0));
            if (wave > 1 && slot->Boss != 1) spawnEffect("sfx-ui@appear", monster->object(), 3);
            monster->MemBoss = slot->Boss != 0;
            if (slot->Boss == 1) {
                battle().MemBossWave = true;
                battle().MemBossPK = monster->MemPkID;
            }
        }
        const auto& enemies = battle().MemFormationID[Common::Enemy];
        for (auto* one : enemies)
            if (one && battle().MemBossWave && !one->MemBoss) CBattleChr::of(*one).show(false);

        const auto& reward = dungeonRun().MemRewardData;
        const auto place = static_cast<std::size_t>(reward.MemDropMonsterPos);
        if (auto* carrier = wave == mode().waves && place < enemies.size() ? enemies[place] : nullptr) {
            carrier->MemChrStatus.MemDropType = reward.MemRewardType;
            carrier->MemChrStatus.MemMoney = reward.MemRewardType ? reward.MemRewardCode : reward.MemRewardGold;
        }
    }

    Routine opening() override {
        co_await CBattle_StartDunUI::Play();
        showAllies(true);
        if (!DungeonTalks::DunTalk(0, false)) DungeonTalks::StartTalk(Common::eDnuTalkType::FirstWave);
        co_await nextFrame();
        co_await until{[] { return controls().IsTalk(); }};
    }

    // Waves

    void Update() override {
        IFrameBattle::Update();
        MoneyProc();
    }

    // Collects the first coin that has landed: it flies to its counter in the HUD.
    void MoneyProc() {
        auto& drops = CEffectManager::GetInst().MemLastDropItem;
        const auto coin = std::ranges::find_if(drops, [](auto& drop) { return drop.Obj && !drop.kind->end; });
        if (coin == drops.end()) return;
        if (const auto* falling = coin->Obj->find<Animator>(); falling && falling->progress() < 1) return;
        const vec3 place = coin->Obj->worldPlace();
        coin->kind == &Drops::eventCoin ? controls().SetEventCoin(place, coin->Value)
                                        : controls().SetMoney(place, coin->Value);
        coin->Obj->destroy();
        drops.erase(coin);
    }

    // True once all loot has been collected and the quest's dialogue is over.
    bool waveMayChange() override {
        secondsSinceLoot = CEffectManager::GetInst().MemLastDropItem.empty() ? secondsSinceLoot + Clock::dt() : 0;
        if (Drops::finishFirst() == &Drops::eventStone) controls().AddEventNum();
        if (secondsSinceLoot <= 0.5f) return false;
        if (!std::exchange(MemEndTalk, true) && DungeonTalks::DunTalk(battle().MemNowWave, true)) return false;
        return controls().IsTalk();
    }

    void createWave(int wave) override {
        MemEndTalk = false;
        secondsSinceLoot = 0;
        if (wave > 1) CreateMonster(wave);
    }

    bool arrived() override {
        if (auto* boss = battle().find(std::exchange(battle().MemBossPK, 0))) {
            presentBoss(CBattleChr::of(*boss));
            return false;
        }
        if (battle().is(eMapType::Normal)) DungeonTalks::DunTalk(battle().MemNowWave, false);
        return true;
    }

    void presentBoss(CBattleChr& boss) {
        spawnEffect("sfx-ui@bosstarget", boss.object(), 5);
        MemBossCam = spawnEffect("camani_3", boss.dummy("Dummy_DAMAGE"));
        if (MemBossCam && !MemBossCam->children().empty()) {
            const auto monsters = tables().GetDungeonData(stage);
            if (const auto first = std::ranges::find(monsters, 1, &ServerDungeonData::MemBoss); first != monsters.end())
                MemBossCam->children()[0]->place((*first)->BossHeight);
        }
        MemBossCamEfc = spawnEffect("sfx-ui@bossappear", boss.dummy("Dummy_R"));
        boss.SetAnimationState(AniState::Victory);
        setBossView(true);
    }

    void setBossView(bool on) {
        if (auto* map = battle().MemMapObj.get())
            for (auto& child : map->children())
                if (child->name() == "Center") {
                    child->show(!on);
                    child->alpha(0);
                    tween(*child).fade(1, 0.3f);
                }
        director().CamRoot->show(!on || !MemBossCam);
        controls().hideAll(on);
        overlay().show(!on);
    }

    // In a boss wave, the boss's introduction ends here, and its dialogue comes before the fight.
    bool fightBegins() override {
        if (!std::exchange(battle().MemBossWave, false)) return controls().IsTalk();
        setBossView(false);
        for (auto* effect : {MemBossCam.get(), MemBossCamEfc.get()})
            if (effect) effect->destroy();
        for (auto* one : battle().MemFormationID[Common::Enemy]) {
            if (!one) continue;
            auto& enemy = CBattleChr::of(*one);
            if (enemy.MemBoss)
                enemy.SetAnimationState(AniState::Idle);
            else {
                enemy.show();
                spawnEffect("sfx-ui@appear", enemy.object(), 3);
            }
        }
        DungeonTalks::StartTalk(Common::eDnuTalkType::BossWave);
        return controls().IsTalk();
    }

    // The end

    int stars() const override { return MemStar; }

    Routine win() override {
        progressBefore = LevelProgress::current();
        MemStar = 3;
        if (isWebServiceBattle()) {
            MemSendBattleRewardReq = true;
            StartBattleReward();
        } else if (battle().is(eMapType::Tower)) {
            SendClearDestinyTower(1, soldiers(), clearTime());
            SendDunPlayInfo(Report::tower, stage, deadCount(Common::Enemy));
        } else if (battle().is(eMapType::Dailly)) {
            SendClearWeekDun(stage, 1, soldiers(), clearTime());
            SendDunPlayInfo(Report::weekly, stage, deadCount(Common::Enemy));
        } else {
            if (DungeonTalks::DunTalk(battle().MemNowWave, true)) co_await nextFrame();
            co_await until{[] { return controls().IsTalk(); }};
            FModManager::GetInst().PlaySoundUI(6007);
            MemStar = std::max(3 - deadCount(Common::Ally), 1);
            const auto lender = std::exchange(battle().MemFriendUserPK, 0);
            travellerHelped = lender == Define::FRIEND;
            DungeonClearReward(stage, MemStar, clearTime(), lender, soldiers(), true);
            SendDunPlayInfo(Report::story, stage, deadCount(Common::Enemy));
        }
        MemSendBattleRewardReq = true;
        controls().hideBars();
    }

    void StartBattleReward() override {
        answered = true;
        // The flag isn't set before the response: if the connection broke in between, the reconnect would load the
        // player's data without this battle, and reset the flag.
        if (travellerHelped) CAutoFomationMgr::GetInst().MemSampleFriendUse = true;
        run(RewardProc());
    }

    Routine RewardProc() {
        battle().setSpeed(1);
        battle().banners->MemWinBattle.Play();
        if (battle().MemVibration) Device::vibrate();
        co_await seconds(1.5f);
        co_await until{[] { return !battle().banners->MemWinBattle.MemIsPlay; }};

        const auto after = LevelProgress::current();
        auto reward = dungeonRun().MemRewardData;
        reward.MemDataon = true;
        reward.MemStartLevel = progressBefore.level;
        reward.MemLastLevel = after.level;
        reward.MemStartExp = progressBefore.fraction;
        reward.MemLastExp = after.fraction;
        reward.MemGainExp = after.exp - progressBefore.exp;
        reward.MemDungeonName = row ? row->DungeonName.localized() : "";
        reward.MemDungeonTime = Report::clearTimeText(621, 622);
        reward.MemStar = MemStar;
        windows().ALLCloseWindow();
        windows().OpenWindow("CBattleReward", reward);
    }

    Routine lose() override {
        FModManager::GetInst().PlaySoundUI(6003);
        controls().hide();
        controls().hideBars();
        overlay().showTopBar(false);
        battle().banners->MemLostBattle.Play();
        MemSendBattleRewardReq = answered = true;
        reportDefeat();
        windows().ClouseWindow("CNGUIQuestDirect");
        co_return;
    }

    // True for a guild's dungeon or a raid. The web service manages these; the result screen reports victories to it,
    // and defeats aren't reported.
    static bool isWebServiceBattle() { return dungeonRun().DungeonGuildRaid != DUNGEON_TYPE::none; }

    // There is no response to this report.
    void reportDefeat() const {
        if (isWebServiceBattle()) return;
        std::vector<std::int64_t> allies;
        for (auto* one : battle().MemCharData)
            if (one->team() == Common::Ally) allies.push_back(one->MemPkID);
        if (battle().is(eMapType::Tower)) return SendClearDestinyTower(0, allies, clearTime());
        if (battle().is(eMapType::Dailly)) return SendClearWeekDun(stage, 2, {}, clearTime());
        DungeonClearReward(stage, 0, clearTime(), 0, allies, false);
    }

    BattleExit giveUp(bool running) override {
        if (running && !battle().is(eMapType::Hell)) reportDefeat();  // giving up a hell stage isn't reported
        if (battle().is(eMapType::Tower)) return {BattleExit::towerOrGuild()};
        if (battle().is(eMapType::Dailly)) return {GoWeek};
        dungeons().BattleEnd = dungeons().DungeonClearEffectStart();
        if (battle().is(eMapType::Hell)) return {HellNowStage};
        return {running && BattleExit::dungeonKind() == eMapType::Event ? GoLobby : NowStage};
    }
};

const FrameClass<CFrameBattle> known{Common::eSceneID::Frame_Battle};
}
