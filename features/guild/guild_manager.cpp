#include "features/guild/guild_manager.h"

#include "battle/news.h"
#include "data/tables.h"
#include "features/guild/requests.h"
#include "player/player_manager.h"
#include "ui/frame_load.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

template class CSingleton<CGuildManager>;

using namespace Common;

// In battles, the blessings work like passive skills of the player's soldiers.
static const Listener battleSkills{News::skillsBegin, [](std::vector<std::uint32_t>& skills) {
                                       const auto own = guild().GetGuildSkillCode();
                                       skills.insert(skills.end(), own.begin(), own.end());
                                   }};

SGuildMember& CGuildManager::MemMyInfo() {
    static SGuildMember nobody;
    const auto own = std::ranges::find(MemGuildMemberList, player().userpk, &SGuildMember::user_pk);
    if (own != MemGuildMemberList.end()) return *own;
    return nobody = {};
}

bool CGuildManager::isMaster() const {
    const auto* own = GetGuildMemegerData(player().userpk);
    return own && own->position == eMaster;
}
bool CGuildManager::isOfficer() const {
    const auto* own = GetGuildMemegerData(player().userpk);
    return own && own->position != eNone;
}

void CGuildManager::sort(std::vector<SGuildMember>& members) {
    static constexpr int rank[] = {2, 0, 1};  // the order of master, sub-masters and others, by eGuildPostion
    std::ranges::sort(members, {}, [](auto& one) {
        const int first = one.position >= eNone && one.position <= eSubMaster ? rank[one.position] : 2;
        return std::tuple(first, -one.level, -one.donategold, -one.user_pk);
    });
}

const SGuildMember* CGuildManager::GetGuildMemegerData(std::int64_t user) const {
    const auto found = std::ranges::find(MemGuildMemberList, user, &SGuildMember::user_pk);
    return found == MemGuildMemberList.end() ? nullptr : &*found;
}

int CGuildManager::GetGuildSubMasterCnt() const {
    return static_cast<int>(std::ranges::count(MemGuildMemberList, eSubMaster, &SGuildMember::position));
}

int CGuildManager::levelOf(eBuildingType building) const {
    switch (building) {
        case eBuildingType::Castle: return MemGuildCastle.level;
        case eBuildingType::Market: return MemGuildMarket.level;
        case eBuildingType::Temple: return MemGuildTemple.level;
        case eBuildingType::Lab: return MemGuildGallonFactory.level;
        default: return 0;
    }
}

std::array<std::int64_t, 16> CGuildManager::pieces(const SGuildPuzzle& p) {
    return {p.draw_1, p.draw_2,  p.draw_3,  p.draw_4,  p.draw_5,  p.draw_6,  p.draw_7,  p.draw_8,
            p.draw_9, p.draw_10, p.draw_11, p.draw_12, p.draw_13, p.draw_14, p.draw_15, p.draw_16};
}

std::array<std::int32_t, 4> CGuildManager::GetGuildSkillIndexs() {
    const auto& own = MemMyInfo();
    return {own.skill_1, own.skill_2, own.skill_3, own.skill_4};
}

int CGuildManager::GetGuildSkillCnt() {
    return static_cast<int>(std::ranges::count_if(GetGuildSkillIndexs(), [](int index) { return index > 0; }));
}

std::vector<std::uint32_t> CGuildManager::GetGuildSkillCode() {
    std::vector<std::uint32_t> codes;
    for (const auto index : GetGuildSkillIndexs())
        if (const auto* skill = index ? tables().GetGuildSkillData(index) : nullptr; skill && skill->Type == 0)
            codes.push_back(static_cast<std::uint32_t>(skill->Code));
    return codes;
}

bool CGuildManager::CheckRequestGuild(std::int64_t pk) const {
    return std::ranges::count(MemRequestGuildList, pk, &SGuildRequest::guild_pk) > 0;
}
bool CGuildManager::CheckRequestGuild(std::string_view name) const {
    return std::ranges::any_of(MemRequestGuildList, [&](auto& one) { return one.name == name; });
}

void CGuildManager::GuildDataSetting(const SGuild& info, const std::vector<SGuildMember>& members) {
    MemGuildInfo = info;
    MemGuildMemberList = members;
    sort(MemGuildMemberList);
}

void CGuildManager::leave() {
    DestroyInst();
    GuildWindow::notifyAll(PACKET::C2G_GUILD_WITHDRAWAL_ACK);
}

void CGuildManager::beginDay() {
    for (auto& member : MemGuildMemberList) {
        member.attendance_time = {};
        member.draw_count = 0;
    }
}

void CGuildManager::SendGuildInfo() {
    SendGetGuildInfo();
    CPopupManager::GetInst().ClosePopup();
}

// Does nothing in a battle: a notice from the town may still be open there, but must not end it.
void CGuildManager::MoveLobbyDelegate() {
    CPopupManager::GetInst().ClosePopup();
    const auto scene = frames().GetNowSceneID();
    if (scene != eSceneID::Frame_Town_0 && scene != eSceneID::Frame_Lobby) return;
    // If a team is about to leave for a battle that is paid for, closing its window starts the battle. The change to
    // the lobby is then refused.
    windows().ALLCloseWindow();
    frames().ChangeSceneClass<CFrameLoad_Lobby>(eSceneID::Frame_Load);
}

void GuildWindow::notifyAll(PACKET packet) {
    for (auto kind : {eWinType::BackGroundWin, eWinType::Window, eWinType::Popup, eWinType::SingletonWin})
        for (const auto& name : std::vector(windows().opened(kind)))
            if (auto* window = windows().find<GuildWindow>(name)) window->changed(packet);
}

// Not called by the game

bool CGuildManager::CheckGuildSkill(int index) { return std::ranges::count(GetGuildSkillIndexs(), index) > 0; }

static bool replaceSkill(SGuildMember& own, int before, int now) {
    for (auto* place : {&own.skill_1, &own.skill_2, &own.skill_3, &own.skill_4})
        if (*place == before) {
            *place = now;
            return true;
        }
    return false;
}

void CGuildManager::SetGuildSkill(int index) {
    if (replaceSkill(MemMyInfo(), 0, index)) GuildWindow::notifyAll(PACKET::C2G_GUILD_SKILL_EQUIP_ACK);
}

void CGuildManager::SetDeletGuildSkill(int index) {
    if (replaceSkill(MemMyInfo(), index, 0)) GuildWindow::notifyAll(PACKET::C2G_GUILD_SKILL_EQUIP_ACK);
}
