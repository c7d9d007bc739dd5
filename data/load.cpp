#include "data/load.h"

#include <zip.h>

#include "data/tables.h"

namespace {
class File {
public:
    explicit File(const std::filesystem::path& file) : zip_(zip_open(file.c_str(), ZIP_RDONLY, nullptr)) {}
    ~File() {
        if (zip_) zip_discard(zip_);
    }
    File(const File&) = delete;

    std::optional<std::string> bytes(const std::string& asset) const {
        const auto name = asset + ".bytes";
        zip_stat_t about;
        if (!zip_ || zip_stat(zip_, name.c_str(), 0, &about)) return {};
        const auto file = zip_fopen_index(zip_, about.index, 0);
        if (!file) return {};
        std::string bytes(about.size, '\0');
        const bool whole = zip_fread(file, bytes.data(), bytes.size()) == static_cast<zip_int64_t>(bytes.size());
        if (zip_fclose(file) || !whole) return {};
        return bytes;
    }

private:
    zip_t* zip_;
};
}

bool loadData(const std::filesystem::path& content) {
    using Tables = CLoadAssetbundle_XLS;
    const auto before = Tables::bytes;
    Tables::bytes = [&, name = std::string(), open = std::shared_ptr<File>()](auto& bundle, auto& asset) mutable {
        if (name != bundle) open = std::make_shared<File>(content / "Data" / ((name = bundle) + ".assetbundle"));
        return open->bytes(asset);
    };
    bool whole = Tables::Load() > 0 && Tables::LoadUI() > 0 && Tables::ServerErr_Load() > 0;
    Tables::bytes = before;

    auto& texts = CStringManager::GetInst();
    for (int language = 0; language < 11; ++language) {
        const auto name = "global_" + std::to_string(language);
        auto bytes = File(content / "Global" / (name + ".assetbundle")).bytes(name);
        if (bytes) texts.LoadStringManagerData(std::move(*bytes), static_cast<Common::eStringType>(language));
        whole = whole && bytes;
    }
    return whole;
}
