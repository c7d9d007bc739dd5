#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/object.h"
#include "engine/singleton.h"
#include "protocol/codec.h"
#include "protocol/errors.h"
#include "protocol/packet.h"

class CServerConverter;
namespace ServerNet::Protocol::Tcp {
struct SBurningCrusadeChar;
}

namespace Common {
enum class eLoginState {
    None,         // no link
    Connect,      // logged in, and the player's data is there
    Login_Ready,  // connecting
    Login_ing,    // the login, or a reconnect, is under way
    Login_End     // logged in; the data follows
};
enum class eUserType { NONE, Qarvo, Guest, FaceBook, Google, MAX };  // how an account logs in
}

// All talk with the game server. What the game asks for stands in requests/, what answers do in answers/, a file for
// each feature.
class ServerManager : public CSingleton<ServerManager> {
public:
    using Keys = std::vector<std::int64_t>;  // of soldiers or items
    using Crusaders = std::vector<ServerNet::Protocol::Tcp::SBurningCrusadeChar>;

    // The web addresses: of the test system and of the live one.
    int SelectWebServer = 0;
    std::string MemWebServer[2] = {"http://127.0.0.1:8080/in/", "http://127.0.0.1:8080/jp/"};
    std::string MemBazzoAdress[2], MemBazzoHome[2];  // the outside item market
    static std::string fresh();                      // makes an address new, so that no cache answers for it
    std::string SERVER_IP_LIST() const;
    std::string SERVER_WEB() const;       // the lobby's banner
    std::string SERVER_WEB_LINK() const;  // what a tap on it opens
    std::string SERVER_WEB_TERMS1() const;
    std::string SERVER_WEB_TERMS2() const;
    std::string BAZZO_ADRESS() const { return MemBazzoAdress[SelectWebServer]; }
    std::string BAZZO_HOME() const { return MemBazzoHome[SelectWebServer]; }
    std::string GetBazzoAccountID() const;  // as the market writes it
    bool WEB_SENDING = false;               // a call to the market is under way

    // The chosen entry of the server list
    std::string MemSerList;  // the whole list, as it came
    std::string MemSerName, MemSerIP, MemCDN;
    int MemSerPort = 0;  // 0: none is chosen
    bool MemPlug = false, MemClause = false;
    bool MemGoogleLogin = false, MemFaceBookLogin = false, MemGuestLogin = false;
    int m_bazzoCheckFlag = 1;  // the title asks the item market after the login
    int m_bazzoHasAccount = 0;

    // The account. Its id is all that a login needs: it never goes into a log as it is.
    std::string MemID;
    std::string MemLoginAccount;      // whom the last login asked for: an id, an address, or nobody
    std::string MemCountry, MemUUID;  // as the device tells them
    int MemLoginAccessType = 0, MemSaveLoginAccessType = 0;  // of the account; of the link asked for (eUserType)
    void SetAccountData(std::string id) { MemID = std::move(id); }
    const std::string& GetAccountID() const { return MemID; }

    // The link
    Ref<CServerConverter> MemServer;
    Common::eLoginState MemLoginState = Common::eLoginState::None;
    bool MemDropServer = false;        // it broke off; the main loop offers a reconnect where that is possible
    bool MemReconnectReq = false;      // the player wants it back: log in again, load the data again
    bool MemSendReconnectReq = false;  // connected again; the login goes out with the next frame
    bool m_PauseReconnect = false;     // an effect plays that no popup may interrupt
    bool m_TryQarvoLogin = false, m_TryQarvoLogout = false;  // another login, or a logout: leave the link alone
    bool MemChangeProc = false;                              // the next look at the link is skipped
    bool m_ReserveTownOut = false;                           // the town leaves for the lobby
    bool m_QuitReserved = false, m_CheckVer = false;         // the title quits; the version was checked
    bool MemDunEnterSendable = true;                         // no request to enter a battle is under way
    bool MemFirstStart = false;                              // the lobby has been seen

