#pragma once
#include <optional>

#include "data/store.h"
#include "data/string_manager.h"

namespace Common {
// Privileges that depend on the VIP level, except for the maximum numbers of keys (eKeyMax and eHellKeyMax).
enum class eVipContents {
    eKeyMax,
    eArenaReset,
    eArenaCoolTimeInitCount,
    eHellDungeonTry,
    eTownRewardPlus,
    eSigeRewardPlus,
    eSigeCount,
    eSigeCoolTimeInitCount,
    eMax,
    eHellKeyMax = 20
};
// Features that open at a certain player level.
enum class eContent { Story, Panther, DestinyTower, Arena, Weekly, Siege, Crusade, Guild };
enum class eBannerLink { eNull, eShop, eSummon };
}
enum class eLobbyPopup {
    eTitle,
    eButton1,
    eButton2,
    eButton3,
    eButton4,
    eButton5,
    eButton6,
    eButton7,
    eButton8,
    eButton9,
    eButton10
};

struct CPlayerExp {
    std::int32_t Level = 0;
    std::int32_t Exp = 0;       // needed within the level
    std::int32_t TotalExp = 0;  // needed for all levels up to and including this one
    std::int32_t MaxKey = 0;    // keys grow back up to this number
};
void columns(Columns& c, const CPlayerExp& r);

// The player level that opens a feature.
struct CContantsLevel {
    std::int32_t Contants = 0;  // an eContent
    std::int32_t UnlockLevel = 0;
};
void columns(Columns& c, const CContantsLevel& r);

// The value of a privilege at a VIP level.
struct CVipData {
    std::int32_t Type = 0;      // eVipContents plus one, at most 24
    std::int32_t VipLevel = 0;  // 0 to 10
    std::int32_t Value = 0;
};
void columns(Columns& c, const CVipData& r);
const char* faultOf(const CVipData& r);
bool finishRow(CVipData& r);

struct CVipExp {
    std::int32_t Level = 0;
    std::int32_t Point = 0;  // the total of VIP points at which this level ends
};
void columns(Columns& c, const CVipExp& r);

// A reward that is sent by mail. Other tables refer to it by its code.
struct CMailRewardData {
    std::uint32_t Code = 0;
    // 1 keys, 2 gold, 3 honor, 4 free crystals, 5 a soldier, 6 an item (both drawn at random), 7 a certain item, 8
    // gallons, 15 bought crystals, 19 arena points, 20 trophies, 21 Aurel light, 22 dungeon tickets
    std::int32_t Type = 0;
    std::int32_t TypeValue = 0;    // the amount; for type 7 the item's code, for types 5 and 6 the lowest rank or grade
    std::int32_t ItemCount = 0;    // for type 7
    std::int32_t PurposeCode = 0;  // selects the mail's title
    std::int32_t IconNumber = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CMailRewardData& r);

struct CMailTitleData {
    std::uint32_t Code = 0;  // PurposeCode of the mail
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CMailTitleData& r);

struct LobbyBanner {
    std::int32_t Index = 0;
    std::string_view WebLink;
    Common::eBannerLink ContentLink{};
};
void columns(Columns& c, const LobbyBanner& r);

// The title or a button of the lobby's three menus.
struct UIXLSLobbyPopupMenu {
    eLobbyPopup Type{};
    std::int32_t Unused = 0;
    std::array<std::int32_t, 3> Name{};  // text ids, one for each menu; below 1 if the menu lacks this button
    std::array<std::int32_t, 3> Icon{};
};
void columns(Columns& c, const UIXLSLobbyPopupMenu& r);

struct PlayerTables {
    PlayerTables();
    FirstRow<&CPlayerExp::Level> MemPlayerExpData;
    LastRow<&CContantsLevel::Contants> MemContantsLevelData;
    AllRows<CVipData> MemVipData;
    FirstRow<&CVipExp::Level> MemVipExpData;
    FirstRow<&CMailRewardData::Code> MemMailRewared;
    FirstRow<&CMailTitleData::Code> MemMailTitle;
    LastRow<&LobbyBanner::Index> MemLobbyBanner;
    AllRows<UIXLSLobbyPopupMenu> MemLobbyPopupMenu;

    // Returns 0 if the table doesn't have the feature, which is then always open.
    std::int32_t UnlockLevel(Common::eContent content) const {
        const auto row = MemContantsLevelData.find(static_cast<std::int32_t>(content));
        return row ? row->UnlockLevel : 0;
    }

    // These return 0 beyond the end of the table.
    std::int32_t GetPlayerExpData(std::int32_t level) const;
    std::int32_t GetTotalLowPlayerExpData(std::int32_t level) const;

    std::optional<CVipData> GetVipOtherData(Common::eVipContents content, std::int32_t vipLevel) const;

    // These use the current player, and are defined in player/own_rows.cpp. The maximum number of keys depends on the
    // player's level, that of hell keys is a number in a text.
    std::optional<CVipData> GetVipOtherData(Common::eVipContents content) const;

    CMailRewardData* GetMailRewardData(std::uint32_t code) const { return MemMailRewared.find(code); }
    CMailTitleData* GetMailTitleData(std::uint32_t code) const;

    // Not called by the game:
    CVipExp* GetVipExpMaxData(std::int32_t vipLevel) const { return MemVipExpData.find(vipLevel); }
    CVipExp* GetVipExpMaxData() const;

private:
    NumberText hellKeys_{3132};
};
