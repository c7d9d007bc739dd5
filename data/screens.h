#pragma once
#include <string_view>

namespace Common {
// The scenes of the game, by their number in the list of scenes.
enum class eSceneID {
    Frame_Intro,
    Frame_Path,
    Frame_Title,
    Frame_Lobby,
    Frame_Load,
    Frame_Battle,
    Frame_Town_0,
    Frame_Warfare,
    Frame_Arena,
    Frame_Raid,
    Frame_GuildBattle,
    Frame_BurningCrusade,
    Frame_ALL  // windows that every scene has
};
inline constexpr std::string_view sceneNames[] = {
    "Frame_Intro",  "Frame_Path",    "Frame_Title", "Frame_Lobby", "Frame_Load",        "Frame_Battle",
    "Frame_Town_0", "Frame_Warfare", "Frame_Arena", "Frame_Raid",  "Frame_GuildBattle", "Frame_BurningCrusade"};

enum class eWinType {
    Window,        // stacked: the newest one shows
    Popup,         // over the windows
    ClonPopup,     // a popup that can be open several times
    SingletonWin,  // survives scene changes
    BackGroundWin  // part of the scene's own screen; survives scene changes, never closed by name
};

// The sides of the screen that a window can be held to.
enum class eSide { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center };

// What the lobby opens by itself when the player comes back to it.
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

// The tabs of the soldiers' training.
enum class eSoldierUpgradeState { None = -1, Reinforcement, Evolution, Combine, Transcendence };
}
