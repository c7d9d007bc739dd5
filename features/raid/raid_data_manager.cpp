#include "features/raid/raid_data_manager.h"

#include "app/time_manager.h"
#include "data/raid.h"
#include "data/string_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "engine/log.h"
#include "features/dungeon/auto_battle.h"
#include "features/raid/loading.h"
#include "features/raid/raid_alram_manager.h"
#include "player/player_manager.h"
#include "ui/open_window.h"
#include "ui/popup_manager.h"

namespace {
constexpr auto roomList = "CGUIRaidBossListWin", roomWindow = "CGUIRaidBossBattleWin";

bool containsPlayer(const std::vector<std::int64_t>& users) { return std::ranges::count(users, player().userpk) > 0; }

// Updates what can change during a raid. Returns false if no table knows the beast.
bool updateRoom(RaidBossData& room, const SRaidRoomInfo& info) {
    if (!tables().GetMercenaryData(info.BC) || !tables().MemRaidBaseData.contains(info.BC)) {
        Log::warning("a raid was ignored, since its beast is in no table: {}", info.BC);
        return false;
    }
    room.RoomPK = info.UP;
    room.BossCode = info.BC;
    room.BossLv = Raid::levelOf(info.BC);
    room.BossEndTime = info.ET;
    room.BossMaxHp = info.MH;
    room.BossHP = info.Hp;
    room.RoomState = info.RS;
    room.EnterState = containsPlayer(info.UC);
    room.RewardState = containsPlayer(info.PL);
    return true;
}

void refreshWindow(const char* window) {
    if (auto* open = findOpenWindow<INGUIWin>(window)) open->Open();
}
}

std::string RaidBossData::title() const {
    return fmt::format("Lv.{} {}", BossLv, tables().GetMercenaryData(BossCode)->MemName.localized());
}
std::string RaidBossData::finder(int foundBy) const {
    return GetString(foundBy) + std::to_string(FindUserLv) + " " + literal(FindUserName);
}

const RaidBossData* CRaidDataManager::GetRaidBossRoomData(std::int64_t room) const {
    const auto found = MemRaidBossRoomData.find(room);
    return found == MemRaidBossRoomData.end() ? nullptr : &found->second;
}

const RaidRankData* CRaidDataManager::GetMyRankData() const {
    const auto own = std::ranges::find(RaidRewardUserList, player().userpk, &RaidRankData::UserPK);
    return own == RaidRewardUserList.end() ? nullptr : &*own;
}

bool CRaidDataManager::canJoin(const RaidBossData& room) const {
    return GetMyRankData() || std::ssize(RaidRewardUserList) < room.JoinMaxFriend;
}

int CRaidDataManager::attacksLeft(const RaidBossData& room) const {
    const auto* own = GetMyRankData();
    return std::max(room.JoinMaxValue - (own ? own->AttCount : 0), 0);
}

// Messages from the server

void CRaidDataManager::setRooms(const std::vector<SRaidRoomInfo>& rooms) {
    MemRaidBossRoomData.clear();
    RaidRoomPKData.clear();
    for (auto& room : rooms) UpdateRoomInfo(room);
    refreshWindow(roomList);
}

void CRaidDataManager::UpdateRoomInfo(const SRaidRoomInfo& data) {
    RaidBossData room{.FindUserName = data.UN.value_or(""),
                      .FindUserLv = data.UL,
                      .JoinMaxValue = data.MJ,
                      .EnterKeyValue = data.NK,
                      .JoinMaxFriend = data.MU};
    if (!updateRoom(room, data)) return;
    if (!std::ranges::count(RaidRoomPKData, room.RoomPK)) RaidRoomPKData.push_back(room.RoomPK);
    MemRaidBossRoomData[room.RoomPK] = room;
}

void CRaidDataManager::UpdateRoomInfoUI(const SRaidRoomInfo& data) {
    constexpr int found = 2214;
    UpdateRoomInfo(data);
    refreshWindow(roomList);
    refreshWindow(roomWindow);
    const auto* room = GetRaidBossRoomData(data.UP);
    if (!room) return;
    const auto beast =
        fmt::format("Lv{}.{}", room->BossLv, tables().GetMercenaryData(room->BossCode)->MemName.localized());
    CRaidAlramManager::SetAlram(filled(GetString(found), {{"<u>", literal(room->FindUserName)}, {"<v>", beast}}));
}

