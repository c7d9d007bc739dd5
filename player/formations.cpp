#include "app/define.h"
#include "app/news.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "player/town_unit_manager.h"

using enum Common::eFormationSlot;

OwnSoldiers ownSoldiers(const Formation& formation) {
    OwnSoldiers own;
    for (std::int8_t place = 0; place < std::ssize(formation); ++place) {
        if (formation[place] <= 0) continue;
        own.keys.push_back(formation[place]);
        own.places.push_back(place);
    }
    return own;
}

// Puts the three soldiers with whom every player starts into the middle column. The formation is saved at once, because
// LoadFormationData, which is called next, reads it from the file.
void CSoldierDataManager::FirstSettingDungeonFormation(const std::string& account) {
    const auto key = "SetFirstFormation_" + account;
    if (Prefs::has(key)) return;
    const bool hasFile = HaveFormationFile();
    if (!hasFile) ClearFormations();

    Dungeon_SoldierFormation_Init();
    auto& formation = GetFormation(Dungeon);
    for (auto& [pk, soldier] : MemSoldierData) {
        const auto name = soldier->MemMercenaryBase->MemEName;
        if (name == "cloud") formation[1] = pk;
        if (name == "yubin") formation[4] = pk;
        if (name == "flora") formation[7] = pk;
    }
    if (hasFile || SaveFormationData()) Prefs::set(key, "true");
}

// Clears all formations except those that the server sends: the arena's and the town's defence.
void CSoldierDataManager::ClearFormations() {
    for (int slot = 0; slot < std::ssize(MemFormation_Normal); ++slot)
        if (slot != static_cast<int>(ArenaAtt) && slot != static_cast<int>(TownDef1Wave) &&
            slot != static_cast<int>(TownDef2Wave)) {
            MemFormation_Normal[slot] = {};
            MemFormationTab[slot] = {};
        }
    Dungeon_SoldierFormation_Init();
    CTownUnitManager::GetInst().GetAttUnitSlot = CTownUnitManager::GetInst().GetDefUnitSlot = {};
}

void CSoldierDataManager::Dungeon_SoldierFormation_Init() { GetFormation(Dungeon) = {Define::FRIEND}; }

void CSoldierDataManager::FormationChange(std::int64_t pk, int position, eFormationSlot slot) {
    auto& formation = GetFormation(slot);
    if (const int previous = GetFormationNum(pk, slot); previous >= 0) formation[previous] = 0;
    if (position >= 0 && position < std::ssize(formation)) formation[position] = pk;
}

int CSoldierDataManager::GetFormationNum(std::int64_t pk, eFormationSlot slot) const {
    const auto& formation = GetFormation(slot);
    const auto place = std::ranges::find(formation, pk);
    return place == formation.end() ? -1 : static_cast<int>(place - formation.begin());
}

int CSoldierDataManager::GetFormationCount(eFormationSlot slot) const {
    return static_cast<int>(std::ranges::count_if(GetFormation(slot), [](auto pk) { return pk != 0; }));
}

int CSoldierDataManager::GetFormationCount2(eFormationSlot slot) const {
    return static_cast<int>(
        std::ranges::count_if(GetFormation(slot), [](auto pk) { return pk != 0 && pk != Define::FRIEND; }));
}

SoldierPtr CSoldierDataManager::FindFormationNum(eFormationSlot slot, int position) const {
    return FindSoldierPKData(GetFormation(slot)[position]);
}

bool CSoldierDataManager::FomationLevelUpDate(const C2G_BOARD_LEVELUP_ACK& ack) {
    if (ack.BoardType < 0 || ack.BoardType >= std::ssize(MemSoldierFormationLevel)) {
        Log::error("the server has upgraded an unknown formation board: {}", ack.BoardType);
        return false;
    }
    MemSoldierFormationLevel[ack.BoardType] = ack.BoardLevel;
    CPlayerManager::GetInst().PlayerGold(ack.ChangeMoney);
    News::boardUpgraded.announce();
    return true;
}

// Not called by the game

void CSoldierDataManager::Tutorial_SoldierFormation_Two() { GetFormation(Dungeon) = {Define::FRIEND, 1, 0, 0, 2}; }
void CSoldierDataManager::Tutorial_SoldierFormation_Three() {
    GetFormation(Dungeon) = {Define::FRIEND, 1, 0, 0, 2, 0, 0, 3};
}

void CSoldierDataManager::FriendSummon_SoldierFormation_Init() {
    int remaining = 2;
    for (auto& pk : GetFormation(Dungeon))
        if (pk != 0 && remaining-- <= 0) pk = 0;
}

void CSoldierDataManager::HelpAdd() { FormationChange(Define::FRIEND, 0, Dungeon); }

int CSoldierDataManager::FindAlreadyEquipFormation(std::string_view name, eFormationSlot slot) const {
    for (int place = 0; place < std::ssize(GetFormation(slot)); ++place)
        if (const auto soldier = FindFormationNum(slot, place);
            soldier && soldier->MemMercenaryBase->MemName.localized() == name)
            return place;
    return -1;
}

int CSoldierDataManager::GetNextFormationNum(eFormationSlot slot) const {
    const auto& formation = GetFormation(slot);
    int place = 1;
    while (place < std::ssize(formation) && formation[place] != 0) ++place;
    return place;
}

void CSoldierDataManager::CheckFormation(eFormationSlot slot) {
    auto& formation = GetFormation(slot);
    for (auto pk = formation.begin(); pk != formation.end(); ++pk)
        if (*pk > 0) std::replace(pk + 1, formation.end(), *pk, std::int64_t(0));
    const auto isOwnSoldier = [](auto pk) { return pk > 0; };
    if (std::ranges::count_if(formation, isOwnSoldier) <= Limits::team) return;
    *std::find_if(formation.rbegin(), formation.rend(), isOwnSoldier) = 0;
}

int CSoldierDataManager::FindFomationbyPK(std::int64_t pk) const {
    for (int board = 0; board < std::ssize(MemSoldierFormationPK); ++board)
        if (MemSoldierFormationPK[board] == pk) return board;
    return -1;
}

int CSoldierDataManager::FindBoradNum(std::int64_t pk) const {
    int board = static_cast<int>(MemSoldierFormationPK.size()) - 1;
    while (board >= 0 && MemSoldierFormationPK[board] != pk) --board;
    return board;
}
