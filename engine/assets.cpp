#include "assets.h"

#include <SDL_filesystem.h>
#include <zip.h>

#include <algorithm>
#include <fstream>

#include "disk.h"
#include "letters.h"
#include "log.h"

namespace {
constexpr std::uint64_t maxAssetBytes = 256u << 20;  // bytes of one asset
}

struct Bundle::Impl {
    std::string bytes;  // the archive reads from here
    zip_t* archive = nullptr;
    std::vector<std::string> names;
    std::map<std::string, zip_uint64_t> files;
    std::map<std::string, std::shared_ptr<void>> assets;  // null: damaged, which has been logged

    ~Impl() {
        assets.clear();
        if (archive) zip_discard(archive);
    }

    // Returns a file's bytes, or nothing if it is damaged or too large.
    std::optional<std::string> read(zip_uint64_t file) const {
        zip_stat_t info;
        if (zip_stat_index(archive, file, 0, &info) || !(info.valid & ZIP_STAT_SIZE) || info.size > maxAssetBytes)
            return {};
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> opened(zip_fopen_index(archive, file, 0), zip_fclose);
        if (!opened) return {};
        std::string all;
        char buffer[1 << 16];
        zip_int64_t got;
        while ((got = zip_fread(opened.get(), buffer, sizeof buffer)) > 0 && all.size() + got <= info.size)
            all.append(buffer, got);
        if (got != 0 || all.size() != info.size) return {};
        return all;
    }
};

Bundle::Bundle(std::unique_ptr<Impl> impl) : impl_(std::move(impl)) {}
Bundle::~Bundle() = default;
const std::vector<std::string>& Bundle::names() const { return impl_->names; }

std::shared_ptr<Bundle> Bundle::open(std::string bytes, const std::string& name) {
    auto impl = std::make_unique<Impl>();
    impl->bytes = std::move(bytes);
    zip_error_t error;
    zip_error_init(&error);
    auto* source = zip_source_buffer_create(impl->bytes.data(), impl->bytes.size(), 0, &error);
    if (source) impl->archive = zip_open_from_source(source, ZIP_RDONLY, &error);
    if (!impl->archive) {
        if (source) zip_source_free(source);
        Log::error("{} can't be opened: {}", name, zip_error_strerror(&error));
        zip_error_fini(&error);
        return nullptr;
    }
    for (zip_int64_t i = 0; i < zip_get_num_entries(impl->archive, 0); ++i)
        if (const char* name = zip_get_name(impl->archive, i, 0)) {
            impl->names.emplace_back(name);
            impl->files.emplace(lower(name), i);
        }
    return std::shared_ptr<Bundle>(new Bundle(std::move(impl)));
}

std::shared_ptr<void> Bundle::find(std::string file, Make make) {
    file = lower(std::move(file));
    if (const auto cached = impl_->assets.find(file); cached != impl_->assets.end()) return cached->second;
    const auto found = impl_->files.find(file);
    if (found == impl_->files.end()) return nullptr;
    const auto& name = impl_->names[found->second];
    const auto bytes = impl_->read(found->second);
    if (!bytes) Log::error("the file {} in a bundle is damaged or too large", name);
    return impl_->assets[file] = bytes ? make(name.substr(0, name.rfind('.')), *bytes) : nullptr;
}

std::shared_ptr<std::string> AssetKind<std::string>::make(const std::string&, const std::string& bytes) {
    return std::make_shared<std::string>(bytes);
}

namespace {
std::filesystem::path contentPath, savePath;
std::shared_ptr<Bundle> builtinBundle;
bool triedBuiltin = false;

std::filesystem::path takePath(char* folder) {  // frees the string that SDL has returned
    std::filesystem::path path = folder ? folder : "";
    SDL_free(folder);
    return path;
}

// Returns whether a relative path stays inside its folder.
bool staysInside(const std::filesystem::path& path) {
    return !path.is_absolute() && std::find(path.begin(), path.end(), "..") == path.end();
}
}

void Assets::setFolders(std::filesystem::path content, std::filesystem::path save) {
    contentPath = content.empty() ? takePath(SDL_GetBasePath()) / "content" : std::move(content);
    savePath = save.empty() ? takePath(SDL_GetPrefPath(nullptr, "hearthmarch")) : std::move(save);
    std::error_code ignored;
    if (std::filesystem::create_directories(savePath, ignored))  // closed to other users, like the default folder
        std::filesystem::permissions(savePath, std::filesystem::perms::owner_all, ignored);
    builtinBundle = nullptr;
    triedBuiltin = false;
}

const std::filesystem::path& Assets::contentFolder() {
    if (contentPath.empty()) setFolders({}, {});
    return contentPath;
}
const std::filesystem::path& Assets::saveFolder() {
    if (savePath.empty()) setFolders({}, {});
    return savePath;
}

std::optional<std::string> Assets::read(const std::string& path) {
    const std::filesystem::path relative(path);
    if (!staysInside(relative)) return {};
    for (auto& folder : {saveFolder(), contentFolder()}) {
        std::error_code error;
        if (!std::filesystem::is_regular_file(folder / relative, error)) continue;
        std::ifstream file(folder / relative, std::ios::binary);
        if (const auto size = std::filesystem::file_size(folder / relative, error); !error && size <= 4 * maxAssetBytes)
            if (std::string bytes(size, '\0'); file.read(bytes.data(), std::ssize(bytes))) return bytes;
        Log::error("{} can't be read", (folder / relative).string());
    }
    return {};
}

bool Assets::write(const std::string& path, std::string_view bytes) {
    const auto file = saveFolder() / path, temporary = saveFolder() / (path + ".new");
    std::error_code fault;
    if (staysInside(path)) {
        std::filesystem::create_directories(file.parent_path(), fault);
        std::ofstream out(temporary, std::ios::binary);
        using std::filesystem::perms;
        std::filesystem::permissions(temporary, perms::owner_read | perms::owner_write, fault);
        out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        out.close();
        if (out && flushToDisk(temporary)) {
            std::filesystem::rename(temporary, file, fault);
            if (!fault) return true;
        }
    }
    Log::error("{} can't be written", file.string());
    return false;
}

Bundle* Assets::builtin() {
    if (!triedBuiltin) {
        triedBuiltin = true;
        if (auto bytes = read("builtin.assetbundle"))
            builtinBundle = Bundle::open(std::move(*bytes), "builtin.assetbundle");
        else
            Log::error("the game's built-in files are missing: there is no builtin.assetbundle in {}",
                       contentFolder().string());
    }
    return builtinBundle.get();
}
