#include "app/news.h"
#include "app/scene_loading_manager.h"
#include "app/start_main.h"
#include "battle/dungeon_run.h"
#include "battle/engine/report.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "features/dungeon/requests.h"
#include "features/raid/raid_data_manager.h"
#include "features/siege/match_data.h"
#include "features/social/chat_manager.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/week_dungeon_mngr.h"
#include "net/answer.h"
#include "net/server_converter.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "protocol/user_data_parts.h"
#include "ui/exit_manager.h"
#include "ui/frame_load.h"
#include "ui/window_manager.h"

namespace {
void giveUp() {
    server().MemUserDataAck.reset();
    server().BreakLink();
}

void created(const C2G_USER_CREATE_ACK&) {
    windows().ClouseWindow("CNGUICreateNick");
    if (auto* title = ILoginFrame::now()) title->LoggedIn();
}
const Answer<C2G_USER_CREATE_ACK> creation{created, {}, giveUp};

// The player's data comes in five parts, and is applied with the last. False: the first one is missing.
template <class Part>
bool take(const Part& part) {
    if (server().MemUserDataAck)
        eachShared(part, *server().MemUserDataAck, [](auto& ofPart, auto& ofWhole) { ofWhole = ofPart; });
    else
        Log::error("{} came without the first part", nameOf(packetOf<Part>));
    return server().MemUserDataAck != nullptr;
}

// What it refuses, it tells with the last part.
void first(const C2G_USER_DATA_ACK1& part) {
    server().MemUserDataAck = std::make_shared<C2G_USER_DATA_ACK>();
    take(part);
}
const Answer<C2G_USER_DATA_ACK1> part1{first, first, giveUp};

void second(const C2G_USER_DATA_ACK2& part) {
    if (!take(part)) return;
    CMatchData::GetInst().MemEndSiegeTime = part.NextSiegeTime;
    const auto* main = StartMain::get();
    CMatchData::GetInst().MemCheckWeek =
        main && main->MemWarfareType != -1 ? static_cast<std::int8_t>(main->MemWarfareType) : part.CheckWeek;
}
const Answer<C2G_USER_DATA_ACK2> part2{second, {}, giveUp};
const Answer<C2G_USER_DATA_ACK3> part3{take<C2G_USER_DATA_ACK3>, {}, giveUp};
const Answer<C2G_USER_DATA_ACK4> part4{take<C2G_USER_DATA_ACK4>, {}, giveUp};

// The link is back, and the player's data is up to date: the game goes on where it was.
void reconnected() {
    server().MemDropServer = server().MemReconnectReq = false;
    server().MemDunEnterSendable = true;
    News::linkIsBack.tell();
    server().SendFailToGetAckReq();
    if (server().MemDisconnectCheck.contains(PACKET::C2G_REWARD_DUNGEON_CLEAR_REQ))
        SendDunPlayInfo(Report::story, static_cast<int>(dungeonRun().SelectDungeon), Report::dead(Common::Enemy));
    // The result window has the only ways out of a won battle.
    if (CExitManager::GetInst().CheckTutorial() && !windows().isOpen("CBattleReward")) {
        windows().ClouseWindow("WindowAllClose");
        windows().ClouseWindow("PopupAllClose");
    }
    server().m_ReserveTownOut = false;
    if (frames().GetNowSceneID() == Common::eSceneID::Frame_Town_0)
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
}

// The title waits for today's attendance too, but not for ever.
Routine goOnWithoutAttendance() {
    const auto told = [] { return CPlayerManager::GetInst().MemSetAttendanceData || !server().connected(); };
    co_await until([=, end = Clock::realNow() + 24] { return told() || Clock::realNow() >= end; });
    if (told()) co_return;
    Log::warning("the server has told no attendance");
    CPlayerManager::GetInst().MemSetAttendanceData = true;
}

void last(const C2G_USER_DATA_ACK5& part) {
    chat().AllClearChat(true);
    if (!take(part)) {
        if (!CPlayerManager::GetInst().MemSetEndUserData) giveUp();  // somebody waits for it
        return;
    }
    const auto data = std::move(server().MemUserDataAck);
    if (data->Result != 0) {
        server().ErrorPopup(data->Result);
        return server().LoginFailed();
    }
    CPlayerManager::GetInst().SetPlayerData(*data, server().MemUserDataType == 1);
    roster().FirstSettingDungeonFormation();
    server().MemLoginState = Common::eLoginState::Connect;
    if (server().MemReconnectReq) reconnected();
    if (!CPlayerManager::GetInst().MemSetAttendanceData && server().MemServer)
        server().MemServer->start(goOnWithoutAttendance());
}
const Answer<C2G_USER_DATA_ACK5> part5{last, {}, giveUp};

// What else the server tells at the login
const Answer<C2G_USER_DATA_RAID_ACK> raid{[](const auto& ack) {
    for (auto& room : ack.RoomInfoList) CRaidDataManager::GetInst().UpdateRoomInfo(room);
}};
const Answer<C2G_USER_DATA_REWARD_ATTENDANCE_ACK> comebackGift{[](const auto& ack) {
    CPlayerManager::GetInst().ReturnUserRewardNum = ack.Comeback_RewardNum;
    CPlayerManager::GetInst().ReturnUserRewardTime = ack.Comeback_RewardDate;
}};
const Answer<C2G_USER_DATA_NEW_ATTENDANCE_ACK> newcomerGift{[](const auto& ack) {
    CPlayerManager::GetInst().NewUserRewardNum = ack.NewUser_RewardNum;
    CPlayerManager::GetInst().NewUserRewardTime = ack.NewUser_RewardDate;
}};
const Answer<C2G_USER_DATA_GUILDMESSAGE_ACK> guildChat{[](const auto& ack) { chat().SetGuildChatUserLoad(ack); }};
const Answer<C2G_USER_DATA_VEVUVETOWER_ACK> vevuveTower{[](const auto& ack) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    player().TowerInfo = ack.TowerInfo;
    player().VevuveTower_AtkCount = ack.VevuveTower_AtkCount;
}};
const Answer<C2G_USER_DATA_ANCIENTTEMPLE_ACK> temples{[](const auto& ack) {
    auto& weekly = CWeekDungeonMngr::GetInst();
    weekly.MemSerCloseTime.clear();
    for (auto& temple : ack.AnCientTempleList) weekly.SetCloseTime(temple.map_index, temple.closetime);
}};
const Answer<C2G_USER_DATA_BURNINGCRUSADE_ACK> crusade{[](const auto& ack) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    CBurningCrusadeManager::GetInst().SetData(ack.BurningCrusade);
}};
const Answer<C2G_USER_DATA_EVENTMATERIALITEM_ACK> crusadeMaterial{[](const auto& ack) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    CBurningCrusadeManager::GetInst().SetMaterial(ack.EventMaterialItem);
}};
}
