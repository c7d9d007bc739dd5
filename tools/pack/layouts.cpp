// Packs layouts and the files beside them: clips, pictures, sounds, plain bytes.
//   content/ui/<template>.txt                     the bundle "UI/<template>"; effects/, maps/, stages/ and characters/
//                                                 likewise; files with one name, or below one folder, share a bundle
//   content/scenes/*, content/resources/**        built in: "scenes/lobby", "Prefab/Banner"
//   content/look.txt, art.txt, build_setting.txt  built in, as plain bytes, as are backgrounds/, figures/ and things/
//   content/include/*.txt                         inserted into other layouts by "include <name>"
//   content/inks.txt                              the colours that layouts refer to by name
#include <fmt/format.h>

#include <algorithm>
#include <iterator>
#include <numeric>
#include <regex>
#include <sstream>

#include "data/tables.h"
#include "engine/art.h"
#include "engine/layout.h"
#include "engine/letters.h"
#include "tools/pack/rows.h"

namespace {
const std::regex clipsNamed(R"(^(?:[^"]|"[^"]*")* clips +(\S+))");  // outside of quotes
const std::regex iconsNamed(R"(\+UIImagesIcon=(\S+))");

// The names that a layout may use.
struct KnownNames {
    std::set<int> texts;
    std::set<std::string> pictures;
    std::map<std::string, std::string> inks;
};

struct Line {
    std::string text;
    path file;
    int number;
};
using Lines = std::vector<Line>;
using Words = std::vector<std::string>;

Lines readLines(const path& file) {
    Lines lines;
    std::istringstream all(readFile(file));
    for (std::string text; std::getline(all, text);) lines.push_back({text, file, int(lines.size()) + 1});
    return lines;
}

Words splitWords(const std::string& text) {
    std::istringstream all(text);
    return {std::istream_iterator<std::string>(all), {}};
}

// A layout with its includes inserted, and the origin of each of its lines.
struct Source {
    std::string text;
    Lines lines;

    // `arguments` has the values of $0, $1 and so on.
    void append(const path& content, const Lines& from, const Words& arguments, const std::string& indent = "",
                int depth = 0) {
        for (auto line : from) {
            for (std::size_t i = 0; i < arguments.size(); ++i)
                for (std::size_t at = 0; (at = line.text.find("$" + std::to_string(i), at)) != line.text.npos;) {
                    line.text.replace(at, 2, arguments[i]);
                    at += arguments[i].size();
                }
            auto words = splitWords(line.text);
            if (words.size() > 1 && words[0] == "include") {
                const auto included = content / "include" / (words[1] + ".txt");
                words.erase(words.begin());
                words[0] = arguments[0];
                if (depth > 8 || !exists(included))
                    reportError(
                        line.file, line.number,
                        depth > 8 ? included.string() + " includes itself" : "there is no " + included.string());
                else
                    append(content, readLines(included), words, indent + line.text.substr(0, line.text.find('i')),
                           depth + 1);
                continue;
            }
            if (std::smatch clips;
                !words.empty() && words[0][0] != '#' && line.text.find(" clips ") != line.text.npos &&
                std::regex_search(line.text, clips, clipsNamed) && !exists(content / "clips" / (clips.str(1) + ".txt")))
                reportError(line.file, line.number, fmt::format("there is no file clips/{}.txt", clips.str(1)));
            text += indent + line.text + '\n';
            lines.push_back(std::move(line));
        }
    }
};

// Returns how many letters must be inserted, deleted or changed to turn one word into the other.
std::size_t distance(const std::string& from, const std::string& to) {
    std::vector<std::size_t> row(to.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (char letter : from)
        for (std::size_t i = 1, before = row[0]++; i < row.size(); ++i)
            before = std::exchange(row[i], std::min({row[i] + 1, row[i - 1] + 1, before + (letter != to[i - 1])}));
    return row.back();
}

std::string missingPictureReason(const std::string& name, const KnownNames& known) {
    if (std::isdigit(static_cast<unsigned char>(name[0])))
        return fmt::format("there is no icon {}: add the number to art.txt", name);
    const auto words = Layout::words();
    auto all = words;
    all.insert(all.end(), known.pictures.begin(), known.pictures.end());
    const auto nearest = std::ranges::min(all, {}, [&](auto& one) { return distance(name, one); });
    return fmt::format(
        "\"{}\" is neither a keyword nor a picture.{}\n  Keywords: {}\n  Pictures: emoji, the names in look.txt and "
        "art.txt, and the files in figures/, things/ and backgrounds/",
        name, distance(name, nearest) <= 2 ? " Did you mean \"" + nearest + "\"?" : "", fmt::join(words, " "));
}

// Adds the pictures that a UIImagesIcon switches between.
void addIcons(const std::string& text, Layout& layout) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::smatch icons;
        if (line.find('+') == line.npos || line[line.find_first_not_of(' ')] == '#' ||
            !std::regex_search(line, icons, iconsNamed))
            continue;
        std::istringstream names(icons.str(1));
        for (std::string name; std::getline(names, name, ',');)
            if (!name.empty() && name != "cycles") layout.pictures.emplace_back(number, name);
    }
}

