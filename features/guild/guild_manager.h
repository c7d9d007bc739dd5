#pragma once
#include "engine/log.h"
#include "engine/singleton.h"
#include "protocol/records.h"

class CGuildManager : public CSingleton<CGuildManager> {
public:
    SGuild guild;  // without a key: none
    std::vector<SGuildMember> members;
    std::vector<std::uint32_t> GetGuildSkillCode() const {
        notBuiltYet("the guild's skills in battle");
        return std::vector<std::uint32_t>();
    }
    void GuildDataSetting(const SGuild& told, const std::vector<SGuildMember>& list) {
        guild = told;
        members = list;
        notBuiltYet("the guild and its members");
    }

    // The player's four slots at the altar: indices of the guild skill table, 0 where one is empty.
    std::array<std::int32_t, 4> GetGuildSkillIndexs() const;
    int GetGuildSkillCnt() const;
};
