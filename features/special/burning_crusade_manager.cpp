#include "features/special/burning_crusade_manager.h"

#include <ranges>

#include "app/news.h"
#include "data/tables.h"
#include "engine/clock.h"
#include "player/soldier_data_manager.h"

static const Listener again{News::playerLoaded, [](const C2G_USER_DATA_ACK&) { crusade().applyWounds(); }};

void CBurningCrusadeManager::SetData(const SBurningCrusade& told) {
    MemClearDunCode = told.dungeoncode;
    MemOpenBox = told.boxcode;
    MemRecoveryCnt = told.recoverycount;
}

void CBurningCrusadeManager::SetMaterial(const SEventMaterialItemData& told) {
    MemItem = {told.item_1, told.item_2, told.item_3};
}

void CBurningCrusadeManager::SetMatchData(const C2G_BURNINGCRUSADE_MATCH_ACK& match) {
    wounds = match.MyData;
    applyWounds();
    MemBCEnemyData = {match.AtkData, match.AtkSoldier, match.AtkItem};
}

void CBurningCrusadeManager::applyWounds() const {
    for (auto& [pk, percent] : wounds)
        if (const auto soldier = roster().FindSoldierPKData(pk))
            soldier->MemBurningHP = static_cast<float>(percent) / 100;
}

bool CBurningCrusadeManager::IsHellOpen() const {
    const std::chrono::weekday today(std::chrono::floor<std::chrono::days>(Clock::date()));
    return std::ranges::any_of(tables().MemBurningCrusadeList | std::views::take(today.iso_encoding()), [&](auto& day) {
        return std::cmp_less(MemClearDunCode, day.DunCode) || MemOpenBox < day.BoxReward;
    });
}
