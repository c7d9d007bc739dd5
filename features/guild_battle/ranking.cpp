// The popups with the season's ranking of guilds, and with the rewards of battles and seasons.
#include "data/string_manager.h"
#include "engine/literal.h"
#include "features/guild/guild_pieces.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "ui/rows.h"
#include "ui/window.h"

namespace {
struct CGUIGuildBattleRankBar : Row {
    Pieces<Ref<Object>, 3> MemRank{at("Rank_Number/Label_{}"), 1};
    Ref<Label> MemRankTxt = at("Rank_Number/Label_All");
    Ref<Picture> MemIcon = at("Icon");
    Ref<Label> MemName = at("Name_Text"), MemTierScore = at("Score_Text");

    void SetData(const CGuildBattleRankInfo& guild) {
        const int rank = guild.totalscore ? guild.Rank : 0;
        for (int medal = 0; auto& one : MemRank) one->show(rank == ++medal);
        MemRankTxt->text(rank > MemRank.size() ? std::to_string(rank) : rank ? "" : "--");
        showEmblem(MemIcon, guild.emblem);
        MemName->text("Lv.", guild.level, " ", literal(guild.name.value_or("")));
        MemTierScore->text(GetString(2237), " : ", guild.totalscore, GetString(2238));
    }
};

// Lists all guilds of the season, the best first.
class CGUIGuildBattleRankPopup : public INGUIWin {
    Rows<CGUIGuildBattleRankBar> MemScroll = at("Body/RankingList/ScrollView");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [](CGUIGuildBattleRankBar& row, int i) { row.SetData(guildBattle().MemRankInfo[i]); });
    }
    void Open() override { MemScroll.ReSelectData(static_cast<int>(guildBattle().MemRankInfo.size())); }
};
const WindowClass<CGUIGuildBattleRankPopup> rankingPopup{"CGUIGuildBattleRankPopup"};

// Shows the rewards. The numbers of their icons are texts, from the id `icons` on. Everything else is in the layouts.
template <int icons, int count>
class GuildBattleRewards : public INGUIWin {
    Pieces<Ref<Picture>, count> pictures = at("Body/Grid/{}_Reward/Icon");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Button"));
        for (int text = icons; auto& picture : pictures) picture->cell(static_cast<int>(NumberText(text++)()));
    }
};
const WindowClass<GuildBattleRewards<2630, 3>> battleRewards{"CGUIGuildBattleBattleRewardPopupUI"};
const WindowClass<GuildBattleRewards<2633, 4>> seasonRewards{"CGUIGuildBattleSeasonRewardPopupUI"};
}
