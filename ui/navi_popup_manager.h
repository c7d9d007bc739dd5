#pragma once
#include <optional>

#include "data/help_tables.h"
#include "data/screens.h"
#include "engine/object.h"
#include "engine/singleton.h"

namespace Common {
// What the player has too little of: gold, crystals, keys, room in the bag, weekly tickets.
enum class eNaviPopUpType { Glod, Cash, Key, itemfull, WeekTicket };
// What the town shows by itself when the player enters it.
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

// What a quest leads the player to do.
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

// What "CGUINaviPopupWin" shows.
struct CNaviTextData {
    Common::eNaviWinType MemOPenType{};
    std::string MemTitle;
    std::array<std::int32_t, 4> MemTextuerNumber{};
    std::array<std::string, 4> MemWinName, MemWinInfo;
};

// Leads the player from anywhere to the screen that helps, and shows where to tap there.
class CGUINaviPopupMgr : public CSingleton<CGUINaviPopupMgr> {
public:
    // Says what is lacking, and offers the screen that has it.
    void PopupOpen(Common::eNaviPopUpType type);
    // Explains a situation, and offers two or three screens.
    void NaviPopupOpen(Common::eNaviWinType type);
    const CNaviTextData* GetNaviData() const { return MemNaviData ? &*MemNaviData : nullptr; }

    // Jumps to a screen; false when the player may not go there. From outside the lobby the way leads through the
    // lobby, which finishes the jump with NaviStateLobby.
    bool NaviState(Common::eNaviPosType type, std::uint32_t dungeonnum = 0);
    bool NaviStateLobby();
    Common::eNaviPosType SaveType{};
    std::uint32_t SaveDungeonNum = 0;
    Common::eReturnTown MemReturnTwon = Common::eReturnTown::None;

    // What the player finds open on getting there
    Common::eReturnLobby SelectLobbyReturn = Common::eReturnLobby::None;
    Common::eSoldierUpgradeState SoldierState = Common::eSoldierUpgradeState::None;  // the tab that training opens on

    // Where a quest leads. The screens on the way read this, and put a hint on the button to tap.
    bool m_QuestNaviOn = false;
    eQuestNaviType m_QuestNaviType = eQuestNaviType::NONE;
    Common::eTownObjID m_TownObject = Common::eTownObjID::None;
    std::uint32_t m_DunID = 0;
    std::int32_t m_WarfareID = -1;  // of a siege weapon among those of its family, 0 to 5
    eWarfareWeaponType m_WeaponType = eWarfareWeaponType::NONE;
    bool m_MatchNaviFail = false;  // there is no battle to be had now

    void SetQuestNaviOn(Object& parent, float height = 0);
    void SetQuestNaviOn(const std::vector<Object*>& parents);  // five at most
    void SetQuestNaviOn(Object& parent1, Object& parent2) { SetQuestNaviOn({&parent1, &parent2}); }
    void QuestNaviOff();    // hides the hints
    void QuestNaviClear();  // the quest leads no further

private:
    void hint(std::size_t slot, Object& parent, float height);

    std::optional<CNaviTextData> MemNaviData;
    std::array<Ref<Object>, 5> m_NaviTouch;
};
inline CGUINaviPopupMgr& navi() { return CGUINaviPopupMgr::GetInst(); }
extern template class CSingleton<CGUINaviPopupMgr>;
