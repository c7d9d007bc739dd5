#pragma once
#include "engine/ordered_map.h"
#include "engine/singleton.h"
#include "player/formation.h"
#include "player/soldier_data_base.h"
#include "protocol/records.h"

// The player's soldiers, in the order of the server, and their formations.
class CSoldierDataManager : public CSingleton<CSoldierDataManager> {
public:
    using eFormationSlot = Common::eFormationSlot;
    using eFormationTab = Common::eFormationTab;

    // The roster
    OrderedMap<std::int64_t, SoldierPtr> MemSoldierData;  // by server id
    std::int64_t MemLeaderServerID = 0;                   // 0 if there is no leader
    std::int32_t MemMaxSoldierCount = 30;
    static constexpr int basemaxlevel = 30, maxenchant = 5;
    bool MemAnyoneNew = false;  // whether any soldier has joined since the "new" marks were last cleared

    // Add soldiers received from the server. Unknown ones and enemies are left out.
    void SelectServerSoldier(const std::vector<SSoldierData>& soldiers);
    void InputData_First(const SSoldierData& soldier);
    void InputData(std::int64_t cardpk, std::uint32_t code, bool leader, std::uint32_t level, bool isnew,
                   std::int32_t enchant);
    // Converts a soldier without adding it to the roster.
    static SoldierPtr ServerSoldierDataPasing(const SSoldierData& soldier, bool isnew = true);
    static void updateLevels(CSoldierDataBase& soldier, const SSoldierData& data);  // from the server

    void ChangeSoldier(std::int64_t pk, SoldierPtr data);
    void Delete(std::int64_t cardpk) { MemSoldierData.erase(cardpk); }
    void ChangeLevel(std::int64_t pk, std::int32_t level);  // of enchantment
    bool DeleteNewMark();                                   // returns false if no soldier was new

    void ChangeLeader(std::int64_t pk) { MemLeaderServerID = pk; }
    void MainInvenChangeLeader(std::int64_t pk);  // the same, and updates an open list of soldiers
    bool LeaderYtoN(std::int64_t pk) const { return pk == MemLeaderServerID; }

    SoldierPtr FindSoldierPKData(std::int64_t pk) const { return MemSoldierData.get(pk); }  // null if not owned
    bool FindSoldierData(std::int64_t pk) const { return MemSoldierData.contains(pk); }
    bool CheckMaxCount() const { return std::cmp_greater_equal(MemSoldierData.size(), MemMaxSoldierCount); }
    static std::vector<SoldierPtr> GetRankSoldierList(std::uint32_t rank, const std::vector<SoldierPtr>& list);
    bool CheckTransSoldier(std::int64_t pk) const;      // whether it only serves as material for transcending
    bool CheckSoldierEquipItem(std::int64_t pk) const;  // whether it wears an item above grade 3
    std::array<bool, 3> CheckDefencePKCheck(std::int64_t) const { return {}; }  // always false: defenders may be used

    // Formations
    std::array<std::int32_t, 3> MemSoldierFormationLevel{1, 1, 1};  // levels of the boards
    std::array<std::int64_t, 3> MemSoldierFormationPK{};  // server ids of the boards; the server never sends any

    Formation& GetFormation(eFormationSlot slot) { return MemFormation_Normal[static_cast<int>(slot)]; }
    const Formation& GetFormation(eFormationSlot slot) const { return MemFormation_Normal[static_cast<int>(slot)]; }
    void SetFormation(eFormationSlot slot, const Formation& keys) { GetFormation(slot) = keys; }
    eFormationTab GetFormationTap(eFormationSlot slot) const { return MemFormationTab[static_cast<int>(slot)]; }
    void SetFormationTap(eFormationSlot slot, eFormationTab tab) { MemFormationTab[static_cast<int>(slot)] = tab; }

    void FirstSettingDungeonFormation(const std::string& account);  // runs once per account
    void Dungeon_SoldierFormation_Init();

    // Moves a soldier to a position; -1 removes it from the formation.
    void FormationChange(std::int64_t pk, int position, eFormationSlot slot);
    int GetFormationNum(std::int64_t pk, eFormationSlot slot) const;  // the soldier's position, or -1
    bool FindFormation(std::int64_t pk, eFormationSlot slot) const { return GetFormationNum(pk, slot) >= 0; }
    int GetFormationCount(eFormationSlot slot) const;   // with the friend's soldier
    int GetFormationCount2(eFormationSlot slot) const;  // without the friend's soldier
    SoldierPtr FindFormationNum(eFormationSlot slot, int position) const;
    bool FomationLevelUpDate(const C2G_BOARD_LEVELUP_ACK& ack);  // returns false for an unknown board

