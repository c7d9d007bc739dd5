#pragma once
#include <optional>

#include "battle/engine/turn_pace.h"
#include "battle/rules/field.h"
#include "engine/singleton.h"
#include "engine/widgets.h"

class CBattleChr;
class CMeshColor;
struct Banners;

// The running battle: the field that the rules work on, its clock and speed, and the next action.
class CBattleManager : public CSingleton<CBattleManager>, public Field {
public:
    CBattleManager();
    ~CBattleManager() override;

    void Init(Common::eMapType type, bool first = false);  // `first`: the player's scripted first battle
    void Update();                                         // called every frame
    void Destroy();
    std::unique_ptr<Banners> banners;  // exists from Init to Destroy
    TurnPace pace;

    // The scene
    Ref<Object> MemMapObj;
    Ref<CMeshColor> MemMapMeshColor;
    Colour MemAmbientLight{240, 240, 240};
    bool MemVibration = true;
    bool MemInvincible = false;    // a developer's switch: the besiegers' weapons can't be destroyed
    bool MemALL_Critical = false;  // a developer's switch: all hits are critical, from the next battle on

    // Speed and time
    static constexpr float BATTLE_SPEED = 1.4f, ARENA_SPEED = 2.2f;
    float MAX_SPEED = 2.2f;             // with the speed button on
    float NORMAL_SPEED = BATTLE_SPEED;  // with the speed button off
    float MemTimeScale = 1;             // the speed that the player has chosen
    void setSpeed(float speed);         // sets MemTimeScale, and runs at it
    void runAt(float speed);            // temporary speed; while the battle is halted, it takes effect later
    void resume() { runAt(MemTimeScale); }
    enum Halt {
        pause = 1,  // the pause window is open
        cutIn = 2,  // a skill is announced
        cutOff = 4  // the connection was lost, and the battle can't go on without it
    };
    void halt(Halt why, bool on);  // stops game time until no reason is left
    float MemSecond = 0;           // real seconds fought so far

    // Automatic play, and automatic repetition of a stage (MemMecro)
    static bool automatic();
    bool MemMecro = false;
    void SetMecro(bool on) { MemMecro = on; }

    // Waves
    int MemNextWave = 0;         // number of the wave that is due; 0: none
    bool MemBossWave = false;    // the wave has a boss; cleared when the fight begins
    std::int64_t MemBossPK = 0;  // key of that boss; cleared when its entrance begins
    bool MemGateRun = false;     // the besiegers run through the fallen gate; set, but not read
    void StartWaveEffect();
    void BuffBattle();  // applies the buffs that fighters start with
    bool over() const { return MemWaveProc || MemLostProc || MemNextWave > 0; }

    // Conditions that a frame waits for
    bool IsEndAtkAni() const;          // all fighters are idle, and nobody awaits revival
    bool IsEndAtkAni_Counter() const;  // all fighters are idle; some may await revival
    bool IsAction() const { return MemWaveProc || MemLostProc || !IsEndAtkAni(); }
    bool IsAction_Warfare() const { return MemWaveProc || MemLostProc || !IsEndAtkAni_Counter(); }
    bool CheckFirstHit() const;  // the next action may begin
    bool IsPassRevival() const;  // a fallen fighter awaits revival

    // Actions (acting.cpp)
    void InitAttack();     // resets the actions at the start of a turn
    void StartAttack();    // starts the friend's attack if the player has asked for it
    bool AttackUpdate();   // automatic play; false: the turn is over
    bool ManualAttack();   // play by hand; true: the turn is over
    bool CounterAttack();  // false: there is no counter-attack (any more)
    bool IsCounterAttack() const { return !MemCounterAtkList.empty(); }
    void ReserveAttack();  // starts the action that was chosen
    bool Attack(CBattleChr& actor, Common::eAttackPage page);
    bool Skill(CBattleChr& actor);
    void FriendAttack();
    void StartWeapon(Common::eTeamType team);
    bool AttackWeapon(Common::eTeamType team);  // true: the volley is over

    std::int64_t MemNowAtk = 0;  // key of the soldier that awaits a command; 0: none
    bool awaitsCommand(std::int64_t key) const;
    void pass();                                 // skips that soldier's action; does nothing if no command is awaited
    std::vector<std::int64_t> MemEndAttackID;    // keys of those whose action in this turn has been chosen or skipped
    std::int64_t MemFriendUserPK = 0;            // key of the friend whose soldier has joined the battle
    int MemJoinAtkCnt = 0;                       // number of follow-up attacks
    static constexpr float MemCharSize = 1.15f;  // scale of the acting fighter

    // For the result windows: how the soldiers have grown, in the order of the server's response, and the new rank and
    // score in the arena.
    struct SoldierInfo {
        int maxLv = 0, IconImg = 0;
        std::string Name;
        std::uint32_t OldExp = 0, NewExp = 0, Rank = 0;
        bool fallen = false;
        std::uint32_t GapExp() const { return NewExp - OldExp; }
    };
    std::array<std::optional<SoldierInfo>, 5> MemSoldierInfo;
    void SetClearExpSoldier(std::size_t slot, SoldierInfo info) {
        if (slot < MemSoldierInfo.size()) MemSoldierInfo[slot] = std::move(info);
    }
    int MemAreaNextRank = 0, MemAreaNextScore = 0;

    // Not called by the game:
    bool CheckEndAttack() const;  // a fighter is acting
    // Returns whether this fighter's action in this turn has been chosen or skipped.
    bool CheckEndAttack(const Fighter& one) const { return std::ranges::count(MemEndAttackID, one.MemPkID); }
    bool MemNoRaidMecro = false;

private:
    bool anyone(bool (*is)(const CBattleChr&)) const;
    void updateGuide();
    void requestNextWave();
    void reserve(Fighter& actor, Common::eAttackPage page);
    void skipAction();
    void endChoice(Fighter& actor);
    void chooseAction(Fighter& actor);
    bool callFriend();
    void executeCommand();
    void showMarkers(CBattleChr& actor);

    int halts = 0;
    float speed = 1;
    float MemTimeOpenGuide = 5;
    Fighter* MemReserveATK = nullptr;
    Common::eAttackPage MemReserveATKType{};
    Ref<CBattleChr> MemDelayChr;  // caster whose skill still has to be presented
    bool MemWeaponCamEffc = false;
    float MemSiegeDelayTime = 0;
    int MemAtkWeaponIdx = 0;
};
inline CBattleManager& battle() { return CBattleManager::GetInst(); }
extern template class CSingleton<CBattleManager>;

// The command that the player has given on the skill panel.
class CSkillManager : public CSingleton<CSkillManager> {
public:
    struct ReserveManual {
        static constexpr int attack = 3;
        std::int64_t ChrPK = 0;
        int Action = 0;  // `attack`, or skill 1 or 2
    };
    std::optional<ReserveManual> MemReserveManual;
    bool MemFriend = false;  // the friend's soldier is to attack
};
