#pragma once
#include <span>

#include "app/frame_manager.h"
#include "battle/hud/battle_hud.h"
#include "battle/opponent.h"
#include "battle/result/battle_exit.h"
#include "battle/rules/kinds.h"
#include "data/dungeon_tables.h"
#include "player/formation.h"
#include "player/holdings.h"

namespace Common {
// The states of a battle. Gaps in the numbers have no meaning.
enum class eBattleProc {
    INIT,                // the mode's opening plays
    BATTLE_INIT = 4,     // requests the first wave
    CHAR_MOVE = 7,       // the fighters start to walk in
    CHAR_MOVING,         // waits for the first to arrive
    DUN_TALK = 13,       // waits for the mode's arrived()
    CHECK_TALK,          // waits for the end of a dialogue
    BATTLE_START = 16,   // waits for the mode's waveBegins()
    START_EFFECT,        // waits for the wave's banner, then for the mode's fightBegins()
    SET_AURA = 20,       // applies the buffs that fighters start with
    AURA_EFFECT,         // waits for their effects
    TEAM_TURN = 26,      // starts a turn, in which the buffs tick
    START_TEAM_BUFF,     // waits until the ticks have been shown
    TEAM_TURN_EFFECT,    // waits for the turn's banner
    WEAPON_ATTACK = 30,  // waits for the mode's beforeActions()
    ATTACK_Wait = 32,    // waits for the player's command
    BEFORE_ATTACK_BUFF,  // starts automatic play
    START_ATTACK,        // waits for the numbers of the ticks
    ATTACK = 38,         // automatic actions
    UI_WAIT_ATK,         // an action is chosen: marks its targets
    UI_WAIT_ATK_UPDATE,  // waits for the markers, then starts the action
    END_ATTACK,          // all have acted: waits for the last action's end
    COUNTERATTACK_TURN = 46,
    COUNTERATTACK = 48,
    Intro_Talk1 = 50  // paused by a story or a lesson, which resumes it
};
}

// Runs the procedure that all battles share. A game mode derives from it, returns its settings (Mode) and implements
// the hooks below.
class IFrameBattle : public IFrameBase {
public:
    static IFrameBattle* current();  // null outside a battle

    struct Mode {
        Common::eMapType type{};
        Common::eFormationSlot slot{};
        IBattleHud* hud = nullptr;
        const char* music = "1_Dongeon_L1";
        int waves = 1;
        bool walksBetweenWaves = false;  // the team walks along the map; false: all waves meet in one place
        bool turnBar = true;
        bool allowsManualPlay = true;  // false: automatic play is locked on
        bool buffsFirst = false;     // buffs tick before the turn order is set; a wave's first actor isn't highlighted
        bool waitsForHits = true;    // a turn ends only after its last effect
        bool pausesAtEnd = true;     // for half a second after each turn; false: only before a counter-attack
        bool movingCamera = true;    // the view sways from the first turn on
        bool waitsForWave = false;   // waits for the wave's banner; false: for the boss's
        bool firstBattle = false;    // the scripted first battle: no evasion, no counter-attacks, no rewards
        bool keepsWounds = false;    // the player's soldiers start with the hit points that the crusade has left them
        bool pausesWhenAway = true;  // false: goes on while the player is away, and is lost if the connection breaks
        bool eventCoins = false;     // enemies drop event coins, and the HUD counts them
        DisconnectPolicy disconnectPolicy = DisconnectPolicy::continueScene;
        std::optional<float> seconds{};              // seconds until the battle counts as lost; empty: the usual limit
        Common::eTeamType besiegers = Common::Ally;  // the attacking side of a siege
        std::string title{};                         // shown instead of the stage's name
        Opponent opponent{};
    };
    const Mode& mode() const { return mode_; }
    IBattleHud& hud() const { return *mode_.hud; }

    Common::eBattleProc MemLoadLv = Common::eBattleProc::INIT;
    enum class Outcome { open, won, lost } outcome = Outcome::open;  // once decided, it stands
    bool MemSendBattleRewardReq = false;                             // the result has been sent to the server
    bool IsEndGame() const { return outcome != Outcome::open; }

    // Returns the battle of this scene if it has sent its result and waits for the response. Null otherwise, for
    // example if the player has left the battle before the response came.
    static IFrameBattle* awaitingResponse(Common::eSceneID scene);
    // Returns the player's possessions at the beginning of that battle, or if no battle waits, the current ones.
    static Holdings holdingsBefore(Common::eSceneID scene);
    virtual void StartBattleReward() {}  // called when the server has accepted the result
    virtual void leaveWithoutResult();   // called if the server refuses the result or the response is invalid
    bool resumed(bool connected) override;
    DisconnectPolicy disconnectPolicy() const override;
    virtual int stars() const { return 0; }
    // The player gives up. Reports the defeat if the battle is still running, and returns where to go next.
    virtual BattleExit giveUp(bool /*running*/) { return {.target = Common::eReturnLobby::GoLobby}; }
    virtual BattleExit giveUpOffline() { return giveUp(true); }  // the connection was lost during the battle

    void Initialize() final;
    void FadeInEnd() override;
    void Update() override;
    void Release() override;

protected:
    bool answered = false;  // the server has responded, or no response is expected

    virtual Mode choose() = 0;
    // Hooks. Those that return bool are asked every frame until they return true.
    virtual void setUp() = 0;                      // creates both sides
    virtual Routine opening() { co_return; }       // played before the first wave
    virtual bool waveMayChange() { return true; }  // before the next wave, when all fighters are idle
    virtual void createWave(int /*wave*/) {}       // creates the wave's enemies
    virtual void entry();                          // the fighters walk in
    virtual bool arrived() { return true; }        // after the fighters have walked in
    virtual bool waveBegins() { return true; }     // before the wave's banner
    virtual bool fightBegins() { return true; }    // after the wave's banner
    virtual void turnBegins() {}                   // after the order is set and the buffs have ticked
    virtual bool beforeActions() { return true; }  // before the actions of each turn
    virtual bool winIsDue();                       // default: after the last wave, once the victory pose begins
    virtual bool lossIsDue();                      // default: as soon as MemLostProc is set
    virtual Routine win() = 0;                     // both report the result and show it
    virtual Routine lose() = 0;

    void LoadBattle();  // creates the player's side from the mode's formation
    // Creates the other side from a player's defence. `inPlace`: it doesn't walk in.
    void LoadOpponent(std::span<const CServerMatchSoldierData> places, bool inPlace = false);
    static void showAllies(bool on);
    void markResultSent();      // call after sending the result: hides the bars, and waits for the response
    void run(Routine routine);  // the routine is stopped when the battle is left
    std::vector<std::int64_t> soldiers() const;  // keys of the player's own soldiers, by place
    void fadeForeground(bool in, float seconds);

private:
    void BattleProc();
    void NextWaveProc();
    void NextWave(int wave);
    bool isWaveBannerPlaying() const;
    void startFight();
    void TeamTurn();
    void act();
    void endTurn();
    void go(Common::eBattleProc state) {
        MemLoadLv = state;
        MemBattleDelayTime = 0;
    }
    bool hasWaited(float seconds);
    bool byHand() const;
    Routine playOpening();

    Mode mode_;
    const Holdings holdingsAtStart = Holdings::current();
    float MemBuffDelayTime = 0, MemBattleDelayTime = 0;
    std::vector<Running> routines;
};
