#include "title/version_check.h"

#include "app/build_setting.h"
#include "app/scene_loading_manager.h"
#include "net/notice.h"
#include "net/server_manager.h"
#include "player/game_setting_mgr.h"

namespace {
// Returns the last three numbers of a version like "V 0.4.2" or "1.0.4.2".
std::optional<std::array<int, 3>> numbersOf(const std::string& version) {
    std::array<int, 3> numbers{};
    if (std::sscanf(version.c_str(), "%*[^. ]%*1[. ]%9d.%9d.%9d", &numbers[0], &numbers[1], &numbers[2]) != 3)
        return {};
    return numbers;
}
}

float VersionCheck::CheckVer() {
    if (!MemWWW) MemWWW = Web::get(server().MemCDN + "GameVer.txt" + ServerManager::fresh());
    if (!MemWWW.done()) return std::min(static_cast<float>(MemWWW.progress()), 0.9f);
    const auto reply = std::exchange(MemWWW, {});
    return reply.ok() && ParsingFileVerList(reply.text()) ? 1 : -1;
}

bool VersionCheck::ParsingFileVerList(const std::string& text) {
    const auto oldest = numbersOf(text), own = numbersOf(CBuildSettingManger::GetInst().GetGameVer());
    if (m_VerPopup || !oldest || !own) return false;
    if (const auto comma = text.find(','); comma != text.npos)
        std::from_chars(text.data() + comma + 1, text.data() + text.size(), CGameSettingMgr::MemFloating);
    if (*own >= *oldest) return true;

    fatalNotice(1444, 1445, 836, [] { server().PlaystoreURL(); });
    CSceneLoadingManager::GetInst().CloseRunLoading();
    m_VerPopup = true;
    return false;
}
