#include "app/unzip.h"

#include <zip.h>

#include <fstream>
#include <memory>

#include "engine/disk.h"
#include "engine/log.h"

namespace fs = std::filesystem;

namespace {
constexpr auto temporaryFolder = ".unpacked";  // holds the files until all are unpacked

bool staysInside(const fs::path& name) {
    return !name.empty() && name.is_relative() && std::find(name.begin(), name.end(), "..") == name.end() &&
           name.string().find_first_of("\\:") == std::string::npos;
}

// The player's account, settings and formations are in the same folder, as is the data of the stand-in server: an
// archive must not replace them.
bool isPlayerData(const fs::path& name) {
    const auto first = name.lexically_normal().begin()->string();
    return first == "server" || first.starts_with("AccountData.") || first.starts_with("preferences.") ||
           first.starts_with("Formation");
}

// Hidden files, which some systems add to archives, are skipped. They could be harmful: if --data names the player's
// home folder, a file such as .profile would run at the next login.
bool isHidden(const fs::path& name) { return ("/" + name.lexically_normal().string()).find("/.") != std::string::npos; }

bool isLink(zip_t* archive, zip_uint64_t file) {
    zip_uint8_t system = 0;
    zip_uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, file, 0, &system, &attributes);
    return system == ZIP_OPSYS_UNIX && (attributes >> 16 & 0170000) == 0120000;
}

bool write(zip_t* archive, zip_uint64_t file, const fs::path& to, std::int64_t& bytesLeft,
           const std::stop_token& stop) {
    const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> from(zip_fopen_index(archive, file, 0), zip_fclose);
    fs::create_directories(to.parent_path());
    std::ofstream out(to, std::ios::binary);
    char buffer[1 << 16];
    zip_int64_t got = -1;
    while (from && out && !stop.stop_requested() && (got = zip_fread(from.get(), buffer, sizeof buffer)) > 0 &&
           (bytesLeft -= got) >= 0)
        out.write(buffer, got);
    return got == 0 && out.flush() && flushToDisk(to);  // a patch must be on the disk before it counts as installed
}
}

void UnZip::start(const fs::path& archive, const fs::path& into) {
    thread_ = {};
    files_ = unpacked_ = 0;
    succeeded_ = false;
    thread_ = std::jthread([this, archive, into](std::stop_token stop) {
        bool complete = false;
        try {
            complete = run(archive, into, stop);
        } catch (const fs::filesystem_error& error) {
            Log::error("{} can't be unpacked: {}", archive.string(), error.what());
        }
        std::error_code ignored;
        fs::remove_all(into / temporaryFolder, ignored);
        if (complete)
            succeeded_ = true;
        else
            unpacked_ = -1;
    });
}

bool UnZip::run(const fs::path& archive, const fs::path& into, std::stop_token stop) {
    const std::unique_ptr<zip_t, void (*)(zip_t*)> zip(zip_open(archive.c_str(), ZIP_RDONLY, nullptr), zip_discard);
    if (!zip) {
        Log::error("{} isn't a zip file", archive.string());
        return false;
    }
    const auto count = zip_get_num_entries(zip.get(), 0);
    files_ = static_cast<int>(count);
    for (zip_int64_t i = 0; i < count; ++i)
        if (const char* name = zip_get_name(zip.get(), i, 0);
            !name || !staysInside(name) || isPlayerData(name) || isLink(zip.get(), i)) {
            Log::error("{} isn't unpacked: a patch must not contain {}", archive.string(),
                       name ? name : "a file without a name");
            return false;
        }
    fs::remove_all(into / temporaryFolder);
    // A small archive could fill the disk, so its size is limited. The limit is high: an honest archive may contain a
    // silent sound, which is packed to almost nothing.
    auto bytesLeft = static_cast<std::int64_t>((16 << 20) + 100 * fs::file_size(archive));
    std::vector<std::string> names;
    for (zip_int64_t i = 0; i < count; ++i, ++unpacked_) {
        const std::string name = zip_get_name(zip.get(), i, 0);
        if (stop.stop_requested()) return false;
        if (name.ends_with('/') || isHidden(name)) continue;
        if (!write(zip.get(), i, into / temporaryFolder / name, bytesLeft, stop)) {
            Log::note("{} can't be unpacked from {}", name, archive.string());
            return false;
        }
        names.push_back(name);
    }
    for (auto& name : names) {
        fs::create_directories((into / name).parent_path());
        fs::rename(into / temporaryFolder / name, into / name);
    }
    return true;
}
