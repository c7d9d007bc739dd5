#pragma once
#include "title/version.h"

// Downloads an archive from the content server into the save folder. An interrupted download is resumed.
class CDownloadAsscet {
public:
    // Call every frame until GetProgressValue() returns 1. If the download fails, a popup tells the player, and the
    // next attempt starts when it is closed.
    void FileDownload(const CVersion::PathFileData& file);
    float GetProgressValue() const;  // from 0 to 1 (complete)

    std::int64_t MaxSize = 0, FileSize = 0;  // bytes: size of the archive, and how many have been downloaded

    static void showError();

private:
    Web::Reply request;
    bool complete = false;
};
