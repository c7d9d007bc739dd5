#include "data/tables.h"
#include "engine/log.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

template class CSingleton<CSoldierDataManager>;

namespace {
// Returns the soldier's row if a player can own it, otherwise null.
const MercenaryBase* ownableRow(std::int64_t code) {
    const auto* row = tables().GetMercenaryData(code);
    if (!row) Log::warning("the server has sent a soldier with the unknown code {}", code);
    const bool enemy = row && (row->MemSoldierType == eMercenaryBattleType::eEnemy ||
                               row->MemSoldierType == eMercenaryBattleType::eWorldBoss);
    return enemy ? nullptr : row;
}
}

void CSoldierDataManager::SelectServerSoldier(const std::vector<SSoldierData>& soldiers) {
    for (auto& soldier : soldiers) InputData_First(soldier);
}

void CSoldierDataManager::InputData_First(const SSoldierData& soldier) {
    if (ownableRow(soldier.soldier_code))
        MemSoldierData.add(soldier.soldier_pk, ServerSoldierDataPasing(soldier, false));
}

void CSoldierDataManager::InputData(std::int64_t cardpk, std::uint32_t code, bool leader, std::uint32_t level,
                                    bool isnew, std::int32_t enchant) {
    const auto* row = ownableRow(code);
    if (!row) return;
    if (leader) MemLeaderServerID = cardpk;
    auto soldier = std::make_shared<CSoldierDataBase>();
    soldier->MemMercenaryBase = row;
    soldier->MemServerId = cardpk;
    soldier->MemLevel = enchant;
    soldier->MemLevel2 = static_cast<std::int32_t>(level);
    soldier->MemNew = isnew;
    if (MemSoldierData.add(cardpk, soldier)) MemAnyoneNew = true;
}

SoldierPtr CSoldierDataManager::ServerSoldierDataPasing(const SSoldierData& data, bool isnew) {
    auto soldier = std::make_shared<CSoldierDataBase>();
    if (const auto* row = tables().GetMercenaryData(data.soldier_code)) soldier->MemMercenaryBase = row;
    soldier->MemServerId = data.soldier_pk;
    soldier->MemNew = isnew;
    updateLevels(*soldier, data);
    return soldier;
}

void CSoldierDataManager::updateLevels(CSoldierDataBase& soldier, const SSoldierData& data) {
    soldier.MemLevel = data.enchant;
    soldier.MemExp = data.enchantexp;
    soldier.MemLevel2 = data.level;
    soldier.MemExp2 = data.exp;
    soldier.MemTranscend = data.transcend;
}

void CSoldierDataManager::ChangeLevel(std::int64_t pk, std::int32_t level) {
    if (const auto soldier = FindSoldierPKData(pk)) soldier->MemLevel = level;
}

bool CSoldierDataManager::DeleteNewMark() {
    if (!std::exchange(MemAnyoneNew, false)) return false;
    for (auto& [pk, soldier] : MemSoldierData) soldier->MemNew = false;
    return true;
}

std::vector<SoldierPtr> CSoldierDataManager::GetRankSoldierList(std::uint32_t rank,
                                                                const std::vector<SoldierPtr>& list) {
    std::vector<SoldierPtr> found;
    std::ranges::copy_if(list, std::back_inserter(found),
                         [&](auto& soldier) { return soldier->MemMercenaryBase->MemRank == rank; });
    return found;
}

bool CSoldierDataManager::CheckTransSoldier(std::int64_t pk) const {
    const auto soldier = FindSoldierPKData(pk);
    return soldier && soldier->MemMercenaryBase->MemSoldierType == eMercenaryBattleType::eTranAlly;
}

bool CSoldierDataManager::CheckSoldierEquipItem(std::int64_t pk) const {
    return FindSoldierData(pk) && std::ranges::any_of(ownItems().GetChrEquipItemData(pk), [](auto& item) {
               return item && item->BaseItem && item->BaseItem->Grade > 3;
           });
}

void CSoldierDataManager::ChangeSoldier(std::int64_t pk, SoldierPtr data) { MemSoldierData[pk] = std::move(data); }

// Not called by the game

template <class Test>
static std::vector<SoldierPtr> soldiersWhere(const OrderedMap<std::int64_t, SoldierPtr>& all, Test test) {
    std::vector<SoldierPtr> found;
    for (auto& [pk, soldier] : all)
        if (test(*soldier)) found.push_back(soldier);
    return found;
}

void CSoldierDataManager::ChangeTranscend(std::int64_t pk, std::int32_t value) {
    if (const auto soldier = FindSoldierPKData(pk)) soldier->MemTranscend = value;
}

std::vector<SoldierPtr> CSoldierDataManager::GetArousalMatSoldierList(std::uint32_t code, std::int64_t pk) const {
    return soldiersWhere(MemSoldierData, [&](auto& soldier) {
        return soldier.MemMercenaryBase->MemCode == code && soldier.MemServerId != pk && soldier.MemLevel >= 40;
    });
}

std::vector<std::int64_t> CSoldierDataManager::GetTransList(std::int64_t pk) const {
    std::vector<std::int64_t> found;
    if (const auto soldier = FindSoldierPKData(pk))
        for (const auto& kind = *soldier->MemMercenaryBase; auto& [other, candidate] : MemSoldierData) {
            const auto& row = *candidate->MemMercenaryBase;
            if (other != pk && row.MemEName == kind.MemEName &&
                (row.MemRank == kind.MemRank || CheckTransSoldier(other)))
                found.push_back(other);
        }
    return found;
}

bool CSoldierDataManager::CheckTransSoldierRank(std::uint32_t rank) const {
    return std::ranges::any_of(MemSoldierData, [&](auto& owned) {
        return CheckTransSoldier(owned.first) && owned.second->MemMercenaryBase->MemRank == (rank == 7 ? 6 : rank);
    });
}

std::vector<SoldierPtr> CSoldierDataManager::GetTypeSoldierList(eMercenaryType type) const {
    return soldiersWhere(MemSoldierData, [&](auto& soldier) { return soldier.MemMercenaryBase->MemType == type; });
}

bool CSoldierDataManager::CheckSameSoldier(std::uint32_t code, std::int64_t pk) const {
    return std::ranges::any_of(MemSoldierData, [&](auto& owned) {
        return owned.first != pk && owned.second->MemMercenaryBase->MemCode == code;
    });
}
