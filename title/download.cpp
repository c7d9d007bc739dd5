#include "title/download.h"

#include "data/string_manager.h"
#include "engine/assets.h"
#include "engine/log.h"
#include "net/server_manager.h"
#include "ui/popup_manager.h"

void CDownloadAsscet::FileDownload(const CVersion::PathFileData& file) {
    const auto path = Assets::saveFolder() / file.fName;
    std::error_code ignored;
    if (request && !request.done()) {
        FileSize = Web::downloadedBytes(path);
        return;
    }
    if (const auto reply = std::exchange(request, {}); reply && !reply.ok()) {
        Log::note("{} could not be downloaded: {}", file.fName, reply.error());
        return showError();
    }
    MaxSize = file.LByte;
    FileSize = Web::downloadedBytes(path);
    complete = exists(path, ignored) && FileSize == MaxSize;
    if (complete || CPopupManager::GetInst().popup()) return;
    if (remove(path, ignored)) {
        Log::note("the downloaded {} has {} bytes instead of {}, and is deleted", file.fName, FileSize, MaxSize);
        return showError();
    }
    request = Web::download(server().MemCDN + file.fName, path, MaxSize);
}

float CDownloadAsscet::GetProgressValue() const {
    if (complete || MaxSize <= 0) return complete;
    return std::min(static_cast<float>(static_cast<double>(FileSize) / static_cast<double>(MaxSize)), 0.999f);
}

void CDownloadAsscet::showError() {
    CPopupManager::GetInst().OpenPopup({
        .purpose = CPopupData::Purpose::error,
        .MemBtnType = Common::ePopupBtnType::Type_Ok,
        .MemTitle = GetString(1446),
        .MemBody = GetString(1447),
        .MemOktext = GetString(1448),
    });
}
