// Layouts and what stands beside them: clips, pictures, sounds, plain bytes.
//   content/ui/<template>.txt                     the bundle "UI/<template>", as do effects, maps, stages, characters;
//                                                 files of one name, or below one folder, share their bundle
//   content/scenes/*, content/resources/**        built in: "scenes/lobby", "HollinPrefabs/mainbg"
//   content/server/*                              the bundle "server", as plain bytes: for the stand-in server
//   content/look.txt, art.txt, backgrounds/*.txt  built in, as plain bytes, as is build_setting.txt
//   content/include/*.txt                         taken into other layouts by "include <name>"
#include <algorithm>
#include <regex>
#include <sstream>

#include "engine/art.h"
#include "engine/layout.h"
#include "engine/letters.h"
#include "tools/pack/pack.h"

namespace {
const std::regex clipsNamed(R"(^(?:[^"]|"[^"]*")* clips +(\S+))");  // outside of quotes

// A layout with all that it includes, and where each of its lines comes from.
struct Source {
    std::string text;
    std::vector<std::pair<path, int>> lines;

    void take(const path& content, const path& file, const std::string& indent = "", int depth = 0) {
        std::istringstream all(readFile(file));
        std::string line;
        for (int number = 1; std::getline(all, line); ++number) {
            std::istringstream words(line);
            std::string word, name;
            if (words >> word >> name && word == "include") {
                const auto included = content / "include" / (name + ".txt");
                if (depth > 8 || !exists(included))
                    complain(file, number, (depth > 8 ? "includes itself: " : "there is no ") + included.string());
                else
                    take(content, included, indent + line.substr(0, line.find('i')), depth + 1);
                continue;
            }
            if (std::smatch clips; word[0] != '#' && std::regex_search(line, clips, clipsNamed) &&
                                   !exists(content / "clips" / (clips.str(1) + ".txt")))
                complain(file, number, "there are no clips " + clips.str(1));
            text += indent + line + '\n';
            lines.emplace_back(file, number);
        }
    }
};

std::string layout(const path& content, const path& file) {
    Source source;
    source.take(content, file);
    for (auto& fault : Layout::read(file.stem().string(), source.text).faults)
        complain(source.lines[fault.line - 1].first, source.lines[fault.line - 1].second, fault.reason);
    return source.text;
}

std::vector<path> files(const path& folder) {
    std::vector<path> all;
    if (exists(folder))
        for (auto& file : std::filesystem::recursive_directory_iterator(folder))
            if (file.is_regular_file()) all.push_back(file.path());
    std::sort(all.begin(), all.end());
    return all;
}

void checkArt(const path& content) {
    const auto tell = [](const path& file, const std::vector<Layout::Fault>& faults) {
        for (auto& fault : faults) complain(file, fault.line, fault.reason);
    };
    std::vector<Layout::Fault> faults;
    auto known = Look::check(readFile(content / "look.txt"), faults);
    tell(content / "look.txt", faults);
    for (auto& file : files(content / "backgrounds")) {
        known.push_back(file.stem().string());
        tell(file, Art::checkBackground(readFile(file)));
    }
    tell(content / "art.txt", Art::checkNames(readFile(content / "art.txt"), known));
}
}

void packLayouts(const path& content, Bundles& bundles) {
    const auto add = [&](const std::string& bundle, path name, const path& file) {
        const bool isLayout = file.extension() == ".txt";
        name.replace_extension(isLayout ? ".layout" : file.extension());
        bundles.add(bundle, name.generic_string(), isLayout ? layout(content, file) : readFile(file));
    };
    const std::pair<const char*, std::string> folders[] = {{"ui", "UI/"},
                                                           {"effects", "Effect/"},
                                                           {"maps", "Map/"},
                                                           {"stages", "DungeonUI/"},
                                                           {"characters", "Charactor/"}};
    for (auto& [folder, target] : folders)
        for (auto& file : files(content / folder)) {
            const auto name = file.lexically_relative(content / folder);
            add(target + lower(name.begin()->stem().string()), lower(name.filename().string()), file);
        }
    for (auto& file : files(content / "scenes")) add("builtin", file.lexically_relative(content), file);
    for (auto& file : files(content / "resources"))
        add("builtin", file.lexically_relative(content / "resources"), file);

    checkArt(content);
    for (auto& file : files(content / "server"))
        bundles.add("server", file.filename().string() + ".bytes", readFile(file));

    auto plain = files(content / "backgrounds");
    for (auto& name : {"look.txt", "art.txt", "build_setting.txt"})
        if (exists(content / name)) plain.push_back(content / name);
    for (auto& file : plain)
        bundles.add("builtin", file.lexically_relative(content).replace_extension(".bytes").generic_string(),
                    readFile(file));
}
