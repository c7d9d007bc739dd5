#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/assets.h"

// The folder of the asset bundles and of everything that the game saves.
namespace CAssetbundleUtil {
std::string GetSavePath();
}

// Owns every open bundle by its name. A bundle is read once and stays open until it is released.
class CLoadAssetBundle {
public:
    enum LOAD_RETURN_TYPE { ERROR = -1, Loading, Success, Exist_Data };

    static CLoadAssetBundle& GetInstance();

    // autoDel: CleanALL may release it.
    LOAD_RETURN_TYPE Load(const std::string& name, const std::string& folder, bool autoDel = true);
    bool IsOpen(const std::string& name) const { return MemDB.contains(name); }

    // An asset of an open bundle; null when there is none. It lives until the bundle is released.
    template <class T>
    T* LoadAsset(const std::string& name, const std::string& id) {
        const auto found = MemDB.find(name);
        return found == MemDB.end() ? nullptr : found->second.bundle->template get<T>(id);
    }

    // Opens the bundle and gives its main asset, null when there is none.
    Object* LoadUI(const std::string& name) { return load<Object>(name, "UI"); }
    Object* LoadEffect(const std::string& name) { return load<Object>(name, "Effect"); }
    Clips* LoadAnimator(const std::string& name) { return load<Clips>(name, "Effect"); }
    Object* LoadMap(const std::string& name) { return load<Object>(name, "Map"); }
    Object* LoadPartMap(const std::string& name) { return load<Object>(name, "DungeonUI"); }

    // A text file below the save path; empty when there is none.
    static std::string LoadText(const std::string& name, const std::string& folder);

    bool DestroyAsset(const std::string& name);  // false: there is none, or it stays for good
    void CleanALL();

private:
    struct assetDB {
        std::shared_ptr<Bundle> bundle;
        bool AutoDel = true;
    };
    template <class T>
    T* load(const std::string& name, const char* folder) {
        return Load(name, folder) == Success ? LoadAsset<T>(name, name) : nullptr;
    }

    std::map<std::string, assetDB> MemDB;
};
