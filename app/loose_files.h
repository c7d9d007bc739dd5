#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/image.h"
#include "engine/singleton.h"
#include "engine/sound.h"

// Picture files outside of bundles, in the folder "Textures": banners, portraits, backgrounds. Each is read once.
class CLoadAssetTexture : public CSingleton<CLoadAssetTexture> {
public:
    std::shared_ptr<const Image> Load(const std::string& name);  // a transparent pixel if there is none
    std::shared_ptr<const Image> find(const std::string& name);  // null if there is none
    void DestoryTex(const std::string& name) { MemDB.erase(name); }
    void CleanALL() { MemDB.clear(); }

private:
    std::map<std::string, std::shared_ptr<const Image>> MemDB;
};

// Sound files outside of bundles. Each is read once.
class CLoadSoundFile : public CSingleton<CLoadSoundFile> {
public:
    std::shared_ptr<const SoundClip> Load(const std::string& name, const std::string& folder);  // null if there is none

private:
    std::map<std::string, std::shared_ptr<const SoundClip>> MemDB;
};
