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

// The file endings of an asset type, and the function that makes an asset from the bytes of its file. It logs damaged
// bytes with the asset's name, and returns null if they are useless. Each make() is defined beside its type.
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

// An open bundle: a zip file of layouts, pictures, clips, sounds and plain bytes. Assets from get() live as long as it.
class Bundle {
public:
    // Returns null and logs the name if the bytes are no valid bundle.
    static std::shared_ptr<Bundle> open(std::string bytes, const std::string& name = "a bundle");
    ~Bundle();

    // Returns an asset by its name, in upper or lower case: Object (a template to copy), Image, Clips, SoundClip or
    // std::string (its bytes). It is made on first use. Null if the bundle has none of this name and type.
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
    const std::vector<std::string>& names() const;  // of all files, with their endings

private:
    using Make = std::shared_ptr<void> (*)(const std::string& name, const std::string& bytes);
    struct Impl;
    explicit Bundle(std::unique_ptr<Impl> impl);
    std::shared_ptr<void> find(std::string file, Make make);
    std::unique_ptr<Impl> impl_;
};

// The game's files. Files in the save folder take precedence over the built content, so that patches replace it.
namespace Assets {
// Empty paths stand for `content` beside the program, and for the user's data folder.
void setFolders(std::filesystem::path content, std::filesystem::path save);
const std::filesystem::path& contentFolder();
const std::filesystem::path& saveFolder();

std::optional<std::string> read(const std::string& path);  // path: "UI/cguipopup.assetbundle"; empty if there is none
// Writes a file into the save folder, completely or not at all. Other users of the computer can't read it.
bool write(const std::string& path, std::string_view bytes);
Bundle* builtin();  // the bundle that comes with the program; null if it is missing
template <class T>
T* builtin(const std::string& path) {  // path: "scenes/lobby"
    auto* bundle = builtin();
    return bundle ? bundle->get<T>(path) : nullptr;
}
void dropUnused();  // frees pictures and text that haven't been drawn for a while
}
