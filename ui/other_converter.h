#pragma once
#include "app/time_manager.h"
#include "data/item_tables.h"
#include "data/string_manager.h"

// Converts values to the texts that the screens show. Times are compared with the server's time.
class COtherConverter : public CSingleton<COtherConverter> {
public:
    // Remaining time
    static std::string WaitTimetoString(DateTime end);     // the two largest units: "1 d 5 min"
    static std::string WaitTimetoString2(DateTime end);    // the largest unit
    static std::string WaitTimetoString3(DateTime end);    // "0 d 2 h 0 min"
    static std::string PackTimetoString(DateTime end);     // days:hours:minutes
    static std::string ProtectTimetoString(DateTime end);  // total hours:minutes:seconds
    static std::string H_M_TimetoString(DateTime end);     // hours:minutes
    static std::string WarTimetoString(DateTime end);      // minutes:seconds

    static std::string AttTimetoString(DateTime moment);  // "5 min ago"

    static std::string TimeSelectSecString(std::int32_t seconds);  // a duration as hours:minutes:seconds

    // For values in hundredths of a percent: 1250 gives "12".
    static std::string PercentToString(std::int32_t hundredths) { return std::to_string(hundredths / 100); }
    static std::string CoefficientToString(std::int32_t hundredths) { return PercentToString(hundredths); }

    // Return a skill's description with its numbers filled in; empty for an unknown skill.
    static std::string GetPasSkillInfo(std::uint32_t code);
    static std::string GetActSkillInfo(std::uint32_t code, std::uint32_t rank);

    static std::string GetFormationName(eMercenaryType type);
    static std::string GetItemOptionName(Common::eItemStat stat);
    static std::string Rarity(std::int32_t rarity) { return GetString(rarity == 7 ? 144 : 143); }
    static std::string GetNameColor(std::int64_t rank);  // the colour code for a rank from 1 to 7

    static bool CheckBannedWord(std::string_view text);            // true if there is none
    static std::int32_t GetStringByteSize(std::string_view text);  // 1 for ASCII, else 2 for each UTF-16 unit

    // Whether the player has something to do in a building of the town. Always false, so quests never lead to one.
    static bool GetTownBuildingIdleChack() { return false; }
    static bool CanHarvest() { return false; }
    static bool CanUnitUpgrade() { return false; }
    static bool CanCreateItem() { return false; }

    // Return the time until the next key, "MAX", or "+3" for a surplus. They also update the player's number of keys.
    std::string GetKeyTimeText();
    std::string GetSiegeKeyTimeText();
    std::int32_t SiegeKeyMaxValue() const { return static_cast<std::int32_t>(SiegeKeyMax()); }

    // Not called by the game:
    static std::int32_t FindNeedCashMoney(DateTime end);  // the price in crystals for skipping a wait
    // Durations. The argument's type makes the difference: std::int32_t is minutes, std::int64_t seconds.
    static std::string TimeSelectString(std::int32_t minutes);
    static std::string TimeSelectString(std::int64_t seconds);
    static std::string OtherTimeToString(std::uint32_t value) { return std::to_string(value); }
    static std::string GetTitleColor(std::int64_t rank);  // the colour code of a title, for a rank from 1 to 7
    // Whether the player has the materials and the gold to craft a skill book or an item of this kind.
    static bool SkillBookMakeChack(Common::eRareItemType kind);
    static bool ItemMakeChack(Common::eRareItemType kind);
    static void QuestNaviFailPopup();  // closes the open popup; a handler for its button

private:
    NumberText MemKeyTime{3134}, MemSiegeKeyTime{3136};  // minutes per key
    NumberText SiegeKeyMax{3133};
};
