#pragma once
#include <optional>

#include "data/store.h"
#include "data/string_manager.h"

namespace Common {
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
// What opens to the player at a certain level.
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
    std::int32_t TotalExp = 0;  // of all levels up to its end
    std::int32_t MaxKey = 0;
};
void columns(Columns& c, const CPlayerExp& r);

// The player level that opens a content: 0 story dungeons, 1 panther hall, 2 destiny tower, 3 arena, 4 weekly dungeons,
// 5 town siege, 6 crusade, 7 guild.
struct CContantsLevel {
    std::int32_t Contants = 0;
    std::int32_t UnlockLevel = 0;
};
void columns(Columns& c, const CContantsLevel& r);

// How much of a privilege a VIP level gives.
struct CVipData {
    std::int32_t Type = 0;      // the eVipContents plus one, at most 24
    std::int32_t VipLevel = 0;  // 0 to 10
    std::int32_t Value = 0;
};
void columns(Columns& c, const CVipData& r);
const char* faultOf(const CVipData& r);
bool completed(CVipData& r);

struct CVipExp {
    std::int32_t Level = 0;
    std::int32_t Point = 0;
};
void columns(Columns& c, const CVipExp& r);

// Something that arrives by mail. Other tables name their rewards by its code.
struct CMailRewardData {
    std::uint32_t Code = 0;
    std::int32_t Type = 0, TypeValue = 0, ItemCount = 0;
    std::int32_t PurposeCode = 0;  // tells the mail's title
    std::int32_t IconNumber = 0;
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CMailRewardData& r);

struct CMailTitleData {
    std::uint32_t Code = 0;  // the purpose
    Localized<std::string_view> Text;
};
void columns(Columns& c, const CMailTitleData& r);

struct LobbyBanner {
    std::int32_t Index = 0;
    std::string_view WebLink;
    Common::eBannerLink ContentLink{};
};
void columns(Columns& c, const LobbyBanner& r);

// The title or one button of each of the lobby's three menus.
struct UIXLSLobbyPopupMenu {
    eLobbyPopup Type{};
    std::int32_t Unused = 0;
    std::array<std::int32_t, 3> Name{};  // numbers of texts; below 1 the menu lacks the button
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

    // 0 for what the table lacks: it is open to all.
    std::int32_t UnlockLevel(Common::eContent content) const {
        const auto row = MemContantsLevelData.find(static_cast<std::int32_t>(content));
        return row ? row->UnlockLevel : 0;
    }

    // 0 beyond the table.
    std::int32_t GetPlayerExpData(std::int32_t level) const;
    std::int32_t GetTotalLowPlayerExpData(std::int32_t level) const;

    std::optional<CVipData> GetVipOtherData(Common::eVipContents content, std::int32_t vipLevel) const;
    CVipExp* GetVipExpMaxData(std::int32_t vipLevel) const { return MemVipExpData.find(vipLevel); }

    // Of whoever is playing, in player/own_rows.cpp. The most keys go by the player's level, the hell keys by a text.
    std::optional<CVipData> GetVipOtherData(Common::eVipContents content) const;
    CVipExp* GetVipExpMaxData() const;

    CMailRewardData* GetMailRewardData(std::uint32_t code) const { return MemMailRewared.find(code); }
    CMailTitleData* GetMailTitleData(std::uint32_t code) const;

private:
    NumberText hellKeys_{3132};
};
