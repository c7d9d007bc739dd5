#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "object.h"

struct Image;  // a picture's pixels
class Clips;   // the states and clips of an animator
struct SoundClip;

// What an asset's file is called in a bundle, and how the asset is made of its bytes: null, and a log line that names
// it, when they are damaged. Each kind is made beside its class.
template <class T>
struct AssetKind;
#define ASSET_KIND(T, ...)                                                                 \
    template <>                                                                            \
    struct AssetKind<T> {                                                                  \
        static constexpr std::string_view endings[] = {__VA_ARGS__};                       \
        static std::shared_ptr<T> make(const std::string& name, const std::string& bytes); \
    };
ASSET_KIND(Object, ".layout")
ASSET_KIND(std::string, ".bytes")
ASSET_KIND(Image, ".png")
ASSET_KIND(Clips, ".clips")
ASSET_KIND(SoundClip, ".ogg", ".wav")
#undef ASSET_KIND

// An opened bundle: a zip file of layouts, pictures, clips, sounds and plain bytes. What it gives lives as long as it.
class Bundle {
public:
    // Null, and a log line that names it, when the bytes are no bundle.
    static std::shared_ptr<Bundle> open(std::string bytes, const std::string& name = "a bundle");
    ~Bundle();

    // An asset by its name, in any case: Object (a template to copy), Image, Clips, SoundClip or std::string (its
    // bytes). Made on first use; null when the bundle has none of that name and type.
    template <class T>
    T* get(std::string_view name) {
        return share<T>(name).get();
    }
    template <class T>
    std::shared_ptr<T> share(std::string_view name) {  // may outlive the bundle
        for (auto ending : AssetKind<T>::endings)
            if (auto made = find(std::string(name).append(ending), [](auto& name, auto& bytes) {
                    return std::shared_ptr<void>(AssetKind<T>::make(name, bytes));
                }))
                return std::static_pointer_cast<T>(made);
        return nullptr;
    }
    const std::vector<std::string>& names() const;  // of its files, with their endings

private:
    using Make = std::shared_ptr<void> (*)(const std::string& name, const std::string& bytes);
    struct Inside;
    explicit Bundle(std::unique_ptr<Inside> inside);
    std::shared_ptr<void> find(std::string file, Make make);
    std::unique_ptr<Inside> inside_;
};

// The game's files. A file is looked for in the save folder first, then in the built content, so that a patch wins.
namespace Assets {
// Empty: the content beside the program; the user's data folder.
void folders(std::filesystem::path content, std::filesystem::path save);
const std::filesystem::path& content();
const std::filesystem::path& save();

std::optional<std::string> read(const std::string& path);  // "UI/cguipopup.assetbundle"
// Into the save folder: whole, or not at all. Only the player can read it.
bool write(const std::string& path, std::string_view bytes);
Bundle* builtin();  // what came with the program; null when it is missing
template <class T>
T* builtin(const std::string& path) {  // "scenes/lobby"
    auto* bundle = builtin();
    return bundle ? bundle->get<T>(path) : nullptr;
}
void dropUnused();  // pictures and type that nothing has drawn for a while
}
