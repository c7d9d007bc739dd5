// Packs the clips that layouts refer to by name: content/clips/soldier.txt is built in as "clips/soldier".
#include "engine/clips.h"

#include "tools/pack/pack.h"

void packClips(const path& content, Bundles& bundles) {
    for (auto& file : files(content / "clips")) {
        auto text = readFile(file);
        for (auto& fault : Clips::read(text).faults) reportError(file, fault.line, fault.reason);
        bundles.add("builtin", "clips/" + file.stem().string() + ".clips", std::move(text));
    }
}
