#include "battle/versus_intro.h"

#include "data/tables.h"
#include "data/text_marks.h"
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
