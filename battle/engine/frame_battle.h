#pragma once
#include <span>

#include "app/frame_manager.h"
#include "battle/hud/battle_hud.h"
#include "battle/opponent.h"
#include "battle/result/way_out.h"
#include "battle/rules/kinds.h"
#include "data/dungeon_tables.h"
#include "player/formation.h"
#include "player/holdings.h"

namespace Common {
// Where a battle stands. Those that are left out only led on to the next.
enum class eBattleProc {
    INIT,                // the mode's opening
    BATTLE_INIT = 4,     // asks for the first wave
    CHAR_MOVE = 7,       // the walk into a wave
    CHAR_MOVING,         //
    DUN_TALK = 13,       // they have arrived
    CHECK_TALK,          //
    BATTLE_START = 16,   // the wave's banner
    START_EFFECT,        //
    SET_AURA = 20,       // the buffs that fighters begin with
    AURA_EFFECT,         //
    TEAM_TURN = 26,      // a turn begins
    START_TEAM_BUFF,     //
    TEAM_TURN_EFFECT,    //
    WEAPON_ATTACK = 30,  // what a mode does before the actions
    ATTACK_Wait = 32,    // for the player's command
    BEFORE_ATTACK_BUFF,  //
    START_ATTACK,        //
    ATTACK = 38,         // automatic actions
    UI_WAIT_ATK,         // an action is chosen: its targets are shown
    UI_WAIT_ATK_UPDATE,  //
    END_ATTACK,          // all have acted
    COUNTERATTACK_TURN = 46,
    COUNTERATTACK = 48,
    Intro_Talk1 = 50  // a story or a lesson holds the battle, and lets it go on
};
}

// Runs the procedure that all battles share. A mode is its values, and what it does at the hooks.
class IFrameBattle : public IFrameBase {
public:
    static IFrameBattle* now();  // null outside a battle

    struct Mode {
        Common::eMapType type{};
        Common::eFormationSlot slot{};
        IBattleHud* hud = nullptr;
        const char* music = "1_Dongeon_L1";
        int waves = 1;
        bool travels = false;  // along the map, from wave to wave; else both sides come to one place
        bool turnBar = true;
        bool commanded = true;      // the player may choose the actions; else automatic play is locked on
        bool buffsFirst = false;    // buffs tick before the turn's order is made; a wave's first isn't greeted
        bool waitsForHits = true;   // a turn ends only when its last effect has
        bool pausesAtEnd = true;    // half a second after each turn; else only before a counter-attack
        bool movingCamera = true;   // from the first turn on
        bool waitsForWave = false;  // for the wave's banner; else for the boss's
        bool firstBattle = false;   // the scripted one: nobody evades or strikes back, nothing is to be had
        bool wounded = false;       // the player's soldiers start with what the crusade has left them
        bool pauses = true;         // while the player is away; else it counts as fled if the link breaks meanwhile
        bool eventCoins = false;    // fall, and are counted
        WithoutLink withoutLink = WithoutLink::goesOn;
        std::optional<float> seconds{};              // until it is lost, in place of the usual time
        Common::eTeamType besiegers = Common::Ally;  // of a siege
        std::string title{};                         // in place of the stage's name
        Opponent opponent{};
    };
    const Mode& mode() const { return mode_; }
    IBattleHud& hud() const { return *mode_.hud; }

    Common::eBattleProc MemLoadLv = Common::eBattleProc::INIT;
    enum class Outcome { open, won, lost } outcome = Outcome::open;  // the first one stands
    bool MemSendBattleRewardReq = false;                             // the server has been told
    bool IsEndGame() const { return outcome != Outcome::open; }

    // The battle of this scene, if it has reported a result and waits for the answer. That may come when it is long
    // left.
    static IFrameBattle* awaitingAnswer(Common::eSceneID scene);
    static Holdings heldBefore(Common::eSceneID scene);  // by the player, when that battle began; without it, now
    virtual void StartBattleReward() {}                  // the server has answered
    virtual void leaveWithoutResult();                   // it has refused, or can't be understood
    bool cameBack(bool linked) override;
    WithoutLink withoutLink() const override;
    virtual int stars() const { return 0; }
    // The player gives up: reports it, if the battle is still running, and tells the way out.
    virtual WayOut giveUp(bool /*running*/) { return {.target = Common::eReturnLobby::GoLobby}; }
    virtual WayOut flee() { return giveUp(true); }  // the link was lost

    void Initialize() final;
    void FadeInEnd() override;
    void Update() override;
    void Release() override;

protected:
    bool answered = false;  // or no answer will come

    virtual Mode choose() = 0;
    virtual void setUp() = 0;                      // makes both sides; the field stands empty
    virtual Routine opening() { co_return; }       // before the first wave
    virtual bool waveMayChange() { return true; }  // asked when everybody rests
    virtual void waveComes(int /*wave*/) {}        // makes its enemies
    virtual void entry();                          // everybody walks in
    virtual bool arrived() { return true; }        // false: asked again in the next frame
    virtual bool waveBegins() { return true; }     // the same, before its banner
    virtual bool fightBegins() { return true; }    // the same, once the banner is over
    virtual void turnBegins() {}                   // the order is made, the buffs have ticked
    virtual bool beforeActions() { return true; }  // the same, in each turn
    virtual bool winIsDue();                       // by default when the last wave is beaten, and has been seen to be
    virtual bool lossIsDue();                      // by default as soon as the player has lost
    virtual Routine win() = 0;                     // each reports, and shows the result
    virtual Routine lose() = 0;

    void LoadBattle();  // the player's side, from the mode's formation
    // The other side, from a player's defence. It walks in, unless it stands there already.
    void LoadOpponent(std::span<const CServerMatchSoldierData> places, bool stands = false);
    static void showAllies(bool on);
    void reported();            // the server has been told how it ended: the bars go, and its answer is awaited
    void run(Routine routine);  // until the frame is left
    std::vector<std::int64_t> soldiers() const;  // the player's own, by their places
    void fadeForeground(bool in, float seconds);

private:
    void BattleProc();
    void NextWaveProc();
    void NextWave(int wave);
    void TeamTurn();
    void act();
    void endTurn();
    void go(Common::eBattleProc state) {
        MemLoadLv = state;
        MemBattleDelayTime = 0;
    }
    bool waited(float seconds);
    bool byHand() const;
    Routine open();

    Mode mode_;
    const Holdings held = Holdings::now();
    float MemBuffDelayTime = 0, MemBattleDelayTime = 0;
    std::vector<Running> routines;
};
