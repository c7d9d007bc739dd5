#include "app/asset_bundle.h"

#include "app/text_file.h"
#include "data/string_manager.h"
#include "engine/log.h"

namespace {
// The popup and the chat window are needed everywhere, so their bundles are never closed.
bool staysOpen(const std::string& name) { return name == "cguipopup" || name == "chatwin"; }

std::shared_ptr<Bundle> openBundle(const std::string& file) {
    auto bytes = Assets::read(file);
    auto bundle = bytes ? Bundle::open(std::move(*bytes), file) : nullptr;
    return bundle && !bundle->names().empty() ? bundle : nullptr;
}
}

CLoadAssetBundle& CLoadAssetBundle::GetInstance() {
    static auto& one = *new CLoadAssetBundle;
    return one;
}

std::optional<std::string> CLoadAssetBundle::ReadTable(const std::string& bundle, const std::string& table) {
    auto& loader = GetInstance();
    if (loader.Load(bundle, "Data") != Success) return {};
    const auto* bytes = loader.LoadAsset<std::string>(bundle, table);
    return bytes ? std::optional(*bytes) : std::nullopt;
}

CLoadAssetBundle::LOAD_RETURN_TYPE CLoadAssetBundle::Load(const std::string& name, const std::string& folder,
                                                          bool autoDel) {
    if (MemDB.contains(name)) return Success;
    const auto file = folder + "/" + name + (folder == "Sound" ? ".ogg" : ".assetbundle");
    auto bundle = openBundle(file);
    if (!bundle && TextFile::exists(file)) {  // a patch is damaged: the game's own file replaces it
        TextFile::setAside(file);
        bundle = openBundle(file);
    }
    if (!bundle) return ERROR;
    MemDB[name] = {std::move(bundle), autoDel};
    return Success;
}

std::shared_ptr<const Image> CLoadAssetBundle::picture(const Object& on, const std::string& name) const {
    for (auto* above = &on; above; above = above->parent())
        if (const auto found = MemDB.find(above->name()); found != MemDB.end())
            if (auto image = found->second.bundle->share<Image>(name)) return image;
    return nullptr;
}

bool CLoadAssetBundle::DestroyAsset(const std::string& name) { return !staysOpen(name) && MemDB.erase(name); }

void CLoadAssetBundle::CleanALL() {
    std::erase_if(MemDB, [](auto& one) { return one.second.AutoDel && !staysOpen(one.first); });
}

float CLoadAssetbundle_Global::Load(Common::eStringType language) {
    auto& loader = CLoadAssetBundle::GetInstance();
    const auto name = "global_" + std::to_string(static_cast<int>(language));
    const bool opened = loader.Load(name, "Global") == CLoadAssetBundle::Success;
    const auto* texts = loader.LoadAsset<std::string>(name, name);
    if (texts) CStringManager::GetInst().LoadStringManagerData(*texts, language);
    if (!texts) Log::error("the bundle {} {}", name, opened ? "contains no texts" : "is missing or damaged");
    loader.DestroyAsset(name);
    return texts ? 1 : -1;
}

bool CLoadAssetbundle_Global::Select(Common::eStringType language) {
    if (Load(language) < 1) return false;
    CStringManager::GetInst().SelectLanguage(language);
    return true;
}