std::map<std::string, std::string> readInks(const path& content) {
    static const std::regex form(R"(([a-z_]+) +([0-9A-F]{6}))");
    std::map<std::string, std::string> inks;
    for (auto& line : readLines(content / "inks.txt"))
        if (std::smatch ink; std::regex_match(line.text, ink, form))
            inks.emplace("#" + ink.str(1), "#" + ink.str(2));
        else if (!line.text.empty() && line.text[0] != '#')
            reportError(line.file, line.number,
                        fmt::format("\"{}\" must be a name and a colour, as in \"gold FFE29A\"", line.text));
    return inks;
}

void replaceInks(std::string& text, const std::map<std::string, std::string>& inks) {
    for (std::size_t at = 0; (at = text.find(" #", at) + 1) != 0;) {
        const auto length = text.find_first_of(" \n", at) - at;
        if (const auto ink = inks.find(text.substr(at, length)); ink != inks.end())
            text.replace(at, length, ink->second);
    }
}

std::string expandLayout(const path& content, const std::string& title, const Lines& lines, const KnownNames& known) {
    Source source;
    source.append(content, lines, {title});
    replaceInks(source.text, known.inks);
    auto read = Layout::read(title, source.text);
    addIcons(source.text, read);
    for (auto& [line, name] : std::set(read.pictures.begin(), read.pictures.end()))
        if (!known.pictures.contains(name.substr(0, name.find('/'))) && !Art::isEmoji(name))
            read.faults.push_back({line, missingPictureReason(name, known)});
    for (auto& [line, id] : std::set(read.texts.begin(), read.texts.end()))
        if (!known.texts.contains(id))
            read.faults.push_back({line, fmt::format("no file in texts/ contains the text {}", id)});
    for (auto& fault : read.faults)
        reportError(source.lines[fault.line - 1].file, source.lines[fault.line - 1].number, fault.reason);
    return source.text;
}

// Reads "a,b" or "3011..3014".
Words templateNames(const std::string& word) {
    Words names;
    static const std::regex range(R"((\d{1,8})\.\.(\d{1,8}))");
    std::istringstream all(word);
    for (std::string name; std::getline(all, name, ',');)
        if (std::smatch ends; std::regex_match(name, ends, range))
            for (int i = std::stoi(ends[1]); i <= std::stoi(ends[2]); ++i) names.push_back(std::to_string(i));
        else
            names.push_back(name);
    return names;
}

// Returns the templates of a file, each of which starts with "template"; none if the file is a single layout.
std::vector<std::pair<Words, Lines>> readTemplates(const path& file) {
    std::vector<std::pair<Words, Lines>> all;
    for (auto& line : readLines(file)) {
        const auto words = splitWords(line.text);
        if (words.size() > 1 && line.text.starts_with("template ")) {
            all.push_back({templateNames(words[1]), {}});
            if (words.size() == 2) continue;
            line.text = "include" + line.text.substr(line.text.find(words[1], words[0].size()) + words[1].size());
        }
        if (!all.empty()) all.back().second.push_back(line);
    }
    return all;
}