void CRaidDataManager::RaidBossListUpdate(const C2G_RAID_SEARCH_ACK& ack) {
    setRooms(ack.RoomInfoList);
    if (!findOpenWindow<INGUIWin>(roomList)) windows().OpenWindow(roomList);
}

void CRaidDataManager::RaidBossRoomInfo(const C2G_RAID_SEARCH_DETAIL_ACK& ack) {
    const auto found = MemRaidBossRoomData.find(ack.RoomInfo.UP);
    if (found == MemRaidBossRoomData.end())
        UpdateRoomInfo(ack.RoomInfo);
    else
        updateRoom(found->second, ack.RoomInfo);
    if (!GetRaidBossRoomData(ack.RoomInfo.UP)) return;

    RaidRewardUserList.clear();
    for (auto& one : ack.RoomUserList)
        RaidRewardUserList.push_back({one.PK, one.UL, one.UN.value_or(""), one.LC, one.AC, one.DM, one.RR});
    std::ranges::stable_sort(RaidRewardUserList, std::greater(), &RaidRankData::DamageValue);
    if (!RaidRewardUserList.empty() && RaidRewardUserList[0].Rank == 0)
        for (int rank = 0; auto& one : RaidRewardUserList) one.Rank = ++rank;
    windows().OpenWindow(roomWindow, ack.RoomInfo.UP);
}

void CRaidDataManager::SetRaidRewardBossRoomData(std::int64_t room, DateTime end) {
    const auto found = MemRaidBossRoomData.find(room);
    if (found == MemRaidBossRoomData.end()) return;
    found->second.RoomState = 1;
    found->second.BossHP = 0;
    found->second.BossEndTime = end;
    found->second.NewMark = true;
    refreshWindow(roomWindow);
    refreshWindow(roomList);
}

// The server has already counted the attack, so the battle starts even if the formation window was closed.
void CRaidDataManager::RaidBattleStart() {
    if (const auto room = MemRaidBossRoomData.find(RoomPK); room != MemRaidBossRoomData.end())
        room->second.EnterState = true;
    auto* team = dynamic_cast<BattleStarter*>(findOpenWindow<INGUIWin>("CGUIRaidFormationAttack"));
    team ? team->BattleChackOK() : loadBattle();
}

void CRaidDataManager::loadBattle() {
    frames().ChangeSceneClass<CFrameLoad_Raid>(Common::eSceneID::Frame_Load, false, Common::eSceneEffectType::FideInOut,
                                               0.5f, 0);
}

// Shows the rewards, which were sent by mail.
void CRaidDataManager::RaidRewardGet(const C2G_RAID_REWARD_ACK& ack) {
    const std::pair<int, int> rewards[] = {
        {ack.RewardCode_Search, 2183}, {ack.RewardCode_Join, 2184}, {ack.RewardCode_Damage, 2185}};
    CPopupData popup{.MemOpenType = Common::ePopupOpenType::OpenQuestFlare,
                     .MemBtnType = Common::ePopupBtnType::Type_Ok,
                     .MemTitle = GetString(2187),
                     .MemOktext = GetString(2188)};
    for (auto& [code, reason] : rewards)
        if (const auto* row = code ? tables().GetMailRewardData(code) : nullptr) {
            popup.MemBody +=
                (popup.MemBody.empty() ? "" : "\n") + std::string(row->Text.localized()) + GetString(reason);
            popup.rewards.push_back(Reward::mail(code));
        }
    popup.MemBody += GetString(2186);

    if (const auto room = MemRaidBossRoomData.find(std::exchange(RoomPK, 0)); room != MemRaidBossRoomData.end()) {
        room->second.RewardState = true;
        room->second.RoomState = 2;
        room->second.NewMark = false;
    }
    refreshWindow(roomWindow);
    refreshWindow(roomList);
    CPopupManager::GetInst().OpenPopup(std::move(popup));
}

// Marks in the lobby

bool CRaidDataManager::CheckRaidBossRoom() const {
    using enum RaidBossData::Status;
    return std::ranges::any_of(MemRaidBossRoomData, [now = serverNow()](auto& one) {
        const auto status = one.second.status();
        return (status == active || status == toCollect) && one.second.BossEndTime > now;
    });
}

bool CRaidDataManager::IsNewRaidBossRoom() const {
    return std::ranges::any_of(MemRaidBossRoomData, [now = serverNow()](auto& one) {
        return one.second.NewMark && one.second.BossEndTime > now;
    });
}

void CRaidDataManager::DelNewRaidBossRoom() {
    for (auto& [key, room] : MemRaidBossRoomData) room.NewMark = false;
}
