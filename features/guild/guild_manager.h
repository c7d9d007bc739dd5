#pragma once
#include <deque>

#include "data/guild_rules.h"
#include "engine/singleton.h"
#include "protocol/packet.h"
#include "protocol/records.h"
#include "ui/window.h"

// The player's guild, its members and its buildings, as received from the server. All of it is empty if the player has
// no guild. The second guild, which the web service keeps, is in features/web_guild.
class CGuildManager : public CSingleton<CGuildManager> {
public:
    SGuild MemGuildInfo;                           // guild_pk is 0 if there is no guild
    std::vector<SGuildMember> MemGuildMemberList;  // the master, then the sub-masters, then the others by level
    SGuildMember& MemMyInfo();                     // the player's own entry, or an empty one
    bool exists() const { return MemGuildInfo.guild_pk != 0 && MemGuildInfo.level >= 1; }
    bool isMaster() const;   // the player is its master
    bool isOfficer() const;  // the player is its master or a sub-master
    static void sort(std::vector<SGuildMember>& members);
    const SGuildMember* GetGuildMemegerData(std::int64_t user) const;
    int GetGuildSubMasterCnt() const;

    // The buildings
    SGuildCastle MemGuildCastle;
    SGuildMarket MemGuildMarket;
    SGuildTemple MemGuildTemple;
    SGuildPuzzle MemGuildPuzzle;
    int lastDrawnPiece = 0;  // the puzzle piece uncovered last, from 1
    SGuildCoinMake MemGuildGallonFactory;
    int levelOf(Common::eBuildingType building) const;  // 0: it has no levels, or the server hasn't sent them yet
    // Returns for each piece the member who has uncovered it; 0: it is still covered.
    static std::array<std::int64_t, 16> pieces(const SGuildPuzzle& puzzle);

    // The blessings in the player's four slots at the altar: indices into the table of guild skills, 0 for an empty
    // slot.
    std::array<std::int32_t, 4> GetGuildSkillIndexs();
    std::array<std::int32_t, 4> sentSkills{};  // sent to the server; they apply once it accepts them
    int GetGuildSkillCnt();
    std::vector<std::uint32_t> GetGuildSkillCode();  // codes of the blessings, for battles
    static int UesSkillSlotCnt(int altarLevel) { return GuildRules::openSkillSlots(altarLevel); }

    // Guilds to join, and players who want to join
    std::vector<SGuildRequest> MemRequestGuildList;     // guilds that the player has applied to
    std::vector<SGuildRequest> foundGuilds;             // by the last search, without the guilds above
    std::vector<SGuildMasterRequestlist> applicants;    // to the player's own guild
    SGuildRequest visitedGuild;                         // another guild that the player looks at
    std::vector<SGuildMember> visitedMembers;           // the members of that guild
    bool MemSetFindGuild = false;                       // a search has been answered
    std::int64_t answeredApplicant = 0;                 // the applicant who was accepted or refused last
    std::deque<std::pair<int, std::string>> sentTexts;  // not accepted yet; 1: the introduction, 2: the notice
    bool CheckRequestGuild(std::int64_t guild) const;
    bool CheckRequestGuild(std::string_view name) const;

    void GuildDataSetting(const SGuild& info, const std::vector<SGuildMember>& members);
    void leave();     // clears everything: the player has left the guild, or it was disbanded
    void beginDay();  // clears the members' daily attendance and puzzle draws

    // Handlers for the buttons of popups
    static void SendGuildInfo();      // requests the guild; the response leads to the town
    static void MoveLobbyDelegate();  // leads back to the lobby

    // Not called by the game, where the altar changes a copy of the blessings and sends it to the server:
    bool CheckGuildSkill(int index);     // whether the blessing is in a slot
    void SetGuildSkill(int index);       // puts a blessing into the first free slot
    void SetDeletGuildSkill(int index);  // takes a blessing out of its slot
};
inline CGuildManager& guild() { return CGuildManager::GetInst(); }
extern template class CSingleton<CGuildManager>;

// A window that shows the guild. Each response that changes the guild calls `notifyAll`, which calls `changed` on all
// open windows of this kind. `packet` is the id of that response, but always C2G_GUILD_WITHDRAWAL_ACK if the player is
// no longer in a guild.
class GuildWindow : public INGUIWin {
public:
    virtual void changed(PACKET packet) = 0;
    static void notifyAll(PACKET packet);
};
