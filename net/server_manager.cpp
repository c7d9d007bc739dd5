#include "net/server_manager.h"

#include <fmt/format.h>

#include "app/build_setting.h"
#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "app/sdk_info_manager.h"
#include "data/string_manager.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/world.h"
#include "net/server_converter.h"
#include "protocol/frame.h"
#include "protocol/records.h"
#include "protocol/resent_requests.h"

template class CSingleton<ServerManager>;

std::string ServerManager::fresh() {
    return fmt::format("?t={}", DateTime(std::chrono::time_point_cast<DateTime::Ticks>(Clock::date())).ticks);
}

std::string ServerManager::SERVER_IP_LIST() const {
    const auto label = CBuildSettingManger::GetInst().GetGameVer();  // "V 0.4.2"
    const auto version = label.substr(label.find(' ') + 1);
    return MemWebServer[SelectWebServer] + "a" + version.substr(0, version.find(' ')) + ".txt";
}
// Web servers that only have the Japanese picture ignore `lang`.
std::string ServerManager::SERVER_WEB() const {
    const bool japanese = CStringManager::GetInst().GetLanguageSet() == Common::eStringType::ja;
    return MemWebServer[SelectWebServer] + "Texture_LobbyBannerBG_ja.png" + fresh() + (japanese ? "" : "&lang=en");
}
std::string ServerManager::SERVER_WEB_LINK() const {
    return MemWebServer[SelectWebServer] + "bannerlink.txt" + fresh();
}

// Returns the account's id in URL-safe Base64 without padding.
std::string ServerManager::GetBazzoAccountID() const {
    static constexpr char letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
    std::string text;
    std::uint32_t bits = 0;
    int count = 0;
    for (unsigned char byte : MemID) {
        bits = bits << 8 | byte;
        for (count += 8; count >= 6; count -= 6) text += letters[bits >> (count - 6) & 63];
    }
    if (count) text += letters[bits << (6 - count) & 63];
    return text;
}

void ServerManager::SerchServerObj() {
    auto* object = World::find("ServerManager");
    MemServer = object ? object->get<CServerConverter>() : nullptr;
    if (!MemServer)
        Log::error("there is no object \"ServerManager\" with a CServerConverter, so the game can't connect");
}

void ServerManager::ConnectServer() {
    if (!MemServer) SerchServerObj();
    MemLoginState = Common::eLoginState::Login_Ready;
    if (MemServer) MemServer->SocketConnect();
}

void ServerManager::SocketDisconnect() {
    if (MemServer) MemServer->SocketDisconnect();
}

void ServerManager::BreakLink() {
    SocketDisconnect();
    if (auto* title = ILoginFrame::current()) title->LinkLost();
}

bool ServerManager::isConnected() const { return MemServer && MemServer->Client.connected(); }
bool ServerManager::isLoggedIn() const { return isConnected() && MemLoginState == Common::eLoginState::Connect; }

void ServerManager::Login(const std::string& account, int type, int accessType) {
    Log::note("logging in with account type {}", type);
    SendAccountLoginReq(account, type, accessType);
}

void ServerManager::SendAccountLoginReq(const std::string& account, int type, int accessType) {
    MemLoginAccount = type == 0 ? "" : account;
    Ask(C2G_ACCOUNT_LOGIN_REQ{
        .Account_Type = static_cast<std::int8_t>(type),
        .Account = type == 0 ? "0" : account,
        .AuthKey = "",
        .CountryCode = MemCountry,
        .ModelName = CSDKInfoManager::GetInst().MemModelName,
        .AccessType = static_cast<std::int8_t>(accessType),
        .Memory = std::to_string(Device::memory()),
        .UDID = CBuildSettingManger::GetInst().GetGameVer(),
    });
    MemLoginState = Common::eLoginState::Login_ing;
}

bool ServerManager::showWait(PACKET packet) {
    if (!MemServer) return false;
    blockingRequests.insert(packet);
    CSceneLoadingManager::GetInst().OpenServerLoding();
    return true;
}

void ServerManager::send(PACKET id, const std::string& body) {
    if (!MemServer) return;
    bool answered = false;
    if (blockingRequests.contains(id)) News::sendingRequest.announce(id, body, answered);
    if (answered) return;
    auto packet = PacketCombine(static_cast<std::int32_t>(id), body);
    ServerReqTimeCheckOut(id, packet);
    // SendFailToGetAckReq sends it at the end of a reconnect. Sent here as well, a battle's entry would be paid twice.
    if (MemLoginState == Common::eLoginState::Login_ing && findResentRequest(id) && MemDisconnectCheck.contains(id))
        return;
    MemServer->Client.send(std::move(packet));
}

// Not called by the game

std::string ServerManager::SERVER_WEB_TERMS1() const {
    return MemWebServer[SelectWebServer] + "terms_1.html" + fresh();
}

std::string ServerManager::SERVER_WEB_TERMS2() const {
    return MemWebServer[SelectWebServer] + "terms_2.html" + fresh();
}
