#pragma once
#include "app/unzip.h"
#include "engine/widgets.h"
#include "title/download.h"

// Fetches and unpacks what is new on the content server, one archive after the other, and shows how far it has got:
// "include patch_progress".
class PatchDownload : public Piece {
public:
    PatchDownload(Ref<Object> object) { put(std::move(object)); }

    void showProgress();
    bool PathUpdate();  // once a frame; true when all is there, and the player has had time to see it
    bool installedAny() const { return filecnt > 0; }

private:
    Ref<Label> Label_number = at("Label_number");
    Ref<Label> Label_info = at("Label_info");
    Ref<Label> Label_size = at("Label_size");
    Ref<Picture> bar_1 = at("gauge_bg/bar_1");  // what has arrived,
    Ref<Picture> bar_2 = at("gauge_bg/bar_2");  // and what is unpacked

    CDownloadAsscet MemDownAsset;
    UnZip unzip;
    bool unpacking = false;
    float MemDelayTimeZip = 0;  // seconds between the two
    float PathTime = 0;
    std::size_t filecnt = 0;

    void LoadAsset_Zip(const CVersion::PathFileData& file);
    void unpacked(const CVersion::PathFileData& file, const std::filesystem::path& archive);
};
