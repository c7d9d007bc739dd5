#pragma once
#include <map>
#include <memory>
#include <string>

#include "data/localized.h"
#include "engine/assets.h"

// Owns every open bundle by its name. A bundle is read once and stays open until it is released.
class CLoadAssetBundle {
public:
    enum LOAD_RETURN_TYPE { ERROR = -1, Loading, Success, Exist_Data };

    static CLoadAssetBundle& GetInstance();

    // autoDel: CleanALL may release it.
    LOAD_RETURN_TYPE Load(const std::string& name, const std::string& folder, bool autoDel = true);

    // An asset of an open bundle; null when there is none. It lives until the bundle is released.
    template <class T>
    T* LoadAsset(const std::string& name, const std::string& id) const {
        const auto found = MemDB.find(name);
        return found == MemDB.end() ? nullptr : found->second.bundle->template get<T>(id);
    }

    // Opens a bundle and gives the asset that has its name; null when one of them is missing.
    Object* LoadUI(const std::string& name) { return open<Object>(name, "UI"); }
    Object* LoadEffect(const std::string& name) { return open<Object>(name, "Effect"); }
    Clips* LoadAnimator(const std::string& name) { return open<Clips>(name, "Effect"); }
    Object* LoadMap(const std::string& name) { return open<Object>(name, "Map"); }
    Object* LoadPartMap(const std::string& name) { return open<Object>(name, "DungeonUI"); }

    // A picture of the bundle that an object, or one above it, was copied from; null when there is none.
    std::shared_ptr<const Image> picture(const Object& on, const std::string& name) const;

    static std::optional<std::string> ReadTable(const std::string& bundle, const std::string& table);

    // A text file of the game; empty when there is none.
    static std::string LoadText(const std::string& name, const std::string& folder) {
        return Assets::read(folder + "/" + name + ".txt").value_or("");
    }

    bool DestroyAsset(const std::string& name);  // false: there is none, or it stays for good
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

// A soldier's figure: its model is kept for the battle's characters. What a soldier does without is normal.
struct CLoadAssetbundle_Chr {
    static void Load(const std::string& name, int variation = -1);
};

// The texts of one language. 1: read, -1: not there or damaged.
struct CLoadAssetbundle_Global {
    static float Load(Common::eStringType language);
    static bool Select(Common::eStringType language);  // and they are shown from now on; false: the old ones stay
};
