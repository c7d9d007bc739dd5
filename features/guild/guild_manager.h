#pragma once
#include <deque>

#include "data/guild_rules.h"
#include "engine/singleton.h"
#include "protocol/packet.h"
#include "protocol/records.h"
#include "ui/window.h"

// The player's guild, as the server tells it: the guild, its members and its buildings. Without a guild all of it is
// empty. The guild of the web service is another one.
class CGuildManager : public CSingleton<CGuildManager> {
public:
    SGuild MemGuildInfo;                           // without a key: none
    std::vector<SGuildMember> MemGuildMemberList;  // the master first, then who helps to lead, then by level
    SGuildMember& MemMyInfo();                     // the player's own entry, or an empty one
    bool has() const { return MemGuildInfo.guild_pk != 0 && MemGuildInfo.level >= 1; }
    bool leads() const;    // the master
    bool officer() const;  // or a sub-master
    static void sort(std::vector<SGuildMember>& members);
    const SGuildMember* GetGuildMemegerData(std::int64_t user) const;
    int GetGuildSubMasterCnt() const;

    // The buildings
    SGuildCastle MemGuildCastle;
    SGuildMarket MemGuildMarket;
    SGuildTemple MemGuildTemple;
    SGuildPuzzle MemGuildPuzzle;
    int drawn = 0;  // the piece that was uncovered last, from 1
    SGuildCoinMake MemGuildGallonFactory;
    int levelOf(Common::eBuildingType building) const;                       // 0: the building has none
    static std::array<std::int64_t, 16> pieces(const SGuildPuzzle& puzzle);  // not 0: it is uncovered

    // The player's four places at the altar: indices of the table of skills, 0 where one is empty.
    std::array<std::int32_t, 4> GetGuildSkillIndexs();
    std::array<std::int32_t, 4> sentSkills{};  // they count once they are accepted
    int GetGuildSkillCnt();
    bool CheckGuildSkill(int index);
    void SetGuildSkill(int index);                   // into the first free place
    void SetDeletGuildSkill(int index);              // out of its place
    std::vector<std::uint32_t> GetGuildSkillCode();  // what they are in battle
    static int UesSkillSlotCnt(int altarLevel) { return GuildRules::openSkillSlots(altarLevel); }

    // Looking for a guild
    std::vector<SGuildRequest> MemRequestGuildList;     // those that the player has applied to
    std::vector<SGuildRequest> found;                   // by the last search, without those
    std::vector<SGuildMasterRequestlist> applicants;    // to the player's own guild
    SGuildRequest visitedGuild;                         // another guild that is looked at
    std::vector<SGuildMember> visited;                  // its members
    bool MemSetFindGuild = false;                       // a search was answered
    std::int64_t asked = 0;                             // the applicant who is being answered
    std::deque<std::pair<int, std::string>> sentTexts;  // 1 the introduction, 2 the notice: kept once it is accepted
    bool CheckRequestGuild(std::int64_t guild) const;
    bool CheckRequestGuild(std::string_view name) const;

    void GuildDataSetting(const SGuild& guild, const std::vector<SGuildMember>& members);  // at the login
    void leave();     // the player has no guild any more
    void beginDay();  // nobody has called in yet

    // For popups
    static void SendGuildInfo();      // asks for the guild, whose answer leads to the town
    static void MoveLobbyDelegate();  // back to the lobby
};
inline CGuildManager& guild() { return CGuildManager::GetInst(); }
extern template class CSingleton<CGuildManager>;

// A window that shows something of the guild. Whatever answer of the server has changed it tells the open ones.
class GuildWindow : public INGUIWin {
public:
    virtual void changed(PACKET why) = 0;
    static void tell(PACKET why);
};
