// The clips that figures share: content/clips/soldier.txt is built in as "clips/soldier".
#include "engine/clips.h"

#include "tools/pack/pack.h"

void packClips(const path& content, Bundles& bundles) {
    if (!exists(content / "clips")) return;
    for (auto& file : std::filesystem::directory_iterator(content / "clips")) {
        auto text = readFile(file.path());
        for (auto& fault : Clips::read(text).faults) complain(file.path(), fault.line, fault.reason);
        bundles.add("builtin", "clips/" + file.path().stem().string() + ".clips", std::move(text));
    }
}
