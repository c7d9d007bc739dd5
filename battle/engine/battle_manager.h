#pragma once
#include <optional>

#include "battle/engine/turn_pace.h"
#include "battle/rules/field.h"
#include "engine/singleton.h"
#include "engine/widgets.h"

class CBattleChr;
class CMeshColor;
struct Banners;

// The running battle: the field that the rules work on, its clock and speed, and whose action comes next.
class CBattleManager : public CSingleton<CBattleManager>, public Field {
public:
    CBattleManager();
    ~CBattleManager() override;

    void Init(Common::eMapType type, bool first = false);  // the player's first battle?
    void Update();                                         // once a frame
    void Destroy();
    std::unique_ptr<Banners> banners;  // from Init to Destroy
    TurnPace pace;

    // The scene
    Ref<Object> MemMapObj;
    Ref<CMeshColor> MemMapMeshColor;
    Colour MemAmbientLight{240, 240, 240};
    bool MemVibration = true;
    bool MemInvincible = false;    // a developer's switch: the besiegers' weapons don't break
    bool MemALL_Critical = false;  // another: every blow is critical, from the next battle on

    // Speed and time
    static constexpr float BATTLE_SPEED = 1.4f, ARENA_SPEED = 2.2f;
    float MAX_SPEED = 2.2f;             // with the switch for it
    float NORMAL_SPEED = BATTLE_SPEED;  // of this battle
    float MemTimeScale = 1;             // as the player has chosen it
    void setSpeed(float speed);         // chooses, and runs at it
    void runAt(float speed);            // for a while; not as long as the battle stands still
    void resume() { runAt(MemTimeScale); }
    enum Halt { pause = 1, cutIn = 2, cutOff = 4 };
    void halt(Halt why, bool on);  // game time stands still as long as there is a reason
    float MemSecond = 0;           // real seconds of fighting

    // Automatic play, and fighting the same stage again by itself
    static bool automatic();
    bool MemMecro = false, MemNoRaidMecro = false;
    void SetMecro(bool on) { MemMecro = on; }

    // Waves
    int MemNextWave = 0;         // above 0: it is due
    bool MemBossWave = false;    // until the fight with its boss begins
    std::int64_t MemBossPK = 0;  // until its entrance has begun
    bool MemGateRun = false;
    void StartWaveEffect();
    void BuffBattle();  // the buffs that fighters begin with
    bool over() const { return MemWaveProc || MemLostProc || MemNextWave > 0; }

    // What a frame waits for
    bool IsEndAtkAni() const;          // everybody rests
    bool IsEndAtkAni_Counter() const;  // the same, but for those who wait to rise
    bool IsAction() const { return MemWaveProc || MemLostProc || !IsEndAtkAni(); }
    bool IsAction_Warfare() const { return MemWaveProc || MemLostProc || !IsEndAtkAni_Counter(); }
    bool CheckFirstHit() const;  // the next one may begin
    bool IsPassRevival() const;
    bool CheckEndAttack() const;  // somebody is acting

    // Actions: acting.cpp
    void InitAttack();     // a turn's first
    void StartAttack();    // and the friend's strike, when it was asked for
    bool AttackUpdate();   // false: the turn is over
    bool ManualAttack();   // true: the turn is over
    bool CounterAttack();  // false: there is none, or no more
    bool IsCounterAttack() const { return !MemCounterAtkList.empty(); }
    void ReserveAttack();  // starts what one of these has chosen
    bool Attack(CBattleChr& actor, Common::eAttackPage page);
    bool Skill(CBattleChr& actor);
    void FriendAttack();
    void StartWeapon(Common::eTeamType team);
    bool AttackWeapon(Common::eTeamType team);  // true: the volley is over
    bool CheckEndAttack(const Fighter& one) const { return std::ranges::count(MemEndAttackID, one.MemPkID); }

    std::int64_t MemNowAtk = 0;  // whose command is awaited; 0: nobody's
    bool awaitsCommand(std::int64_t key) const;
    void pass();                               // it lets its action go; nothing unless a command is awaited
    std::vector<std::int64_t> MemEndAttackID;  // who has had an action in this turn
    std::int64_t MemFriendUserPK = 0;          // whose soldier has come along
    int MemJoinAtkCnt = 0;
    static constexpr float MemCharSize = 1.15f;  // of who acts

    // For the result: how the soldiers have grown, in the order of the server's answer; and the arena's new standing.
    struct SoldierInfo {
        int maxLv = 0, IconImg = 0;
        std::string Name;
        std::uint32_t OldExp = 0, NewExp = 0, Rank = 0;
        std::uint32_t GapExp() const { return NewExp - OldExp; }
    };
    std::array<std::optional<SoldierInfo>, 5> MemSoldierInfo;
    void SetClearExpSoldier(std::size_t slot, SoldierInfo info) {
        if (slot < MemSoldierInfo.size()) MemSoldierInfo[slot] = std::move(info);
    }
    int MemAreaNextRank = 0, MemAreaNextScore = 0;

private:
    bool anyone(bool (*is)(const CBattleChr&)) const;
    void guide();
    void announceWave();
    void reserve(Fighter& actor, Common::eAttackPage page);
    void passOver();
    void handOver(Fighter& actor);
    void chooseFor(Fighter& actor);
    bool callFriend();
    void obey();
    void markChoice(CBattleChr& actor);

    int halts = 0;
    float speed = 1;
    float MemTimeOpenGuide = 5;
    Fighter* MemReserveATK = nullptr;
    Common::eAttackPage MemReserveATKType{};
    Ref<CBattleChr> MemDelayChr;  // whose skill is still to be presented
    bool MemWeaponCamEffc = false;
    float MemSiegeDelayTime = 0;
    int MemAtkWeaponIdx = 0;
};
inline CBattleManager& battle() { return CBattleManager::GetInst(); }
extern template class CSingleton<CBattleManager>;

// What the player has asked for on the skill panel.
class CSkillManager : public CSingleton<CSkillManager> {
public:
    struct ReserveManual {
        static constexpr int attack = 3;
        std::int64_t ChrPK = 0;
        int Action = 0;  // that, or skill 1 or 2
    };
    std::optional<ReserveManual> MemReserveManual;
    bool MemFriend = false;  // the friend's strike
};