    void SerchServerObj();  // finds the link on the object "ServerManager"
    void ConnectServer();
    void SocketDisconnect();
    void BreakLink();  // it is of no use any more: as if the server had closed it
    bool linked() const;
    bool connected() const;  // linked, logged in, and the player's data is there

    void Login(const std::string& account, int type, int accessType);
    void SendAccountLoginReq(const std::string& account, int type, int accessType);
    void ReserveSendReconnectReq() { MemSendReconnectReq = true; }
    void LoginFailed();       // the player has read why, and may try again
    void SendReconnectReq();  // once a frame: the login that was reserved, as soon as the scene allows it

    // Offers to connect again, or to quit
    void ReConnectSocket();
    void ReconnectOkButtonDelegate();
    void ReconnectCancelButtonDelegate();

    // What popups about the link lead to
    void DisconnectBye();
    void PlaystoreURL();
    void GoLobby();
    void Logout();
    void AllCloseDelegate();
    void GoMailBox();

    // Tells the player why the server refused. `code` is an ERR_CODE.
    void ErrorPopup(int code);

    // Sends a record. Ask also covers the screen until the answer is there.
    template <class Record>
    void Send(const Record& record) {
        send(packetOf<Record>, encode(record));
    }
    template <class Record>
    void Ask(const Record& record) {
        if (showWait(packetOf<Record>)) Send(record);
    }
    void send(PACKET packet, const std::string& body);

    // Applies a message of the server: head and body.
    void RecivePacket(std::string_view packet);

    // Requests that wait for their answer: whole packets, the oldest first. One watch looks after each kind.
    struct Pending {
        std::deque<std::string> packets;
        Running watch;
    };
    std::map<PACKET, Pending> MemDisconnectCheck;
    void SendFailToGetAckReq();  // sends again what a battle still waits for
    // Answers to what was asked over the old link won't come. A reconnect keeps what can be sent again.
    void NewLink(bool newLogin);
    int MemUserDataType = 1;  // of the player's data that was asked for last
    std::shared_ptr<ServerNet::Protocol::Tcp::C2G_USER_DATA_ACK> MemUserDataAck;  // its parts that have come so far

    // Account and system
    void SendPing();
    void SendCheckVer(int ver1, int ver2, int ver3);
    void SendAskServerTime();
    void HomeBtPushReq(const std::string& text);
    void SendClientReporting(const std::string& text);
    void SendEventReq();
    void SendAccountLink(const std::string& id, int type);
    void SendAccountEmailInsert(int type, const std::string& id, const std::string& email);
    void SendAccountEmailInfo();
    void SendGameLeave();

    // User
    void SendUserCreateReq(const std::string& nickname);
    void SendChangeNIcknameReq(const std::string& nickname);
    void SendUserDataReq();
    void SendDungeonUserDataReq(int type);  // again, from where the player is: 2 battle, 3 arena, 4 siege
    void SendTutorial(std::int64_t state);
    void SendTutorialComplete(int index);
    void SendReview();
    void SendZENDESK(const std::string& text);

    // Bytes that pass as they are, and get no answer
    void SendZENDESKA(const std::vector<std::uint8_t>& bytes);
    void SendZENDESKB(const std::vector<std::uint8_t>& bytes);
    void SendZENDESKC(const std::vector<std::uint8_t>& bytes);
    void SendZENDESKD(const std::vector<std::uint8_t>& bytes);
    void SendZENDESKE(const std::vector<std::uint8_t>& bytes);
    void SendZENDESKF(const std::vector<std::uint8_t>& bytes);
    void SendZENDESKG(const std::vector<std::uint8_t>& bytes);

