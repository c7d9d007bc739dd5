#include "title/patch_download.h"

#include "engine/assets.h"
#include "engine/clock.h"

namespace {
constexpr float PathViewTime = 1.5f;  // the progress is shown for at least so many seconds

std::vector<CVersion::PathFileData>& files() { return CVersion::GetInst().MemPathFile; }
}

bool PatchDownload::PathUpdate() {
    PathTime += Clock::dt();
    if (!files().empty()) LoadAsset_Zip(files().front());
    showProgress();
    return files().empty() && PathTime >= PathViewTime;
}

void PatchDownload::LoadAsset_Zip(const CVersion::PathFileData& file) {
    const auto archive = Assets::save() / file.fName;
    if (unpacking) return unpacked(file, archive);
    MemDownAsset.FileDownload(file);
    if (MemDownAsset.GetProgressValue() < 1) {
        MemDelayTimeZip = 0.5f;
    } else if ((MemDelayTimeZip -= Clock::realDt()) < 0) {
        unzip.start(archive, Assets::save());
        unpacking = true;
    }
}

// A damaged archive is deleted and downloaded again.
void PatchDownload::unpacked(const CVersion::PathFileData& file, const std::filesystem::path& archive) {
    const bool whole = unzip.ended();
    if (!whole && unzip.unpacked() >= 0) return;
    std::error_code none;
    std::filesystem::remove(archive, none);
    unpacking = false;
    MemDownAsset = {};
    if (!whole) return CDownloadAsscet::failed();
    CVersion::GetInst().SaveVersion(file.Ver);
    files().erase(files().begin());
    ++filecnt;
}

void PatchDownload::showProgress() {
    const auto MaxFileCnt = filecnt + files().size();
    const float done = unpacking && unzip.files() ? float(unzip.unpacked()) / float(unzip.files()) : 0;
    const auto megabytes = [](std::int64_t bytes) { return double(bytes) / 1048576; };
    Label_number->text("[", std::min(filecnt + 1, MaxFileCnt), "/", MaxFileCnt, "]");
    Label_info->say(unpacking ? 526 : 527);
    Label_size->text(unpacking ? fmt::format("{:.0f}%", done * 100)
                               : fmt::format("{:.2f}MB/{:.2f}MB", megabytes(MemDownAsset.FileSize),
                                             megabytes(MemDownAsset.MaxSize)));
    bar_1->fill(files().empty() || unpacking ? 1 : MemDownAsset.GetProgressValue());
    bar_2->fill(files().empty() ? 1 : done);
}
