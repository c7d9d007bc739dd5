#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "object.h"

struct Image;  // a picture's pixels
class Clips;   // the states and clips of an animator
struct SoundClip;

// An opened bundle: a zip file of layouts, pictures, clips, sounds and plain bytes. What it gives lives as long as it.
class Bundle {
public:
    static std::shared_ptr<Bundle> open(std::string bytes);  // null, and a log line, when the bytes are no bundle
    ~Bundle();

    // An asset by its name: Object (a template to copy), Image, Clips, SoundClip or std::string (its bytes).
    // Made on first use; null when the bundle has none of that name and type.
    template <class T>
    T* get(std::string_view name);
    std::vector<std::string> names() const;

private:
    struct Inside;
    explicit Bundle(std::unique_ptr<Inside> inside);
    std::unique_ptr<Inside> inside_;
};

// The game's files. A file is looked for in the save folder first, then in the built content, so that a patch wins.
namespace Assets {
void folders(std::filesystem::path content, std::filesystem::path save);
const std::filesystem::path& content();
const std::filesystem::path& save();

std::optional<std::string> read(const std::string& path);  // "UI/cguipopup.assetbundle"
template <class T>
T* builtin(const std::string& path);  // what came with the program: "scenes/lobby"
void dropUnused();                    // pictures and type that nothing has drawn for a while
}
