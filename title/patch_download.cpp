#include "title/patch_download.h"

#include "engine/assets.h"
#include "engine/clock.h"

namespace {
constexpr float PathViewTime = 1.5f;  // the progress is shown for at least so many seconds

std::vector<CVersion::PathFileData>& pendingFiles() { return CVersion::GetInst().MemPathFile; }
}

bool PatchDownload::PathUpdate() {
    PathTime += Clock::dt();
    if (!pendingFiles().empty()) LoadAsset_Zip(pendingFiles().front());
    showProgress();
    return pendingFiles().empty() && PathTime >= PathViewTime;
}

void PatchDownload::LoadAsset_Zip(const CVersion::PathFileData& file) {
    const auto archive = Assets::saveFolder() / file.fName;
    if (unpacking) return checkUnpacking(file, archive);
    MemDownAsset.FileDownload(file);
    if (MemDownAsset.GetProgressValue() < 1) {
        MemDelayTimeZip = 0.5f;
    } else if ((MemDelayTimeZip -= Clock::realDt()) < 0) {
        unzip.start(archive, Assets::saveFolder());
        unpacking = true;
    }
}

// A damaged archive is deleted and downloaded again.
void PatchDownload::checkUnpacking(const CVersion::PathFileData& file, const std::filesystem::path& archive) {
    const bool complete = unzip.succeeded();
    if (!complete && unzip.unpacked() >= 0) return;
    std::error_code ignored;
    std::filesystem::remove(archive, ignored);
    unpacking = false;
    MemDownAsset = {};
    if (!complete) return CDownloadAsscet::showError();
    CVersion::GetInst().SaveVersion(file.Ver);
    pendingFiles().erase(pendingFiles().begin());
    ++filecnt;
}

void PatchDownload::showProgress() {
    const auto MaxFileCnt = filecnt + pendingFiles().size();
    const float progress = unpacking && unzip.files() ? float(unzip.unpacked()) / float(unzip.files()) : 0;
    const auto megabytes = [](std::int64_t bytes) { return double(bytes) / 1048576; };
    Label_number->text("[", std::min(filecnt + 1, MaxFileCnt), "/", MaxFileCnt, "]");
    Label_info->showText(unpacking ? 526 : 527);
    Label_size->text(unpacking ? fmt::format("{:.0f}%", progress * 100)
                               : fmt::format("{:.2f}MB/{:.2f}MB", megabytes(MemDownAsset.FileSize),
                                             megabytes(MemDownAsset.MaxSize)));
    bar_1->fill(pendingFiles().empty() || unpacking ? 1 : MemDownAsset.GetProgressValue());
    bar_2->fill(pendingFiles().empty() ? 1 : progress);
}
