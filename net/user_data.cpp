#include "app/news.h"
#include "engine/clock.h"
#include "engine/log.h"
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

// Adds one of the five parts in which the player's data arrives. The data is applied with the last one. Returns false
// if the first part is missing.
template <class Part>
bool addPart(const Part& part) {
    if (server().MemUserDataAck)
        eachShared(part, *server().MemUserDataAck, [](auto& ofPart, auto& ofWhole) { ofWhole = ofPart; });
    else
        Log::error("{} came without the first part", nameOf(packetOf<Part>));
    return server().MemUserDataAck != nullptr;
}

// Also called if the server has refused the request: applyLastPart() handles the refusal.
void addFirstPart(const C2G_USER_DATA_ACK1& part) {
    server().MemUserDataAck = std::make_shared<C2G_USER_DATA_ACK>();
    addPart(part);
}
const Answer<C2G_USER_DATA_ACK1> part1{addFirstPart, addFirstPart, giveUp};

const Answer<C2G_USER_DATA_ACK2> part2{addPart<C2G_USER_DATA_ACK2>, {}, giveUp};
const Answer<C2G_USER_DATA_ACK3> part3{addPart<C2G_USER_DATA_ACK3>, {}, giveUp};
const Answer<C2G_USER_DATA_ACK4> part4{addPart<C2G_USER_DATA_ACK4>, {}, giveUp};

// Called after a reconnect, once the player's data is up to date. The game goes on where it was; only the guild's town
// is left for the lobby.
void resumeGame() {
    server().MemDunEnterSendable = true;
    server().SendFailToGetAckReq();
    News::reconnected.announce();
    if (CExitManager::GetInst().CheckTutorial()) windows().closeOnDisconnect();  // unless a tutorial is running
    if (frames().GetNowSceneID() == Common::eSceneID::Frame_Town_0 && !server().isBattleEntryPending())
        frames().ChangeSceneClass<CFrameLoad_Lobby>(Common::eSceneID::Frame_Load);
}

// The title also waits for today's attendance, but only for 24 seconds.
Routine goOnWithoutAttendance() {
    const auto isDone = [] { return CPlayerManager::GetInst().MemSetAttendanceData || !server().isLoggedIn(); };
    co_await until([=, end = Clock::realNow() + 24] { return isDone() || Clock::realNow() >= end; });
    if (isDone()) co_return;
    Log::warning("the server hasn't sent today's attendance");
    CPlayerManager::GetInst().MemSetAttendanceData = true;
}

void applyLastPart(const C2G_USER_DATA_ACK5& part) {
    if (!addPart(part)) {
        if (!CPlayerManager::GetInst().MemSetEndUserData) giveUp();  // the game is waiting for the data
        return;
    }
    const auto data = std::move(server().MemUserDataAck);
    if (data->Result != 0) {
        server().ErrorPopup(data->Result);
        return server().LoginFailed();
    }
    CPlayerManager::GetInst().SetPlayerData(*data, server().MemUserDataType == 1);
    roster().FirstSettingDungeonFormation(server().GetAccountID());
    using enum Common::eLoginState;
    if (std::exchange(server().MemLoginState, Connect) == Login_ing) resumeGame();  // in the title, it is Login_End
    if (!CPlayerManager::GetInst().MemSetAttendanceData && server().MemServer)
        server().MemServer->start(goOnWithoutAttendance());
}
const Answer<C2G_USER_DATA_ACK5> part5{applyLastPart, {}, giveUp};
}
