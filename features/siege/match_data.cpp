#include "features/siege/match_data.h"

#include "ui/window_manager.h"

void CMatchData::SaveTownDefFormationServer() {
    if (!windows().isOpen("CGUIMatchFormationDefence")) windows().OpenWindow("CGUIMatchMain");
}
