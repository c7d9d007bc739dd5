#pragma once
#include <map>
#include <set>

#include "tools/pack/files.h"

// The files that will be written. A bundle is "Folder/name", an asset an entry with its ending: "FriendBase.bytes".
// What belongs to no bundle, "", is a file of its own: music, which the game's start would otherwise read.
class Bundles {
public:
    void add(const std::string& bundle, const std::string& entry, std::string bytes);
    void write(const path& target) const;

private:
    std::map<std::string, std::map<std::string, std::string>> bundles_;
};

// Each kind of content stands in a file of its own beside this one.
void packTables(const path& source, Bundles& bundles);
std::set<int> packTexts(const path& source, Bundles& bundles);  // gives the numbers that have a text
void packLayouts(const path& source, const std::set<int>& texts, Bundles& bundles);
void packServer(const path& source, Bundles& bundles);
void packClips(const path& source, Bundles& bundles);
void packWeb(const path& source, const path& target);     // once the bundles are written
void packMovies(const path& source, const path& target);  // likewise
