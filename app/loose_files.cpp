#include "app/loose_files.h"

#include "app/asset_bundle.h"
#include "engine/assets.h"
#include "engine/widgets.h"

namespace {
// Loads a file, and keeps it under its name if it is complete.
template <class T>
std::shared_ptr<const T> load(std::map<std::string, std::shared_ptr<const T>>& cache, const std::string& name,
                              const std::string& path) {
    if (const auto found = cache.find(name); found != cache.end()) return found->second;
    const auto bytes = Assets::read(path);
    const std::shared_ptr<const T> made = bytes ? AssetKind<T>::make(path, *bytes) : nullptr;
    if (made) cache[name] = made;
    return made;
}

// Looks for a picture in its window's bundle first.
std::shared_ptr<const Image> picture(const Object& on, const std::string& name) {
    const auto fromBundle = CLoadAssetBundle::GetInstance().picture(on, name);
    return fromBundle ? fromBundle : CLoadAssetTexture::GetInst().find(name);
}
const bool known = [] {
    Picture::setFileSource(picture);
    return true;
}();
}

std::shared_ptr<const Image> CLoadAssetTexture::find(const std::string& name) {
    return load(MemDB, name, "Textures/" + name + ".png");
}

std::shared_ptr<const Image> CLoadAssetTexture::Load(const std::string& name) {
    static const auto transparent = std::make_shared<const Image>(1, 1);
    const auto found = find(name);
    return found ? found : transparent;
}

std::shared_ptr<const SoundClip> CLoadSoundFile::Load(const std::string& name, const std::string& folder) {
    const auto found = load(MemDB, name, folder + "/" + name + ".wav");
    return found ? found : load(MemDB, name, folder + "/" + name + ".ogg");
}
