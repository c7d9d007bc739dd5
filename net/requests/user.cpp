#include "engine/prefs.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "protocol/records.h"
#include "tutorial/tutorial_manager.h"

void ServerManager::SendUserCreateReq(const std::string& nickname) { Ask(C2G_USER_CREATE_REQ{.NickName = nickname}); }
void ServerManager::SendChangeNIcknameReq(const std::string& nickname) {
    Ask(C2G_USER_NICKNAME_CHANGE_REQ{.NickName = nickname});
}

void ServerManager::SendUserDataReq() { SendDungeonUserDataReq(1); }
void ServerManager::SendDungeonUserDataReq(int type) {
    Send(C2G_USER_DATA_REQ{
        .Type = static_cast<std::uint8_t>(type), .RepeatCount = Prefs::get("accCreateCnt", 0), .Check = 1});
    MemUserDataType = type;
    CPlayerManager::GetInst().MemAskUserData = true;
    CPlayerManager::GetInst().MemSetEndUserData = false;
}

void ServerManager::SendTutorial(std::int64_t state) { Send(C2G_USER_TUTORIAL_REQ{.SideTutorial = state}); }
void ServerManager::SendTutorialComplete(int index) {
    CTutorialMngr::GetInst().MemTurorialCompleteIdx = index;
    Ask(C2G_USER_TUTORIALQUEST_REQ{.Index = index});
}

void ServerManager::SendReview() { Ask(C2G_REVIEW_REQ{.Review = 1}); }
void ServerManager::SendZENDESK(const std::string& text) { Ask(C2G_USER_ZENDESK_REQ{.data = text}); }

void ServerManager::SendZENDESKA(const std::vector<std::uint8_t>& bytes) { Send(C2G_ABCDEFGH_REQ{.A = bytes}); }
void ServerManager::SendZENDESKB(const std::vector<std::uint8_t>& bytes) { Send(C2G_IGHKMLOP_REQ{.A = bytes}); }
void ServerManager::SendZENDESKC(const std::vector<std::uint8_t>& bytes) { Send(C2G_QRSTUVWX_REQ{.A = bytes}); }
void ServerManager::SendZENDESKD(const std::vector<std::uint8_t>& bytes) { Send(C2G_YZABCDEF_REQ{.A = bytes}); }
void ServerManager::SendZENDESKE(const std::vector<std::uint8_t>& bytes) { Send(C2G_GHIJKLMN_REQ{.A = bytes}); }
void ServerManager::SendZENDESKF(const std::vector<std::uint8_t>& bytes) { Send(C2G_OPQRSTUV_REQ{.A = bytes}); }
void ServerManager::SendZENDESKG(const std::vector<std::uint8_t>& bytes) { Send(C2G_WXYZABCD_REQ{.A = bytes}); }
