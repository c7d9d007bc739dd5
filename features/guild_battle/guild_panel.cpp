#include "features/guild_battle/guild_panel.h"

#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/guild/guild_pieces.h"

void GuildPanel::set(const SGuildBattleInfo& guild, const Words& words, int below) {
    showEmblem(MemIcon, guild.emblem);
    MemName->text(GetString(2643), guild.level, "\n", literal(guild.name.value_or("")));
    MemRank->text(withUnit(guild.rank, GetString(words.place)));
    MemScore->text(guild.win, GetString(words.won), " ", guild.lose, GetString(words.lost), " ", guild.draw,
                   GetString(words.drawn));
    MemPoint->text(guild.totalscore, GetString(words.points));
    constexpr const char* ribbons[] = {"badge", "badge_green", "badge_blue"};
    const int result = std::clamp<int>(guild.battle_result, 1, 3) - 1;
    MemRibbon->name(ribbons[result]);
    MemResult->text(GetString(words.results[result]));
    MemBelow->text(GetString(words.below), " ", below);
    showResult(guild.battle_result >= 1);
}