    // The formations are stored on this device, separately for each nickname.
    void LoadFormationData();
    bool SaveFormationData();

    // The stats of a soldier without its items. `lv` is its enchant level, `lv2` its level.
    float GetSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const;
    float GetSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const;
    float GetSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank) const;
    static float attackOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank);
    static float defenceOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank);
    static float hpOf(const SoldierPtr& soldier, int lv, int lv2, std::uint32_t rank);
    static float GetSoldierAttack(const MercenaryBase& soldier, int lv, int lv2, bool Mons);
    static float GetSoldierDefence(const MercenaryBase& soldier, int lv, int lv2, bool Mons);
    static float GetSoldierMaxHp(const MercenaryBase& soldier, int lv, int lv2, bool Mons);

    // The bonuses of a board at a level: for all soldiers on it (Main), and for those in a full line from front to back
    // (H), from top to bottom (V) or on a diagonal (D). In percent, indexed by GetFormationBonusindex.
    using Bonus = std::array<float, 11>;
    static Bonus GetMainFormationBonus(eFormationTab tab, int level);
    static Bonus GetFormationHBonus(eFormationTab tab, int level);
    static Bonus GetFormationVBonus(eFormationTab tab, int level);
    static Bonus GetFormationDBonus(eFormationTab tab, int level);
    static int GetFormationBonusindex(std::string_view name);

    // Not called by the game:
    void ChangeTranscend(std::int64_t pk, std::int32_t value);
    // Returns the soldiers that can serve as material for awakening the soldier `pk`, which has the given code.
    std::vector<SoldierPtr> GetArousalMatSoldierList(std::uint32_t code, std::int64_t pk) const;
    std::vector<std::int64_t> GetTransList(std::int64_t pk) const;  // namesakes as material for transcending `pk`
    bool CheckTransSoldierRank(std::uint32_t rank) const;  // whether there is a material for transcending at this rank
    std::vector<SoldierPtr> GetTypeSoldierList(eMercenaryType type) const;
    bool CheckSameSoldier(std::uint32_t code, std::int64_t pk) const;  // whether there is another soldier of this kind
    std::int32_t MemInvenSortAll = 0, MemInvenSortUpDown = 0;
    // These give the story's formation two or three soldiers, or remove all but the first two.
    void Tutorial_SoldierFormation_Two();
    void Tutorial_SoldierFormation_Three();
    void FriendSummon_SoldierFormation_Init();
    void HelpAdd();  // puts the friend's soldier in position 0
    int FindAlreadyEquipFormation(std::string_view name, eFormationSlot slot) const;  // position of a namesake, or -1
    int GetNextFormationNum(eFormationSlot slot) const;                               // first free position from 1 on
    void CheckFormation(eFormationSlot slot);  // removes duplicates, and the last soldier if there are more than five
    int FindFomationbyPK(std::int64_t pk) const;  // the first board with this server id, or -1
    int FindBoradNum(std::int64_t pk) const;      // the last board with this server id, or -1
    // The stats of a soldier of the player being viewed; defined in features/social/viewed_player.cpp.
    static float GetFriendSoldierAttack(std::int64_t serPK, int lv, int lv2, std::uint32_t rank);
    static float GetFriendSoldierDefence(std::int64_t serPK, int lv, int lv2, std::uint32_t rank);
    static float GetFriendSoldierMaxHp(std::int64_t serPK, int lv, int lv2, std::uint32_t rank);

private:
    bool HaveFormationFile() const;
    void ClearFormations();
    bool SaveFormationKeys();
    bool SaveFormationTabs();
    void LoadFormationTabs();

    // At first, only the formation `Dungeon` contains a soldier: that of the friend (Define::FRIEND) in position 0.
    std::array<Formation, static_cast<int>(eFormationSlot::FormationMAX)> MemFormation_Normal{{{-1}}};
    std::array<eFormationTab, static_cast<int>(eFormationSlot::FormationMAX)> MemFormationTab{};
};
inline CSoldierDataManager& roster() { return CSoldierDataManager::GetInst(); }
extern template class CSingleton<CSoldierDataManager>;
