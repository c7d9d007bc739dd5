#pragma once
#include <map>
#include <string>
#include <string_view>

#include "data/player_tables.h"

// Where a banner leads: to a page of the web, or else to a screen of the game.
struct WebBanner {
    static constexpr int columns = 2, rows = 4;  // of the sheet that holds their pictures

    std::string WebLink;  // empty: none
    Common::eBannerLink ContentLink{};

    // The web server's list, "[1,null,2][2,https://…,0]", by the banners' numbers from 1. What makes no sense, has no
    // picture or leads anywhere but to the web is left out.
    static std::map<int, WebBanner> read(std::string_view list);
};
