#pragma once
#include "engine/object.h"
#include "features/arena/arena_data_manager.h"

// The data that "CGUIArenaUserInfoPopup" is opened with.
struct CArenaPopupData {
    std::optional<CArenaMatchData> SelectData{};
    OnClick ButtonDelegate{};
    std::string ButtonTxt{};
    bool BlockState = false;  // the button is disabled
};
