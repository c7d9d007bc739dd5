#pragma once
#include "engine/ordered_map.h"
#include "engine/singleton.h"
#include "player/formation.h"
#include "player/soldier_data_base.h"
#include "protocol/records.h"

// The player's soldiers, in the server's order, and their formations.
class CSoldierDataManager : public CSingleton<CSoldierDataManager> {
public:
    using eFormationSlot = Common::eFormationSlot;
    using eFormationTab = Common::eFormationTab;

    // The roster
    OrderedMap<std::int64_t, SoldierPtr> MemSoldierData;  // by server key
    std::int64_t MemLeaderServerID = 0;                   // 0: nobody leads
    std::int32_t MemMaxSoldierCount = 30;
    static constexpr int basemaxlevel = 30, maxenchant = 5;
    bool MemAnyoneNew = false;  // somebody came since the new marks were last cleared
    std::int32_t MemInvenSortAll = 0, MemInvenSortUpDown = 0;

    // Soldiers from the server. Those that the table doesn't know, and enemies, never join.
    void SelectServerSoldier(const std::vector<SSoldierData>& soldiers);
    void InputData_First(const SSoldierData& soldier);
    void InputData(std::int64_t cardpk, std::uint32_t code, bool leader, std::uint32_t level, bool isnew,
                   std::int32_t enchant);
    static SoldierPtr ServerSoldierDataPasing(const SSoldierData& soldier, bool isnew = true);  // joins nothing
    static void grow(CSoldierDataBase& soldier, const SSoldierData& told);                      // its levels

    void ChangeSoldier(std::int64_t pk, SoldierPtr data);
    void Delete(std::int64_t cardpk) { MemSoldierData.erase(cardpk); }
    void ChangeTranscend(std::int64_t pk, std::int32_t value);
    void ChangeLevel(std::int64_t pk, std::int32_t level);
    bool DeleteNewMark();  // false: nobody was new

    void ChangeLeader(std::int64_t pk) { MemLeaderServerID = pk; }
    void MainInvenChangeLeader(std::int64_t pk);  // and the open list of soldiers shows it
    bool LeaderYtoN(std::int64_t pk) const { return pk == MemLeaderServerID; }

    SoldierPtr FindSoldierPKData(std::int64_t pk) const { return MemSoldierData.get(pk); }  // null: not owned
    bool FindSoldierData(std::int64_t pk) const { return MemSoldierData.contains(pk); }
    bool CheckMaxCount() const { return std::cmp_greater_equal(MemSoldierData.size(), MemMaxSoldierCount); }
    std::vector<SoldierPtr> GetArousalMatSoldierList(std::uint32_t code, std::int64_t pk) const;  // that awaken pk
    std::vector<SoldierPtr> GetTypeSoldierList(eMercenaryType type) const;
    static std::vector<SoldierPtr> GetRankSoldierList(std::uint32_t rank, const std::vector<SoldierPtr>& list);
    bool CheckSameSoldier(std::uint32_t code, std::int64_t pk) const;           // another of the same kind
    bool CheckTransSoldier(std::int64_t pk) const;                              // it only serves for transcendence
    bool CheckTransSoldierRank(std::uint32_t rank) const;                       // there is such a one for this rank
    bool CheckSoldierEquipItem(std::int64_t pk) const;                          // it wears something precious
    std::vector<std::int64_t> GetTransList(std::int64_t pk) const;              // that pk can transcend with
    std::array<bool, 3> CheckDefencePKCheck(std::int64_t) const { return {}; }  // no defence holds a soldier back

    // Formations
    std::array<std::int32_t, 3> MemSoldierFormationLevel{1, 1, 1};  // of the boards
    std::array<std::int64_t, 3> MemSoldierFormationPK{};            // their keys; the server tells none

