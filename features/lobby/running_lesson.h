#pragma once

namespace Common {
// The lessons, which teach the player on the game's own screens. The first ones, up to ItemEquip, follow each other.
enum class eTutorial {
    None,
    Start = 2,
    DungeonStage = 4,
    SoldierFormation_One,
    Battle,
    SoldierFormation_Two = 8,
    SoldierFormation_FriendSummon,
    Battle_FriendSummon,
    Battle_SoldierUpGrade,
    Auto_BattleReady,
    Auto_Battle,
    ItemEquip,
    HellDungeon = 16,
    InfinityTower,
    TownAdmission,
    Town,
    Siege,
    Arena,
    WeekDun,
    SoldierEvolution,
    SoldierUpGrade,
    SoldierCombine,
    SoldierTranscendence,
    Quest,
    SiegeReady,
    ItemEnchant,
    ItemRankUp,
    ItemMix
};
}

// State of the running lesson that the game's screens need.
struct RunningLesson {
    using eTutorial = Common::eTutorial;

    eTutorial MemTutorialState = eTutorial::None;  // the lesson that runs, or that waits for the scene with its screen
    bool inLesson() const { return MemTutorialState != eTutorial::None; }

    // True while the first lessons use a made-up player. The server isn't asked about the real one then, and the
    // lessons provide all data that they need. The real player is restored at their end.
    bool MemBattleTutorialEnd = false;
};
inline RunningLesson runningLesson;
