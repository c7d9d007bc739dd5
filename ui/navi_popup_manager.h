#pragma once
#include <optional>

#include "data/help_tables.h"
#include "data/screens.h"
#include "engine/object.h"
#include "engine/singleton.h"

namespace Common {
// Things that the player can run out of: gold, crystals, keys, room in the inventory, weekly tickets.
enum class eNaviPopUpType { Glod, Cash, Key, itemfull, WeekTicket };
// The place that the town opens when the player enters it.
enum class eReturnTown {
    None,
    SiegeWarfare,
    Temple,
    Castle,
    Laboratory,
    Factory,
    Market,
    Historicsite,
    Quest,
    GuildBattle,
    GuildBattle2
};
enum class eTownObjID { None = -1, Castle, Market, Temple, Laboratory, Factory, Historicsite, Max };
}

// The task to which a quest guides the player.
enum class eQuestNaviType {
    NONE = -1,
    Dungeon,
    Upgrade,
    Enchant,
    Harvest,
    Siege,
    Arena,
    SkillBookEquip,
    Siege_Attack,
    Siege_Defence,
    DailyDungeon_Left,
    DailyDungeon_Right,
    MAX
};
enum class eWarfareWeaponType { NONE = -1, Attack, Defence, MAX };

// The content of "CGUINaviPopupWin".
struct CNaviTextData {
    Common::eNaviWinType MemOPenType{};
    std::string MemTitle;
    std::array<std::int32_t, 4> MemTextuerNumber{};
    std::array<std::string, 4> MemWinName, MemWinInfo;
};

// Takes the player from anywhere to the screen that helps, and shows where to tap there.
class CGUINaviPopupMgr : public CSingleton<CGUINaviPopupMgr> {
public:
    // Says what is missing, and offers to go to the screen that has it.
    void PopupOpen(Common::eNaviPopUpType type);
    // Explains a situation, and offers two or three screens that help.
    void NaviPopupOpen(Common::eNaviWinType type);
    const CNaviTextData* GetNaviData() const { return MemNaviData ? &*MemNaviData : nullptr; }

    // Jumps to a screen. Returns false if the player may not go there. From outside the lobby, the jump first leads to
    // the lobby, which completes it with NaviStateLobby. `dungeonnum` is the stage, for targets that need one.
    bool NaviState(Common::eNaviPosType type, std::uint32_t dungeonnum = 0);
    bool NaviStateLobby();
    Common::eNaviPosType SaveType{};   // the jump that the lobby will complete
    std::uint32_t SaveDungeonNum = 0;  // its stage

    // The windows or tabs that open when the player next enters the town, the lobby or the soldiers' upgrade window
    Common::eReturnTown MemReturnTwon = Common::eReturnTown::None;
    Common::eReturnLobby SelectLobbyReturn = Common::eReturnLobby::None;
    Common::eSoldierUpgradeState SoldierState = Common::eSoldierUpgradeState::None;  // the upgrade window's tab

    // The target of a quest. The screens on the way read it, and put a hint on the button to tap.
    bool m_QuestNaviOn = false;
    eQuestNaviType m_QuestNaviType = eQuestNaviType::NONE;
    Common::eTownObjID m_TownObject = Common::eTownObjID::None;
    std::uint32_t m_DunID = 0;      // the stage
    std::int32_t m_WarfareID = -1;  // index of a siege weapon within its family, 0 to 5
    eWarfareWeaponType m_WeaponType = eWarfareWeaponType::NONE;
    bool m_MatchNaviFail = false;  // no battle is possible now

    // Show a hint on each of these objects. `height` moves it up.
    void SetQuestNaviOn(Object& parent, float height = 0);
    void SetQuestNaviOn(const std::vector<Object*>& parents);  // at most five
    void SetQuestNaviOn(Object& parent1, Object& parent2) { SetQuestNaviOn({&parent1, &parent2}); }
    void QuestNaviOff();    // hides the hints
    void QuestNaviClear();  // ends the guidance to the quest's target

private:
    void showHint(std::size_t slot, Object& parent, float height);

    std::optional<CNaviTextData> MemNaviData;
    std::array<Ref<Object>, 5> m_NaviTouch;
};
inline CGUINaviPopupMgr& navi() { return CGUINaviPopupMgr::GetInst(); }
extern template class CSingleton<CGUINaviPopupMgr>;
