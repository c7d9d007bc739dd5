#pragma once
#include "title/version.h"

// Fetches an archive of the content server into the save folder, going on where an earlier try broke off.
class CDownloadAsscet {
public:
    // Called in every frame until the archive is there, whole. A failure is told to the player, and the next try waits
    // until the message was answered.
    void FileDownload(const CVersion::PathFileData& file);
    float GetProgressValue() const;  // 1: it is there

    std::int64_t MaxSize = 0, FileSize = 0;  // bytes: of the archive, and how many have arrived

    static void failed();

private:
    Web::Reply request;
    bool whole = false;
};
