#include "features/guild_battle/guild_panel.h"

#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/guild/guild_pieces.h"

void GuildPanel::set(const SGuildBattleInfo& guild, const TextIds& texts, int below) {
    showEmblem(MemIcon, guild.emblem);
    MemName->text(GetString(2643), guild.level, "\n", literal(guild.name.value_or("")));
    MemRank->text(withUnit(guild.rank, GetString(texts.place)));
    MemScore->text(guild.win, GetString(texts.won), " ", guild.lose, GetString(texts.lost), " ", guild.draw,
                   GetString(texts.drawn));
    MemPoint->text(guild.totalscore, GetString(texts.points));
    constexpr const char* ribbons[] = {"badge", "badge_green", "badge_blue"};
    const int result = std::clamp<int>(guild.battle_result, 1, 3) - 1;
    MemRibbon->name(ribbons[result]);
    MemResult->text(GetString(texts.results[result]));
    MemBelow->text(GetString(texts.below), " ", below);
    showResult(guild.battle_result >= 1);
}