// Checks all pictures, and returns the names that can be used.
std::set<std::string> checkArt(const path& content) {
    const auto reportAll = [](const path& file, const std::vector<Layout::Fault>& faults) {
        for (auto& fault : faults) reportError(file, fault.line, fault.reason);
    };
    std::vector<Layout::Fault> faults;
    auto known = Look::check(readFile(content / "look.txt"), faults);
    reportAll(content / "look.txt", faults);
    for (auto& file : files(content / "backgrounds")) {
        known.push_back(file.stem().string());
        reportAll(file, Art::checkBackground(readFile(file)));
    }
    for (auto* folder : {"figures", "things"})
        for (auto& file : files(content / folder)) {
            reportAll(file, Figure::check(readFile(file)));
            if (std::ranges::find(known, file.stem().string()) != known.end())
                reportError(file, 1, "another picture has the same name: rename one of them");
            known.push_back(file.stem().string());
        }
    reportAll(content / "art.txt", Art::checkNames(readFile(content / "art.txt"), known));

    for (auto& [name, shown] : Art::names(readFile(content / "art.txt"))) {
        if (std::filesystem::exists(content / "backgrounds" / (name + ".txt")))
            reportError(
                content / "art.txt", 1,
                fmt::format("\"{}\" is also a background, which couldn't be shown in other colours any more: choose "
                            "another name",
                            name));
        known.push_back(name);
    }
    for (auto& file : files(content))
        if (file.extension() == ".png") known.push_back(file.stem().string());
    return {known.begin(), known.end()};
}

// Checks that each window has its layout, and each of its fixed labels a text.
void checkWindows(const path& content, const KnownNames& known) {
    std::set<std::string> layouts;
    for (auto* folder : {"ui", "resources"})
        for (auto& file : files(content / folder)) {
            layouts.insert(lower(file.stem().string()));
            if (file.extension() != ".txt") continue;
            for (auto& [names, lines] : readTemplates(file))
                for (auto& name : names) layouts.insert(lower(name));
        }

    const auto checkRows = [&](const char* table, const auto& store, auto fault) {
        const auto file = content / "tables" / table;
        const auto sourceRows = readRows(file, store.layout()).rows;
        if (std::ssize(sourceRows) != std::distance(store.begin(), store.end())) return;  // already reported
        for (auto source = sourceRows.begin(); auto& row : store) {
            if (const std::string reason = fault(row); !reason.empty()) reportError(file, source->line, reason);
            ++source;
        }
    };
    checkRows("UIManager.txt", tables().MemUIXLSList, [&](auto& row) {
        const auto name = lower(std::string(row.AssetName));
        return layouts.contains(name) ? "" : fmt::format("the window has no layout: there is no ui/{}.txt", name);
    });
    checkRows("UILabelString.txt", tables().MemUIXLSLableStr, [&](auto& row) {
        return known.texts.contains(row.Index) ? "" : fmt::format("no file in texts/ contains the text {}", row.Index);
    });
}
}

void packLayouts(const path& content, const std::set<int>& texts, Bundles& bundles) {
    const KnownNames known{texts, checkArt(content), readInks(content)};
    checkWindows(content, known);
    const auto add = [&](const std::string& bundle, path name, const path& file) {
        const bool isLayout = file.extension() == ".txt";
        name.replace_extension(isLayout ? ".layout" : file.extension());
        bundles.add(bundle, name.generic_string(),
                    isLayout ? expandLayout(content, file.stem(), readLines(file), known) : readFile(file));
    };
    const std::pair<const char*, std::string> folders[] = {{"ui", "UI/"},
                                                           {"effects", "Effect/"},
                                                           {"maps", "Map/"},
                                                           {"stages", "DungeonUI/"},
                                                           {"characters", "Charactor/"}};
    for (auto& [folder, target] : folders)
        for (auto& file : files(content / folder)) {
            const auto name = file.lexically_relative(content / folder);
            const auto templates = file.extension() == ".txt" ? readTemplates(file) : decltype(readTemplates(file)){};
            for (auto& [names, lines] : templates)
                for (auto& one : names)
                    bundles.add(target + lower(one), lower(one) + ".layout", expandLayout(content, one, lines, known));
            if (templates.empty())
                add(target + lower(name.begin()->stem().string()), lower(name.filename().string()), file);
        }
    for (auto& file : files(content / "scenes")) add("builtin", file.lexically_relative(content), file);
    for (auto& file : files(content / "resources"))
        add("builtin", file.lexically_relative(content / "resources"), file);

    auto plain = files(content / "backgrounds");
    for (auto* folder : {"figures", "things"})
        for (auto& file : files(content / folder)) plain.push_back(file);
    for (auto& name : {"look.txt", "art.txt", "build_setting.txt"})
        if (exists(content / name)) plain.push_back(content / name);
    for (auto& file : plain)
        bundles.add("builtin", file.lexically_relative(content).replace_extension(".bytes").generic_string(),
                    readFile(file));
}
