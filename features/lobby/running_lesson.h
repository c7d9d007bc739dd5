#pragma once

namespace Common {
// The lessons on the screens. The first ones, up to ItemEquip, follow each other.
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

// What the screens know of the lessons on them.
struct RunningLesson {
    using eTutorial = Common::eTutorial;

    eTutorial MemTutorialState = eTutorial::None;  // it runs, or waits for the scene that has its screen
    bool inLesson() const { return MemTutorialState != eTutorial::None; }

    // The first lessons may be played by a player who is only made up: then nobody asks the server for the real one,
    // and they lend what they need. Their end brings the real player back.
    bool MemBattleTutorialEnd = false;
};
inline RunningLesson runningLesson;
