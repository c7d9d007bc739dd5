#pragma once
#include <map>
#include <memory>
#include <string>

#include "data/localized.h"
#include "engine/assets.h"

// Owns all open bundles, by name. A bundle is read once and stays open until it is released.
class CLoadAssetBundle {
public:
    enum LOAD_RETURN_TYPE { ERROR = -1, Loading, Success, Exist_Data };

    static CLoadAssetBundle& GetInstance();

    // autoDel: CleanALL may release the bundle.
    LOAD_RETURN_TYPE Load(const std::string& name, const std::string& folder, bool autoDel = true);

    // An asset of an open bundle; null when there is none. It lives until the bundle is released.
    template <class T>
    T* LoadAsset(const std::string& name, const std::string& id) const {
        const auto found = MemDB.find(name);
        return found == MemDB.end() ? nullptr : found->second.bundle->template get<T>(id);
    }

    // These open a bundle and return the asset of the same name, or null if one of them is missing.
    Object* LoadUI(const std::string& name) { return open<Object>(name, "UI"); }
    Object* LoadEffect(const std::string& name) { return open<Object>(name, "Effect"); }
    Clips* LoadAnimator(const std::string& name) { return open<Clips>(name, "Effect"); }
    Object* LoadMap(const std::string& name) { return open<Object>(name, "Map"); }
    Object* LoadPartMap(const std::string& name) { return open<Object>(name, "DungeonUI"); }

    // Looks for a picture in the bundles from which the object and its parents were copied. Null if there is none.
    std::shared_ptr<const Image> picture(const Object& on, const std::string& name) const;

    static std::optional<std::string> ReadTable(const std::string& bundle, const std::string& table);

    // A text file of the game; empty if there is none.
    static std::string LoadText(const std::string& name, const std::string& folder) {
        return Assets::read(folder + "/" + name + ".txt").value_or("");
    }

    bool DestroyAsset(const std::string& name);  // releases a bundle; false if it isn't open, or always stays open
    void CleanALL();

private:
    struct assetDB {
        std::shared_ptr<Bundle> bundle;
        bool AutoDel = true;
    };
    template <class T>
    T* open(const std::string& name, const char* folder) {
        return Load(name, folder) == Success ? LoadAsset<T>(name, name) : nullptr;
    }

    std::map<std::string, assetDB> MemDB;
};

// Opens the bundles of a soldier's figure, as far as they exist: NAME, NAME_lobby, NAME_battle and, unless `variation`
// is -1, NAME_<variation>. The model in the bundle NAME is kept for the battle's characters.
struct CLoadAssetbundle_Chr {
    static void Load(const std::string& name, int variation = -1);
};

// Loads the texts of a language. Returns 1, or -1 if they are missing or damaged.
struct CLoadAssetbundle_Global {
    static float Load(Common::eStringType language);
    static bool Select(Common::eStringType language);  // also switches to the language; false: the old texts stay
};