    Formation& GetFormation(eFormationSlot slot) { return MemFormation_Normal[static_cast<int>(slot)]; }
    const Formation& GetFormation(eFormationSlot slot) const { return MemFormation_Normal[static_cast<int>(slot)]; }
    void SetFormation(eFormationSlot slot, const Formation& keys) { GetFormation(slot) = keys; }
    eFormationTab GetFormationTap(eFormationSlot slot) const { return MemFormationTab[static_cast<int>(slot)]; }
    void SetFormationTap(eFormationSlot slot, eFormationTab tab) { MemFormationTab[static_cast<int>(slot)] = tab; }

    void FirstSettingDungeonFormation(const std::string& account);  // once for each
    void Dungeon_SoldierFormation_Init();
    void Tutorial_SoldierFormation_Two();
    void Tutorial_SoldierFormation_Three();
    void FriendSummon_SoldierFormation_Init();  // the first two stay

    // Puts a soldier on a place; -1 takes it out.
    void FormationChange(std::int64_t pk, int position, eFormationSlot slot);
    void HelpAdd();                                                   // the friend's soldier goes to the first place
    int GetFormationNum(std::int64_t pk, eFormationSlot slot) const;  // its place, or -1
    bool FindFormation(std::int64_t pk, eFormationSlot slot) const { return GetFormationNum(pk, slot) >= 0; }
    int GetFormationCount(eFormationSlot slot) const;   // with the friend's soldier,
    int GetFormationCount2(eFormationSlot slot) const;  // and without
    SoldierPtr FindFormationNum(eFormationSlot slot, int position) const;
    int FindAlreadyEquipFormation(std::string_view name, eFormationSlot slot) const;  // the place of a namesake, or -1
    int GetNextFormationNum(eFormationSlot slot) const;                               // the next free place, from 1
    void CheckFormation(eFormationSlot slot);  // nobody stands twice, and at most five stand

    int FindFomationbyPK(std::int64_t pk) const;                 // the first board with this key, or -1
    int FindBoradNum(std::int64_t pk) const;                     // the last
    bool FomationLevelUpDate(const C2G_BOARD_LEVELUP_ACK& ack);  // false: there is no such board

    // The formations are kept on this device, for each nickname.
    void LoadFormationData();
    bool SaveFormationData();

    // What a soldier is worth without its items. `lv` is its enchant level, `lv2` its level.
    float GetSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const;
    float GetSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const;
    float GetSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const;
    static float attackOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank);
    static float defenceOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank);
    static float hpOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank);
    static float GetFriendSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank);
    static float GetFriendSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank);
    static float GetFriendSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank);
    static float GetSoldierAttack(const MercenaryBase& soldier, int lv, int lv2, bool Mons);
    static float GetSoldierDefence(const MercenaryBase& soldier, int lv, int lv2, bool Mons);
    static float GetSoldierMaxHp(const MercenaryBase& soldier, int lv, int lv2, bool Mons);

    // What a board of this level gives: to all, and to those in a full row, column or diagonal. Added to the stats in
    // the order of GetFormationBonusindex.
    using Bonus = std::array<float, 11>;
    static Bonus GetMainFormationBonus(eFormationTab tab, int level);
    static Bonus GetFormationHBonus(eFormationTab tab, int level);
    static Bonus GetFormationVBonus(eFormationTab tab, int level);
    static Bonus GetFormationDBonus(eFormationTab tab, int level);
    static int GetFormationBonusindex(std::string_view name);

private:
    bool HaveFormationFile() const;
    void ClearFormations();
    bool SaveFormationKeys();
    bool SaveFormationTabs();
    void LoadFormationTabs();

    std::array<Formation, static_cast<int>(eFormationSlot::FormationMAX)> MemFormation_Normal{{{-1}}};
    std::array<eFormationTab, static_cast<int>(eFormationSlot::FormationMAX)> MemFormationTab{};
};
inline CSoldierDataManager& roster() { return CSoldierDataManager::GetInst(); }
extern template class CSingleton<CSoldierDataManager>;
