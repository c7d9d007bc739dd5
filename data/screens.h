#pragma once
#include <string_view>

namespace Common {
// The game's scenes, in the order of the list that World::scenes() receives.
enum class eSceneID {
    Frame_Intro,
    Frame_Path,  // downloads patches
    Frame_Title,
    Frame_Lobby,
    Frame_Load,     // the loading screen before a battle or the town
    Frame_Battle,   // stages
    Frame_Town_0,   // the guild's town
    Frame_Warfare,  // sieges
    Frame_Arena,
    Frame_Raid,
    Frame_GuildBattle,
    Frame_BurningCrusade,
    Frame_ALL  // for windows that are available in every scene
};
inline constexpr std::string_view sceneNames[] = {
    "Frame_Intro",  "Frame_Path",    "Frame_Title", "Frame_Lobby", "Frame_Load",        "Frame_Battle",
    "Frame_Town_0", "Frame_Warfare", "Frame_Arena", "Frame_Raid",  "Frame_GuildBattle", "Frame_BurningCrusade"};

enum class eWinType {
    Window,        // stacked: only the newest one is visible
    Popup,         // above the windows
    ClonPopup,     // a popup that can be open several times
    SingletonWin,  // survives scene changes
    BackGroundWin  // part of the scene's own screen; survives scene changes, never closed by name
};

// Sides of the screen to which a window can be anchored.
enum class eSide { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center };

// The screen that the lobby opens when the player returns to it.
enum class eReturnLobby {
    None,
    NextStage,
    GoLobby,
    StageSelect,
    NowStage,
    NowStageWeek,
    GoLobbyLose,
    StageSelectLose,
    NowStageLose,
    DestinyTower,
    GoWarfare,
    GoArena,
    GoWeek,
    GoSoldierGrow,
    GoItemInven,
    GoFriend,
    GoQuest,
    GoSoldierInven,
    GoShop,
    GoFormation,
    GoItemUpgrade,
    GoItemRankUp,
    GoItemMix,
    AutoWeek,
    AutoBattle,
    HellNowStage,
    HellStageSelect,
    QuestNavi,
    EventDun,
    GoGuild,
    GoRaid
};

// The tabs of the soldiers' upgrade window (CGUISoldierUpgrade).
enum class eSoldierUpgradeState { None = -1, Reinforcement, Evolution, Combine, Transcendence };
}
