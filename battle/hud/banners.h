#pragma once
#include "battle/hud/defeat.h"
#include "engine/object.h"

// A banner that is created for each showing. IsPlay() destroys it after its end.
class SpawnedBanner {
public:
    explicit SpawnedBanner(const char* effect) : effect(effect) {}
    void Play();
    bool IsPlay() const;

private:
    const char* effect;
    Ref<Object> shown;
};

// Banners for the beginning of a battle, a wave or a turn.
struct CBMBattleStart {
    SpawnedBanner playerTurn{"cfx-turn_01"};
    void PlayPlayerTurn() { playerTurn.Play(); }  // called before the turn is counted
    bool IsTeamTurnEffect() const { return enemyTurn.IsPlay() || playerTurn.IsPlay(); }
    bool IsWaveEffect() const { return battleStart.IsPlay() || siegeStart.IsPlay(); }

    // Not used by the game:
    SpawnedBanner battleStart{"cfx-turn_01"}, offensiveTurn{"hui-offensiveturn01"}, enemyTurn{"hui-enemyturn01"},
        deffensiveTurn{"hui-deffensiveturn01"}, siegeStart{"hui-battle-start-new01"}, runGate{"sfx-enemyappear"};
    void PlayBattleStart();  // does nothing in a siege
};

// A banner that stays in the scene, and is hidden between its showings.
class ResidentBanner {
public:
    struct Kind {
        const Object* (*layout)();
        float seconds = 0;  // of game time; 0: until its clip ends
    };
    bool MemIsPlay = false;
    void Update();
    void End();

protected:
    explicit ResidentBanner(const Kind& kind) : kind(kind) {}
    void begin();
    void write(std::string_view label, std::string_view text);
    bool staysVisible = false;  // after its time

private:
    Kind kind;
    Ref<Object> MemAniObj;
    float MemTime = 0;
};

// Announces the wave's boss by name.
struct CBMBossAppear : ResidentBanner {
    CBMBossAppear();
    void Play();
};

struct CBMBattleWin : ResidentBanner {
    CBMBattleWin();
    void Play();
};

// Not used by the game: shows a skill's name.
struct CBMBattleSkill : ResidentBanner {
    CBMBattleSkill();
    void Play(int battleType, std::string_view name);  // type 1 remains visible
};

// All banners of one battle.
struct Banners {
    CBMBattleStart MemBattleStart;
    CBMBossAppear MemBossAppear;
    CBMBattleLose MemLostBattle;
    CBMBattleWin MemWinBattle;
    CBMBattleSkill MemBattleSkill;

    void Update() {
        MemWinBattle.Update();
        MemLostBattle.Update();
        MemBossAppear.Update();
        MemBattleSkill.Update();
    }
};
