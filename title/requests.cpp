#include "title/requests.h"

#include "net/server_converter.h"
#include "net/server_manager.h"
#include "protocol/records.h"

// Clears m_TryQarvoLogin after 10 seconds, in case no response does. While it is set, the wait overlay has no timeout.
static Routine SomeDelay() {
    co_await seconds(10);
    server().m_TryQarvoLogin = false;
}

void SendAccountLink(const std::string& id, int type) {
    server().MemSaveLoginAccessType = type;
    server().Ask(C2G_ACCOUNT_INTERLOCK_REQ{.ChangeID = id, .AccessType = static_cast<std::int8_t>(type)});
    if (server().MemServer) server().MemServer->start(SomeDelay());
}

void SendUserCreateReq(const std::string& nickname) { server().Ask(C2G_USER_CREATE_REQ{.NickName = nickname}); }
void SendChangeNIcknameReq(const std::string& nickname) {
    server().Ask(C2G_USER_NICKNAME_CHANGE_REQ{.NickName = nickname});
}

void SendZENDESK(const std::string& text) { server().Ask(C2G_USER_ZENDESK_REQ{.data = text}); }

// Not called by the game

void SendCheckVer(int ver1, int ver2, int ver3) {
    server().Send(
        C2G_SERVER_VERSION_REQ{.Version_First = ver1, .Version_Second = ver2, .Version_Third = ver3, .Check = 1});
}

void SendAccountEmailInsert(int type, const std::string& id, const std::string& email) {
    server().Ask(
        C2G_ACCOUNT_EMAIL_INSERT_REQ{.Type = static_cast<std::uint8_t>(type), .Id = id, .Email = email, .Check = 1});
}
void SendAccountEmailInfo() { server().Ask(C2G_ACCOUNT_EMAIL_INFO_REQ{.Check = 1}); }
void SendGameLeave() { server().Ask(C2G_ACCOUNT_LEAVE_REQ{.Check = 1}); }

void SendZENDESKA(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_ABCDEFGH_REQ{.A = bytes}); }
void SendZENDESKB(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_IGHKMLOP_REQ{.A = bytes}); }
void SendZENDESKC(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_QRSTUVWX_REQ{.A = bytes}); }
void SendZENDESKD(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_YZABCDEF_REQ{.A = bytes}); }
void SendZENDESKE(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_GHIJKLMN_REQ{.A = bytes}); }
void SendZENDESKF(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_OPQRSTUV_REQ{.A = bytes}); }
void SendZENDESKG(const std::vector<std::uint8_t>& bytes) { server().Send(C2G_WXYZABCD_REQ{.A = bytes}); }
