#include "data/load.h"

#include <zip.h>

#include "data/tables.h"

namespace {
class ZipFile {
public:
    explicit ZipFile(const std::filesystem::path& file) : zip_(zip_open(file.c_str(), ZIP_RDONLY, nullptr)) {}
    ~ZipFile() {
        if (zip_) zip_discard(zip_);
    }
    ZipFile(const ZipFile&) = delete;

    std::optional<std::string> bytes(const std::string& asset) const {
        const auto name = asset + ".bytes";
        zip_stat_t entry;
        if (!zip_ || zip_stat(zip_, name.c_str(), 0, &entry)) return {};
        const auto file = zip_fopen_index(zip_, entry.index, 0);
        if (!file) return {};
        std::string bytes(entry.size, '\0');
        const bool complete = zip_fread(file, bytes.data(), bytes.size()) == static_cast<zip_int64_t>(bytes.size());
        if (zip_fclose(file) || !complete) return {};
        return bytes;
    }

private:
    zip_t* zip_;
};
}

bool loadData(const std::filesystem::path& content) {
    using Tables = CLoadAssetbundle_XLS;
    const auto previous = Tables::readAsset;
    Tables::readAsset = [&, name = std::string(), zip = std::shared_ptr<ZipFile>()](auto& bundle, auto& asset) mutable {
        if (name != bundle) zip = std::make_shared<ZipFile>(content / "Data" / ((name = bundle) + ".assetbundle"));
        return zip->bytes(asset);
    };
    bool complete = Tables::Load() > 0 && Tables::LoadUI() > 0 && Tables::ServerErr_Load() > 0;
    Tables::readAsset = previous;

    auto& texts = CStringManager::GetInst();
    for (int language = 0; language < 11; ++language) {
        const auto name = "global_" + std::to_string(language);
        auto bytes = ZipFile(content / "Global" / (name + ".assetbundle")).bytes(name);
        if (bytes) texts.LoadStringManagerData(std::move(*bytes), static_cast<Common::eStringType>(language));
        complete = complete && bytes;
    }
    return complete;
}