    // Soldiers
    void ChangeLeaderReq(std::int64_t soldier);
    void SendSoldierEnchant(std::int64_t soldier, const Keys& materials);
    void SendSoldierEvolution(std::int64_t soldier);
    void SendSoldierWakeup(std::int64_t soldier, std::int64_t material);
    void SendSoldierTranscend(std::int64_t soldier, std::int64_t other);
    void SendSoldierCompose(std::int64_t soldier, std::int64_t other);
    void SingleSoliderSale(std::int64_t soldier);
    void ListSoliderSale(const Keys& soldiers);
    void SendSoldierInvenAdd();
    void SendFomationUpgrade(int board);

    // Items
    void SendItemInvenAdd();
    void SendItemEquip(std::int64_t soldier, std::int64_t item, int equipType);
    void SendItemUpGrade(std::int64_t item, int type);
    void SendItemEnchant(std::int64_t item, const Keys& materials);
    void SendCombinationMat(int itemCode);
    void SendItmSale(std::int64_t item);
    void SendListItmSale(const Keys& items);
    void SendItemProduce(int type, std::int64_t first, std::int64_t second, std::int64_t third, std::int64_t fourth);

    // Shop
    void SendCashShopBuy(int shopindex);
    void SendShopBuy(int shopindex, int freeBuy);
    void SendMileageBuy();
    void SendCaratAccrueBuy(std::int64_t index);
    void SendCaratPackBuy(int index);

    // Dungeons. An int `win` is 1 for a victory.
    void SendDungeonEnterReq(int dungeon, std::int64_t friendUser, const Keys& soldiers);
    void DungeonClearReward(int dungeon, int star, int seconds, std::int64_t friendUser, const Keys& soldiers,
                            bool win);
    void SendDunPlayInfo(int type, int dungeon, int kills);
    void HellDungeonCountInit();
    void SendWeekDunEnter(int dungeon);
    void SendWeekDunOpenEnter(int index);
    void SendClearWeekDun(int dungeon, int win, const Keys& soldiers, int seconds);
    void SendDestinyTowerEnter(int dungeon);
    void SendClearDestinyTower(int win, const Keys& soldiers, int seconds);
    void SendStarReward(int code);
    void SendEventDunReward(int code);

    // The Vevuve tower and the crusade
    void VevuveTowerStart(const Keys& soldiers);
    void SendVevuveStarReward(int code);
    void VevuveRankingView();
    void SendBurningCrusadeEnter();
    void SendBurningCrusadeMatch();
    void SendBurningCrusadeBoxOpen();
    void SendBurningCrusadeRecovery();
    void SendBurningCrusadeReward(int battleReward, const Crusaders& mine, const Crusaders& enemies);
    void SendBurningCrusadeRewardPuzzle(int index);

    // Raids
    void SendGetRaidBossList();
    void SendGetRaidBossRoomInfo(std::int64_t room);
    void SendRaidBattleStart(std::int64_t room);
    void SendRaidBattleEnd(int damage);
    void SendRaidGetReward(std::int64_t room);

    // Siege
    void LoadMyMatchData();
    void TownFirstDefFormaiton();
    void SerchMatching();
    void MatchingTimeInit();
    void MatchStart(int spendCarat);
    void MatchRankingView(int tab, int page);
    void MatchRankingUserInfo(std::int64_t user);
    void SendMatchingRecord();
    void SendWarfareRewardReq(int victory, float perHp, int dieChar, int runAway, int star);
    void SendWarfareAttackWeaponEnchant(int unit);
    void SendWarfradeDefenceWeaponEnchant(int unit);
    void SendWarfareAttackUnitRankUp(int unit, int recipe);
    void SendWarfareDefUnitRankUp(int unit, int recipe);
    void SendSiegeKeyReset();

