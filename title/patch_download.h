#pragma once
#include "app/unzip.h"
#include "engine/widgets.h"
#include "title/download.h"

// Downloads and unpacks the new archives of the content server one after another, and shows the progress. A layout adds
// its widgets with "include patch_progress".
class PatchDownload : public Piece {
public:
    PatchDownload(Ref<Object> object) { put(std::move(object)); }

    void showProgress();
    // Call every frame. Returns true when all archives are installed and the progress could be seen for long enough.
    bool PathUpdate();
    bool installedAny() const { return filecnt > 0; }

private:
    Ref<Label> Label_number = at("Label_number");
    Ref<Label> Label_info = at("Label_info");
    Ref<Label> Label_size = at("Label_size");
    Ref<Picture> bar_1 = at("gauge_bg/bar_1");  // progress of the download
    Ref<Picture> bar_2 = at("gauge_bg/bar_2");  // progress of the unpacking

    CDownloadAsscet MemDownAsset;
    UnZip unzip;
    bool unpacking = false;
    float MemDelayTimeZip = 0;  // seconds until unpacking starts after a download
    float PathTime = 0;         // seconds since the first PathUpdate()
    std::size_t filecnt = 0;    // archives that have been installed

    void LoadAsset_Zip(const CVersion::PathFileData& file);
    void checkUnpacking(const CVersion::PathFileData& file, const std::filesystem::path& archive);
};
