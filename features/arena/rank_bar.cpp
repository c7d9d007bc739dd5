#include "features/arena/rank_bar.h"

#include "data/string_manager.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/social/friend_manager.h"
#include "features/social/requests.h"
#include "net/server_manager.h"

void CGUIArenaUI_Ready_RankBar::SetData(const ArenaData& player, int rank, int tierIcon) {
    const auto name = player.Name.value_or("");
    MemCharIcon.set(Reward::soldier(player.LeaderSoldier_Code));
    MemNameTxt->text(filled(GetString(3443), {{"<LV>", std::to_string(player.Lv)}, {"<EName>", literal(name)}}));
    MemRankPoint->text(player.S_Score, GetString(3444));  // points
    MemMarkIcon->show(tierIcon >= 0);
    if (tierIcon >= 0) MemMarkIcon->cell(tierIcon);

    for (int medal = 1; auto& label : MemRankNum) label->show(rank == medal++);
    MemOtherRank->show(rank < 1 || rank > MemRankNum.size());
    MemOtherRank->text(rank);
    MemFRBtn->onClick([pk = player.UserPK, name] { visitPlayer(pk, name); });
}

void visitPlayer(std::int64_t pk, std::string name) {
    friends().MemSaveInfoData.NicName = std::move(name);
    FriendInfoData(pk);
}
