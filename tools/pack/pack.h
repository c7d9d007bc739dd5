#pragma once
#include <map>
#include <set>

#include "tools/pack/files.h"

// The files to write. A bundle has a name such as "builtin" or "Data/xlsdata". Its entries are assets with their
// extension: "FriendBase.bytes". Entries of the bundle "" become separate files. That is for music, which the game
// would otherwise load when it starts.
class Bundles {
public:
    void add(const std::string& bundle, const std::string& entry, std::string bytes);
    void write(const path& target) const;

private:
    std::map<std::string, std::map<std::string, std::string>> bundles_;
};

// Each kind of content has a file of its own in this folder.
void packTables(const path& source, Bundles& bundles);
std::set<int> packTexts(const path& source, Bundles& bundles);  // returns the ids of all texts in content/texts/
void packLayouts(const path& source, const std::set<int>& texts, Bundles& bundles);
void packServer(const path& source, Bundles& bundles);
void packClips(const path& source, Bundles& bundles);
void packWeb(const path& source, const path& target);     // after the bundles were written
void packMovies(const path& source, const path& target);  // after the bundles were written
