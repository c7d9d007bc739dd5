#include "features/special/burning_crusade_manager.h"

#include <ranges>

#include "app/news.h"
#include "app/time_manager.h"
#include "battle/engine/frame_battle.h"
#include "data/crusade.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"

static const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK&) { crusade().applyWounds(); }};

void CBurningCrusadeManager::SetData(const SBurningCrusade& data) {
    MemClearDunCode = data.dungeoncode;
    MemOpenBox = data.boxcode;
    MemRecoveryCnt = data.recoverycount;
}

void CBurningCrusadeManager::SetMaterial(const SEventMaterialItemData& data) {
    MemItem = {data.item_1, data.item_2, data.item_3};
}

void CBurningCrusadeManager::SetMatchData(const C2G_BURNINGCRUSADE_MATCH_ACK& match) {
    matchEnds = DateTime(serverNow().day()) + std::chrono::days(Crusade::stages + 1 - Crusade::stagesOpen(serverNow()));
    wounds = match.MyData;
    applyWounds();

    std::vector<Defence_SoldierData> soldiers;
    for (auto& one : match.AtkSoldier)
        soldiers.push_back({one.User_PK, one.PK, one.Code, one.Level, one.Enchant, one.Place});
    const auto& user = match.AtkData;
    MemBCEnemyData = {.PlayerName = user.nickname.value_or(""),
                      .PlayerLevel = static_cast<int>(user.user_level),
                      .PlayerRank = user.arena_rank,
                      .FormationTap = user.board_type,
                      .FormationLevel = user.board_Level,
                      .DuelUserSoldier = MatchSoldierSetting(soldiers, match.AtkItem)};
    for (auto& one : match.AtkSoldier)
        for (auto& place : MemBCEnemyData.DuelUserSoldier)
            if (place.SoldierPK == one.PK) place.share = static_cast<float>(one.remainhp) / 100;
}

bool CBurningCrusadeManager::matchIsOver() const { return serverNow() >= matchEnds; }

void CBurningCrusadeManager::applyWounds() const {
    for (auto& [pk, percent] : wounds)
        if (const auto soldier = roster().FindSoldierPKData(pk))
            soldier->MemBurningHP = static_cast<float>(percent) / 100;
}

void CBurningCrusadeManager::applyHealing(const C2G_BURNINGCRUSADE_RECOVERY_ACK& ack) {
    CPlayerManager::GetInst().PlayerAurelLight(ack.ChangeAurelLight);
    MemRecoveryCnt = ack.ChangeRecoveryCount;
    wounds.clear();
    for (auto& [pk, soldier] : roster().MemSoldierData) soldier->MemBurningHP = 1;
}

void CBurningCrusadeManager::applyResult(const C2G_BURNINGCRUSADE_REWARD_ACK& ack) {
    const bool paid = ack.ChangeGold > 0;
    const auto before = IFrameBattle::holdingsBefore(Common::eSceneID::Frame_BurningCrusade);
    MemRewardGold = paid ? static_cast<int>(ack.ChangeGold - before.gold) : 0;
    if (paid) CPlayerManager::GetInst().PlayerGold(ack.ChangeGold);
    MemRewardItemType = ack.ItemType;
    const bool piece = ack.ItemType >= 1 && ack.ItemType <= std::ssize(MemItem);
    MemRewardPieces = piece ? updatePieces(ack.ItemType, ack.ChangeCount) : 0;
}

// Returns at least 1: after a reconnect, the total already includes the new pieces.
int CBurningCrusadeManager::updatePieces(int kind, int total) {
    return std::max(total - std::exchange(MemItem[kind - 1], total), 1);
}

bool CBurningCrusadeManager::IsHellOpen() const {
    const std::chrono::weekday today(std::chrono::floor<std::chrono::days>(Clock::date()));
    return std::ranges::any_of(tables().MemBurningCrusadeList | std::views::take(today.iso_encoding()), [&](auto& day) {
        return std::cmp_less(MemClearDunCode, day.DunCode) || MemOpenBox < day.BoxReward;
    });
}
