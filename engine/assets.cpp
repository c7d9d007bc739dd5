#include "assets.h"

#include <SDL_filesystem.h>
#include <zip.h>

#include <algorithm>
#include <fstream>

#include "disk.h"
#include "letters.h"
#include "log.h"

namespace {
constexpr std::uint64_t largest = 256u << 20;  // bytes of one asset

}

struct Bundle::Inside {
    std::string bytes;  // the archive reads from here
    zip_t* archive = nullptr;
    std::vector<std::string> names;
    std::map<std::string, zip_uint64_t> files;
    std::map<std::string, std::shared_ptr<void>> made;  // null: damaged, which has been logged

    ~Inside() {
        made.clear();
        if (archive) zip_discard(archive);
    }

    // Returns a file's bytes, or nothing if it is damaged or too large.
    std::optional<std::string> read(zip_uint64_t file) const {
        zip_stat_t about;
        if (zip_stat_index(archive, file, 0, &about) || !(about.valid & ZIP_STAT_SIZE) || about.size > largest)
            return {};
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> opened(zip_fopen_index(archive, file, 0), zip_fclose);
        if (!opened) return {};
        std::string all;
        char piece[1 << 16];
        zip_int64_t got;
        while ((got = zip_fread(opened.get(), piece, sizeof piece)) > 0 && all.size() + got <= about.size)
            all.append(piece, got);
        if (got != 0 || all.size() != about.size) return {};
        return all;
    }
};

Bundle::Bundle(std::unique_ptr<Inside> inside) : inside_(std::move(inside)) {}
Bundle::~Bundle() = default;
const std::vector<std::string>& Bundle::names() const { return inside_->names; }

std::shared_ptr<Bundle> Bundle::open(std::string bytes, const std::string& name) {
    auto inside = std::make_unique<Inside>();
    inside->bytes = std::move(bytes);
    zip_error_t error;
    zip_error_init(&error);
    auto* source = zip_source_buffer_create(inside->bytes.data(), inside->bytes.size(), 0, &error);
    if (source) inside->archive = zip_open_from_source(source, ZIP_RDONLY, &error);
    if (!inside->archive) {
        if (source) zip_source_free(source);
        Log::error("{} can't be opened: {}", name, zip_error_strerror(&error));
        zip_error_fini(&error);
        return nullptr;
    }
    for (zip_int64_t i = 0; i < zip_get_num_entries(inside->archive, 0); ++i)
        if (const char* name = zip_get_name(inside->archive, i, 0)) {
            inside->names.emplace_back(name);
            inside->files.emplace(lower(name), i);
        }
    return std::shared_ptr<Bundle>(new Bundle(std::move(inside)));
}

std::shared_ptr<void> Bundle::find(std::string file, Make make) {
    file = lower(std::move(file));
    if (const auto known = inside_->made.find(file); known != inside_->made.end()) return known->second;
    const auto found = inside_->files.find(file);
    if (found == inside_->files.end()) return nullptr;
    const auto& name = inside_->names[found->second];
    const auto bytes = inside_->read(found->second);
    if (!bytes) Log::error("{} is damaged in its bundle", name);
    return inside_->made[file] = bytes ? make(name.substr(0, name.rfind('.')), *bytes) : nullptr;
}

std::shared_ptr<std::string> AssetKind<std::string>::make(const std::string&, const std::string& bytes) {
    return std::make_shared<std::string>(bytes);
}

namespace {
std::filesystem::path contentFolder, saveFolder;
std::shared_ptr<Bundle> built;
bool looked = false;

std::filesystem::path from(char* folder) {  // frees the string that SDL has returned
    std::filesystem::path path = folder ? folder : "";
    SDL_free(folder);
    return path;
}

// Returns whether a relative path stays inside its folder.
bool inside(const std::filesystem::path& path) {
    return !path.is_absolute() && std::find(path.begin(), path.end(), "..") == path.end();
}
}

void Assets::folders(std::filesystem::path content, std::filesystem::path save) {
    contentFolder = content.empty() ? from(SDL_GetBasePath()) / "content" : std::move(content);
    saveFolder = save.empty() ? from(SDL_GetPrefPath(nullptr, "hearthmarch")) : std::move(save);
    std::error_code ignored;
    if (std::filesystem::create_directories(saveFolder, ignored))  // closed to other users, like the default folder
        std::filesystem::permissions(saveFolder, std::filesystem::perms::owner_all, ignored);
    built = nullptr;
    looked = false;
}

const std::filesystem::path& Assets::content() {
    if (contentFolder.empty()) folders({}, {});
    return contentFolder;
}
const std::filesystem::path& Assets::save() {
    if (saveFolder.empty()) folders({}, {});
    return saveFolder;
}

std::optional<std::string> Assets::read(const std::string& path) {
    const std::filesystem::path below(path);
    if (!inside(below)) return {};
    for (auto& folder : {save(), content()}) {
        std::error_code none;
        if (!std::filesystem::is_regular_file(folder / below, none)) continue;
        std::ifstream file(folder / below, std::ios::binary);
        if (const auto size = std::filesystem::file_size(folder / below, none); !none && size <= 4 * largest)
            if (std::string bytes(size, '\0'); file.read(bytes.data(), std::ssize(bytes))) return bytes;
        Log::error("{} can't be read", (folder / below).string());
    }
    return {};
}

bool Assets::write(const std::string& path, std::string_view bytes) {
    const auto file = save() / path, beside = save() / (path + ".new");
    std::error_code fault;
    if (inside(path)) {
        std::filesystem::create_directories(file.parent_path(), fault);
        std::ofstream out(beside, std::ios::binary);
        using std::filesystem::perms;
        std::filesystem::permissions(beside, perms::owner_read | perms::owner_write, fault);
        out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        out.close();
        if (out && reachesDisk(beside)) {
            std::filesystem::rename(beside, file, fault);
            if (!fault) return true;
        }
    }
    Log::error("{} can't be written", file.string());
    return false;
}

Bundle* Assets::builtin() {
    if (!looked) {
        looked = true;
        if (auto bytes = read("builtin.assetbundle"))
            built = Bundle::open(std::move(*bytes), "builtin.assetbundle");
        else
            Log::error("{} has no builtin.assetbundle", content().string());
    }
    return built.get();
}
