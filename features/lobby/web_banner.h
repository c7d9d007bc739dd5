#pragma once
#include <map>
#include <string>
#include <string_view>

#include "data/player_tables.h"

// The link of a banner: a web page, or else a screen of the game.
struct WebBanner {
    static constexpr int columns = 2, rows = 4;  // size of the sheet with the pictures

    std::string WebLink;  // empty: none
    Common::eBannerLink ContentLink{};

    // Reads the web server's list, such as "[1,null,2][2,https://…,0]". The result is indexed by the banners' numbers,
    // which start at 1. Malformed entries, entries without a picture and links to anything but web pages are left out.
    static std::map<int, WebBanner> read(std::string_view list);
};
