#pragma once
#include "data/screens.h"

// The windows that make up the lobby, in the order in which they open.
struct LobbyWindow {
    const char *ClassName, *AssetName;
    int CamIndex;
    Common::eSide Side;
};
inline constexpr LobbyWindow lobbyWindows[] = {
    {"CLobbyUI_TopRight", "LobbyUI_TopRight", 8, Common::eSide::TopRight},
    {"CLobbyUI_TopLeft", "LobbyUI_TopLeft", 8, Common::eSide::TopLeft},
    {"CLobbyUI_StatusWin", "LobbyUI_StatusWin", 8, Common::eSide::Top},
    {"CLobbyUI_BottomRight", "LobbyUI_BottomRight", 8, Common::eSide::BottomRight},
    {"CLobbyUI_BottomLeft", "LobbyUI_BottomLeft", 8, Common::eSide::BottomLeft},
    {"CUILobbyBGUI", "LobbyBGUI", 9, Common::eSide::Center},
};
