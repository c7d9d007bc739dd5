#pragma once
#include <cstdint>

#include "data/limits.h"

namespace Common {
// The kinds of soldier that a level of the weekly dungeons admits.
enum class eWeekDunLimit {
    att,
    def,
    belance,
    sup,
    att_def,
    att_bel,
    att_sup,
    def_bel,
    def_sup,
    bel_sup,
    att_def_bel,
    att_def_sup,
    def_bel_sup
};
}

// Constants of the game that aren't in a table.
namespace Define {
// Start-up, screen and settings
constexpr int MIN_MEMORY = 1600;  // megabytes that a device needs for the best graphics
inline int ScreenWidth = 0;       // pixels of the game's window; not used
inline int ScreenHeight = 0;
constexpr float ResolutionW = 1280;
constexpr float ResolutionH = 720;
constexpr const char* LanguageSettig = "Language";  // name of a preference that is written, but never read
constexpr int FrameRateHigh = 60;
constexpr int FrameRateNormal = 50;
constexpr int FrameRateLow = 30;

// Battle
constexpr std::int64_t FRIEND = -1;                    // stands for the server id of the soldier borrowed from a friend
constexpr std::int64_t PK_DOOR = 9223372036854775806;  // stands for the server id of a siege's gate
// Values of Camera::size for the battle's main camera. StartMain::fitScreen() sets them.
inline float BATTLE_CAM_ZOOM = 0;        // when a sequence of the table "Trigger" interrupts a camera move
inline float BATTLE_CAM_BASE_SIZE = 0;   // at rest
constexpr int WarfaceWeapon[] = {4, 4};  // number of siege weapons of the attacker and the defender
constexpr float MoveShowTime = 1.25f;    // seconds that the soldiers walk before the scene changes to the battle
constexpr float CharMoveTime = 2;        // seconds that they would need to reach their destination
inline float Dam_ArenaStart = 0.7f;      // not used
inline float Dam_ArenaTurnAdd = 0.25f;   // not used
inline float BuffViewTime = 3.5f;        // seconds to show buffs before the first turn; 0.1 if none is visible
// Seconds after which a battle is lost
constexpr int WarfareEndTIME = 600;  // not used: BattleEndTIME applies to sieges too
constexpr int RaidEndTIME = 600;
constexpr int BattleEndTIME = 600;
constexpr int GuildBattleEndTIME = 180;

// Dungeons and towers
constexpr int WEEK_DUN_LV_MAX = 4;  // most levels of a weekly dungeon; the names below give dungeon and level
constexpr auto WEEK_DUN_LIMIT_1_LV2 = Common::eWeekDunLimit::belance;
constexpr auto WEEK_DUN_LIMIT_1_LV3 = Common::eWeekDunLimit::def_bel;
constexpr auto WEEK_DUN_LIMIT_1_LV4 = Common::eWeekDunLimit::def_bel;
constexpr auto WEEK_DUN_LIMIT_2_LV2 = Common::eWeekDunLimit::sup;
constexpr auto WEEK_DUN_LIMIT_2_LV3 = Common::eWeekDunLimit::att_sup;
constexpr auto WEEK_DUN_LIMIT_2_LV4 = Common::eWeekDunLimit::att_sup;

// Sounds and music: keys of the sound table
constexpr std::uint32_t BtnClickSound = 6022;
constexpr std::uint32_t QuestClearSound = 6014;
constexpr std::uint32_t MaterialItemDestroySound = 6009;
constexpr std::uint32_t ItemUpGradeSound = 6010;
constexpr std::uint32_t ItemGaugeSound = 6011;
constexpr std::uint32_t ItemPromotion_DirectSound = 6010;
constexpr std::uint32_t ItemPromotion_ResultSound = 6012;
constexpr std::uint32_t Warfare1BGM = 5007;
constexpr std::uint32_t Warfare2BGM = 5008;
constexpr std::uint32_t Warfare3BGM = 5009;

// Others
constexpr float ModelRotSpeed = 30;  // degrees per second and canvas unit dragged
constexpr int FriendMaxCount = Limits::friends;
}

// Limits that the server enforces.
namespace Constant {
constexpr int Empty = 0;  // not used
constexpr std::uint8_t MaxBoardLevel = Limits::boardLevel;
constexpr int MaxValue = 4800;  // not used
}
