#include "features/guild/guild_manager.h"

#include "battle/news.h"
#include "player/player_manager.h"

static const Listener fights{News::skillsBegin, [](std::vector<std::uint32_t>& skills) {
                                 const auto own = CGuildManager::GetInst().GetGuildSkillCode();
                                 skills.insert(skills.end(), own.begin(), own.end());
                             }};

std::array<std::int32_t, 4> CGuildManager::GetGuildSkillIndexs() const {
    for (auto& one : members)
        if (one.user_pk == player().userpk) return {one.skill_1, one.skill_2, one.skill_3, one.skill_4};
    return {};
}

int CGuildManager::GetGuildSkillCnt() const {
    return static_cast<int>(std::ranges::count_if(GetGuildSkillIndexs(), [](int index) { return index > 0; }));
}
