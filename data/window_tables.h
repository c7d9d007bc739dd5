#pragma once
#include "data/store.h"

namespace Common {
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
    Frame_ALL
};

// Stacked, over everything, copied for each use, kept across scenes, and always there.
enum class eWinType { Window, Popup, ClonPopup, SingletonWin, BackGroundWin };
}

// A window that a scene creates.
struct UIXLSList {
    Common::eSceneID Scene{};
    std::string_view ClassName;
    std::string_view AssetName;
    std::int32_t CamPos = 0;
    std::int32_t GridSide = 0;  // bottom-left, then clockwise to bottom; 8 is the centre
    Common::eWinType WinType{};
    bool bUpdate = false;
};
void columns(Columns& c, const UIXLSList& r);

// The text of a fixed label of a window.
struct UIXLSLableString {
    std::string_view ClassName;
    std::string_view UIPath;
    std::int32_t Index = 0;
};
void columns(Columns& c, const UIXLSLableString& r);

// What the player reads when the server refuses.
struct CErrorCodeStringData {
    std::int32_t Code = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CErrorCodeStringData& r);

struct WindowTables {
    WindowTables();
    Groups<&UIXLSList::Scene> MemUIXLSList;
    Groups<&UIXLSLableString::ClassName> MemUIXLSLableStr;
    FirstRow<&CErrorCodeStringData::Code> MemServerErrorData;
};