    // Guild
    void SendCreateGuild(const std::string& name, const std::string& text, int emblem);
    void SendFindGuild(const std::string& name);
    void SendRequestGuild(std::int64_t guild);
    void SendGuildRequestCancel(std::int64_t guild);
    void SendGetGuildInfo();
    void SendGuildMemberInfo(std::int64_t user);
    void SendSetGuildJoinType(int type, std::int64_t guild);
    void SendGuildRequestUser(std::int64_t guild);
    void SendGuildJoinApecct(std::int64_t user, int answer);
    void SendGuildWithdrawal(std::int64_t guild);
    void SendGuildMemberOut(std::int64_t user);
    void SetGuildMaster(int position, std::int64_t user);
    void SendGuildTextChange(int type, const std::string& text);
    void SendGuildDestory();
    void SendGuildAttendance();
    void SendGuildPuzzleSelect();
    void SendMakeGallon(const std::array<std::int64_t, 5>& soldiers, const std::array<std::int64_t, 5>& items);
    void SendGuildMarketBuy(int index);
    void SendGuildGiveGold(int gold);
    void SendGuildSkillChange(const std::array<std::int32_t, 4>& skills);
    void SendGuildBuildingUpgrade(int type);

    // Guild battle. Places on the map count from 0.
    void SendGuildBattleInfo();
    void SendGuildBattleRank();
    void SendGuildBattleOccupyInfo();
    void SendGuildBattlePccupyDetailInfo(int place);
    void SendGuildBattleOccupy(int place, int type, const std::vector<std::int32_t>& hp);
    void SendGuildBattleStart(int place);
    void SendGuildBattleDefFormationSave();

    // Friends
    void FriendRequest(std::int64_t user);
    void FriendAccet(std::int64_t user);
    void FriendDelete(std::int64_t user);
    void FriendCancelSend(std::int64_t user);
    void FriendSerch(const std::string& nickname);
    void FriendGetRecommend();
    void FriendInfoData(std::int64_t user);
    void FriendHonorSend(std::int64_t user);
    void FriendHonorSend2(std::int64_t user);
    void FriendHonorSend_ALL(std::int64_t user);  // one of many: the player doesn't wait
    void SendFriendReferCodeInsert(const std::string& code);
    void SendFriendReferReward(int index);

    // Chat
    void SendChatChannel(int channel = -1);
    void SendChat(const std::string& message);
    void SendGuildChatting(const std::string& message);
    void SendRequestGuildChat(std::int64_t sequence);

    // What players write about a soldier
    void SendMarkSoldierVisitorbook(int code, int points);
    void SendSoldierBoardData(int code, int searchType);
    void SendSoldierBoardWriteComment(int code, const std::string& text);
    void SendSoldierBoardLike(int code, const std::string& nickname);
    void SendSoldierBoardReport(int code, const std::string& nickname);
    void SendSoldierBoardDelete(int code);

    // Mail
    void SendMailBoxLoad();
    void SendReciveMail(std::int64_t mail);

    // Quests, achievements and events
    void SendGetAchievementResult(std::int64_t achievement);
    void SendVelmora_Reward();
    void SendQuestComplete(int quest);
    void SendEventType1(int index);
    void SendEventType2(int level);
    void SendRollete();
    void SendGrowPackageReward(int level);
    void SendGoogleQuestClear();
    void SendReturnUserReward(int index);
    void SendNewUserReward(int index);
    void SendTRKeyReward(int index);
    void SendAccessTimeReward(int index);

private:
    bool showWait(PACKET request);  // false: there is no link at all
    void ServerReqTimeCheckOut(PACKET request, const std::string& packet);
    void watch(PACKET request);
    bool answered(PACKET answer);  // true: the player was kept waiting for it
    bool unanswered(PACKET request);
    void drop(PACKET request);
    void connectAgain();
    void armLastChance();
    void watchLink();
    void checkLink();
    bool mayOfferReconnect() const;

    std::set<PACKET> waits;  // requests that cover the screen until their answer is there
    Running MemDisconnectCoroutine, lastChance;

    // The routines run on the link's object. They live longer than a manager may.
    static Routine CheckAckTimeout(PACKET packet);
    static Routine CheckServerConnection();
    static Routine LastChanceToReconnect();
    static Routine SomeDelay();
};
inline ServerManager& server() { return ServerManager::GetInst(); }
extern template class CSingleton<ServerManager>;
