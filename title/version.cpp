#include "title/version.h"

#include <charconv>
#include <sstream>

#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "net/server_manager.h"

namespace {
std::string versionKey(int part) { return Assets::saveFolder().string() + "Ver" + std::to_string(part); }

// Reads a number that is followed by `stop` or by the end of the text, and removes both from the text.
template <class T>
bool readNumber(std::string_view& text, T& number, char stop) {
    const auto end = text.data() + text.size();
    const auto [next, fault] = std::from_chars(text.data(), end, number);
    if (fault != std::errc() || number < 0 || (next != end && *next != stop)) return false;
    text.remove_prefix(std::min<std::size_t>(next - text.data() + 1, text.size()));
    return true;
}

// Reads a line such as "3.0.2_towers.zip,1048576": an archive and its size in bytes. The archive is saved under this
// name, so the name must not contain a path.
bool parseArchive(std::string_view line, CVersion::PathFileData& file) {
    const auto comma = line.find(',');
    if (comma == line.npos) return false;
    file.fName = line.substr(0, comma);
    auto name = line.substr(0, comma), size = line.substr(comma + 1);
    return std::ranges::none_of(file.fName,
                                [](unsigned char c) { return c < ' ' || c == '/' || c == '\\' || c == ':'; }) &&
           readNumber(name, file.Ver[0], '.') && readNumber(name, file.Ver[1], '.') &&
           readNumber(name, file.Ver[2], '_') && readNumber(size, file.LByte, ',') && file.LByte > 0;
}
}

float CVersion::Load() {
    if (!MemWWW)
        MemWWW = Web::get(server().MemCDN +
                          "VerDir.dat?t=" + std::to_string(Clock::date().time_since_epoch().count() / 100));
    if (!MemWWW.done()) return std::min(static_cast<float>(MemWWW.progress()), 0.9f);
    const auto list = std::exchange(MemWWW, {});
    if (!list.ok()) {
        Log::note("VerDir.dat Err = {}", list.error());
        return -1;
    }
    GetVersion();
    ParsingFileVerList(list.text());
    return 1;
}

void CVersion::GetVersion() {
    for (int i = 0; i < 3; ++i) MemVer[i] = Prefs::get(versionKey(i), 0);
}

// The lines are sorted from old to new. A full package (3.0.0, 4.0.0 ...) replaces the patches before it if it is
// larger than all of them together; otherwise it is skipped.
void CVersion::ParsingFileVerList(std::string text) {
    MemPathFile.clear();
    std::int64_t bytes = 0;
    const auto installed = MemVer;
    std::replace(text.begin(), text.end(), '\r', '\n');
    std::istringstream lines(std::move(text));
    for (std::string line; std::getline(lines, line);) {
        line.erase(line.find_last_not_of(" \t") + 1);
        line.erase(0, line.find_first_not_of(" \t"));
        if (line.empty()) continue;
        PathFileData file;
        if (!parseArchive(line, file)) {
            Log::warning("VerDir.dat has an invalid line: {}", line);
            continue;
        }
        MemVer = file.Ver;
        if (file.Ver[0] > 2 && file.Ver[1] == 0 && file.Ver[2] == 0) {
            if (file.LByte <= bytes) continue;
            MemPathFile.clear();
        }
        if (file.Ver <= installed) continue;
        bytes += std::min(file.LByte, std::numeric_limits<std::int64_t>::max() - bytes);
        MemPathFile.push_back(std::move(file));
    }
}

void CVersion::SaveVersion(const Numbers& installed) {
    for (int i = 0; i < 3; ++i) Prefs::set(versionKey(i), installed[i]);
}

void CVersion::InitVersion() {
    SaveVersion({});
    Prefs::set("SelectServer", -1);
}
