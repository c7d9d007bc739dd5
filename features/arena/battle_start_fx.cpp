#include "features/arena/battle_start_fx.h"

#include "data/string_manager.h"
#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/log.h"
#include "features/arena/arena_data_manager.h"
#include "player/soldier_data_manager.h"

void CVersusIntro::Side::set(std::uint32_t leaderCode, int level, const std::string& nickname, int tierIcon) {
    const auto* leader = tables().GetMercenaryData(leaderCode);
    face->show(leader != nullptr);
    if (const auto image = leader ? leader->MemFaceImgName : ""; !image.empty() && image != "null")
        face->name(image);
    else if (leader)
        face->cell(leader->MemTexture);
    name->text(playerTitle(level, nickname));
    tier->cell(tierIcon);
}

std::uint32_t CVersusIntro::ownLeader() {
    const auto leader = roster().FindSoldierPKData(roster().MemLeaderServerID);
    return leader ? leader->MemMercenaryBase->MemCode : 0;
}

void CVersusIntro::Open() {
    fill();
    MemEndAni = MemEndLoad = MemEndEffect = false;
    MemAni->play("start");
}

void CVersusIntro::Update() {
    if (MemEndAni && MemEndLoad) {
        MemAni->play("end");
        MemEndAni = false;
    } else if (MemAni->progress() >= 1) {
        (MemEndLoad ? MemEndEffect : MemEndAni) = true;
    }
}

namespace {
class CGUIBattleReady_BattleStartFX : public CVersusIntro {
    void fill() override {
        const auto &own = arena().MemArenaData, &other = arena().MemArenaEnemyData;
        show(MemTop, own, ownLeader(), own.Rank ? std::to_string(own.Rank) : "--");
        show(MemBottom, other, arena().GetMatchList().LeaderCode, std::to_string(other.Rank));
    }

    static void show(Side& side, const ArenaData& who, std::uint32_t leader, const std::string& rank) {
        const auto* band = tables().GetArenaData(who.S_Rank);
        side.set(leader, who.Lv, who.Name.value_or(""), band ? band->RankIcon : 0);
        side.standing->text(rank, GetString(3454));
    }
};

class CGUIBattleReady_BattleStartFX_Siege : public CVersusIntro {
    void fill() override { notBuiltYet("the two sides before a siege"); }
};

const WindowClass<CGUIBattleReady_BattleStartFX> known{"CGUIBattleReady_BattleStartFX"};
const WindowClass<CGUIBattleReady_BattleStartFX_Siege> siege{"CGUIBattleReady_BattleStartFX_Siege"};
}
