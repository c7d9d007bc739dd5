#pragma once
#include <cstdint>
#include <string>

#include "engine/widgets.h"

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

// Values of the game that are no table's.
namespace Define {
// Start-up, screen and settings
constexpr int MIN_MEMORY = 1600;
inline std::string SERVER_IP = "127.0.0.1";  // a setting of the start-up
constexpr int SERVER_PORT = 9500;
constexpr const char* GameVersion = "V 0.4.2";
inline int ScreenWidth = 0;  // pixels of the device, set at start-up
inline int ScreenHeight = 0;
constexpr float ResolutionW = 1280;
constexpr float ResolutionH = 720;
constexpr const char* LanguageSettig = "Language";  // the preference that keeps the language
constexpr int FrameRateHigh = 60;
constexpr int FrameRateNormal = 50;
constexpr int FrameRateLow = 30;
constexpr int TextureLimitHigh = 0;
constexpr int TextureLimitNormal = 1;
constexpr int TextureLimitLow = 2;
constexpr int vSyncCountHigh = 1;
constexpr int vSyncCountNormal = 1;
constexpr int vSyncCountLow = 1;

// Battle
constexpr int MAX_PARTMAP = 6;
constexpr std::int64_t FRIEND = -1;
constexpr int FORMATION_ROW_CHR = 3;
constexpr int MAX_FORMATION = 9;
constexpr std::int64_t PK_DOOR = 9223372036854775806;  // the gate of a siege
constexpr float MAX_ATB = 200;                         // points of a character's action gauge
constexpr float ACT_ATB = 100;
constexpr float BONUS_ATB = 50;
constexpr float EVASION_ATB = 30;
constexpr float ATTACK_DELAY_TIME = 3;
inline float BATTLE_CAM_ZOOM = 0;
inline float BATTLE_CAM_BASE_SIZE = 0;   // set at start-up
constexpr int WarfaceWeapon[] = {4, 4};  // siege weapons of the attacker and the defender
constexpr float COUNTER_ATK = 10000;
constexpr float Evasion_ATK = 1;
constexpr int BATTLE_CAM_NUM = 3;
constexpr float MoveShowTime = 1.25f;
constexpr float CharMoveTime = 2;
constexpr float FleeDIV = 0.3f;
constexpr float Dam_Hell = 0.5f;
constexpr float HP_Hell = 0.5f;
constexpr float DEF_Hell = 0.5f;
inline float Dam_ArenaStart = 0.7f;  // damage factor, and its growth per turn
inline float Dam_ArenaTurnAdd = 0.25f;
constexpr float Dam_ArenaRevise_Ally = 0.7f;
constexpr float Dam_ArenaRevise_Enemy = 0.7f;
constexpr float Dam_ArenaRevise_Turn = 0;
constexpr float Dam_WarfareRevise_Ally = 1;
constexpr float Dam_WarfareRevise_Enemy = 1;
constexpr float SkillDam_ArenaRevise_Ally = 0.7f;
constexpr float SkillDam_ArenaRevise_Enemy = 0.7f;
constexpr float SkillDam_ArenaRevise_Turn = 0;
constexpr float SkillDam_WarfareRevise_Ally = 1;
constexpr float SkillDam_WarfareRevise_Enemy = 1;
constexpr float HP_ArenaRevise_Ally = 1.1f;
constexpr float HP_ArenaRevise_Enemy = 1.1f;
constexpr float HP_WarfareRevise_Ally = 1;
constexpr float HP_WarfareRevise_Enemy = 1;
inline float BuffViewTime = 3.5f;    // 0.1 in a battle that only shows buffs
constexpr int WarfareEndTIME = 600;  // seconds after which a battle is lost
constexpr int RaidEndTIME = 600;
constexpr int BattleEndTIME = 600;
constexpr int ArenaEndTIME = 600;
constexpr int GuildBattleEndTIME = 180;

// Dungeons and towers
constexpr std::uint32_t DungeonClearOne = 1085;
constexpr std::uint32_t DungeonClearTwo = 5031;
constexpr std::uint32_t DungeonClearThree = 10001;
constexpr int WEEK_DUN_LV_MAX = 4;
constexpr auto WEEK_DUN_LIMIT_1_LV2 = Common::eWeekDunLimit::belance;
constexpr auto WEEK_DUN_LIMIT_1_LV3 = Common::eWeekDunLimit::def_bel;
constexpr auto WEEK_DUN_LIMIT_1_LV4 = Common::eWeekDunLimit::def_bel;
constexpr auto WEEK_DUN_LIMIT_2_LV2 = Common::eWeekDunLimit::sup;
constexpr auto WEEK_DUN_LIMIT_2_LV3 = Common::eWeekDunLimit::att_sup;
constexpr auto WEEK_DUN_LIMIT_2_LV4 = Common::eWeekDunLimit::att_sup;
constexpr int DUNGEON_ENTER_KEY = 1;
constexpr int LASTTOWERFLOOR = 80;
constexpr int LASTTOWERFLOOR2 = 70;

// Items, soldiers and icons
constexpr int UnEquipItmeCashCount = 5;
constexpr float itembarvalue = 0.01f;
constexpr int itemExpCompute = 1000;
constexpr float itemUpGrade_MaterialSlotEft_Time = 0.2f;
constexpr int itemextendcount = 0;
constexpr int soldierextendcount_1 = 0;
constexpr int soldierextendcount_2 = 0;
constexpr int ItemMaxGrade = 7;
constexpr int MercenarIcon = 0;
constexpr int ActiveSkillIcon = 0;
constexpr int PassiveSkillIcon = 0;
constexpr int WeaponIconNum = 3;
constexpr int ArmorIconNum = 4;
constexpr int AccessoryIconNum = 5;
constexpr int SkillBookIconNum = 6;
constexpr int LockIconNum = 2;
constexpr int NonSoldierSlot = 1;
constexpr int NonUnitSlot = 1;
constexpr int EmptyIconNum = 1;
constexpr int GoldIcon = 4;
constexpr int ResetSkillCost = 50;
constexpr int RandomLevelupCost = 10;

// Shop and summons
constexpr std::uint8_t PremumKey = 1;
constexpr std::uint8_t SummonKey = 2;
constexpr std::uint8_t KeyKey = 3;
constexpr std::uint8_t GoldKey = 4;
constexpr std::uint8_t GashKey = 5;
constexpr std::uint8_t HonorKey = 6;
constexpr int SummonCount = 11;
constexpr float ShopSoldier_Eft_Pos_x = 0;
constexpr float ShopSoldier_Eft_Pos_y = 155;
constexpr float ShopSoldier_Eft_Pos_z = -50;
constexpr float ShopSoldierEftTimeOne = 2.2f;
constexpr float ShopSoldierEftTimeTwo = 2.5f;
constexpr float ShopSoldierSummonTime = 2.8f;
constexpr float ShopSoldierCharEftTime = 1.7f;
constexpr float ShopItemEftTimeOne = 2.2f;
constexpr float ShopSoldierOne_StarEft_Scale = 1;
constexpr float ShopSoldierTwo_StarEft_Scale = 1;
constexpr float ShopSoldierTwo_StarEft_Pos_z = -2.62f;
constexpr Colour ShopCharRareColor{255, 205, 153, 255};
constexpr Colour ShopCharColor{50, 50, 100, 255};
constexpr int ShopPremumTab = 0;
constexpr int ShopSummonTab = 1;
constexpr int ShopKeyTab = 2;
constexpr int ShopGoldTab = 3;
constexpr int ShopCashTab = 4;
constexpr int ShopHonorTab = 5;
constexpr int SummonSoldierNomarlindex = 2000;  // first codes of the four kinds of summon
constexpr int SummonSoldierCashindex = 4000;
constexpr int SummonItemNomarlindex = 6000;
constexpr int SummonItemCashindex = 8000;

// Sounds and music: keys of the sound table
constexpr std::uint32_t EquipSound = 6008;
constexpr std::uint32_t MaterialItemDestroySound = 6009;
constexpr std::uint32_t ItemUpGradeSound = 6010;
constexpr std::uint32_t ItemGaugeSound = 6011;
constexpr std::uint32_t BtnClickSound = 6022;
constexpr std::uint32_t NpcAppearSound = 6001;
constexpr std::uint32_t QuestClearSound = 6014;
constexpr std::uint32_t ArenaBGM = 5001;
constexpr std::uint32_t Dungeon1BGM = 5002;
constexpr std::uint32_t Dungeon2BGM = 5003;
constexpr std::uint32_t Dungeon3BGM = 5004;
constexpr std::uint32_t MainBGM = 5005;
constexpr std::uint32_t LobbyBGM = 5006;
constexpr std::uint32_t Warfare1BGM = 5007;
constexpr std::uint32_t Warfare2BGM = 5008;
constexpr std::uint32_t Warfare3BGM = 5009;
constexpr std::uint32_t TownBGM = 5010;
constexpr std::uint32_t DestinyBGM = 5011;
constexpr std::uint32_t GachaNormalSound = 6025;
constexpr std::uint32_t GachaPremiumSound = 6026;
constexpr std::uint32_t PlayerLevelUpSound = 6014;
constexpr std::uint32_t TutorialNpcSound = 6001;
constexpr std::uint32_t ItemPromotion_DirectSound = 6010;
constexpr std::uint32_t ItemPromotion_ResultSound = 6012;
constexpr std::uint32_t RouletteSound = 6052;

// Screen layout, colours and timing
constexpr Colour toggleBtnOnColor{255, 220, 165, 255};
constexpr Colour toggleBtnOffColor{150, 150, 150, 255};
constexpr float toggleBtn_Pos_X = 204;
constexpr float toggleItemBtn_Pos_X = 428;
constexpr float toggleBtn_OnPos_Y = 250;
constexpr float toggleBtn_OffPos_Y = 270;
constexpr vec3 ItemStarPos_One{94, 0, 0};
constexpr vec3 ItemStarPos_Two{74, 0, 0};
constexpr vec3 ItemStarPos_Three{53, 0, 0};
constexpr vec3 ItemStarPos_Four{37, 0, 0};
constexpr vec3 ItemStarPos_Five{20, 0, 0};
constexpr vec3 ItemStarPos_Six{0, 0, 0};
constexpr float StarFillAmount_One = 0.16f;
constexpr float StarFillAmount_Two = 0.33f;
constexpr float StarFillAmount_Three = 0.5f;
constexpr float StarFillAmount_Four = 0.66f;
constexpr float StarFillAmount_Five = 0.83f;
constexpr float StarFillAmount_Six = 1;
constexpr vec3 ItemBotonPopup_SaleBtn_Pos_up{170, 5, 0};
constexpr vec3 ItemBotonPopup_SaleBtn_Pos_dwoun{170, -55, 0};
constexpr float Popup_okbtn_pos1 = -95;
constexpr float Popup_okbtn_pos2 = 0;
constexpr float ModelRotSpeed = 30;
constexpr float MokuzaRotate = 180;
constexpr float MokuzaRotate_z = 15;
constexpr float ModelRotate = 180;
constexpr float ShopTapBtn_Pos_up = 0;
constexpr float ShopTapBtn_Pos_dwoun = -16;
constexpr Colour TabBasicColor{255, 220, 165, 255};
constexpr Colour TabGrayColor{150, 150, 150, 255};
constexpr float TabSelectX = 554;
constexpr float TabDisSelectX = 616;
constexpr float TabSelectY = -326;
constexpr float TabDisSelectY = -344;
constexpr float ScrollPressTime = 1;
constexpr float NpcWinPos_x = -2000;
constexpr float NpcWinPos_y = 4000;
constexpr float BattleBeadySoltBlockOne = -457;
constexpr float BattleBeadySoltBlockTwo = -564;
constexpr vec3 BattleBeadyCircle_scrollPosOne{-562, -227, 0};
constexpr vec3 BattleBeadyCircle_scrollPosTwo{-456, -227, 0};
constexpr vec3 BattleBeadyCircle_scrollPosThree{-346, -227, 0};
constexpr vec3 BattleBeadyCircle_ChrPos_PosOne{292, -2, 0};
constexpr vec3 BattleBeadyCircle_ChrPos_PosTwo{132, -2, 0};
constexpr vec3 BattleBeadyCircle_ChrPos_PosThree{-34, -2, 0};
constexpr vec3 BattleBeadyCircle_ChrPos_PosFour{358, 106, 0};
constexpr Colour BattleResultBtn_OffColor{140, 110, 70, 255};
constexpr Colour BattleResultBtn_OnColor{255, 220, 165, 255};
constexpr float TuotrialWinOpenTime = 0.7f;
constexpr int NaviSizeOne_x = 708;
constexpr int NaviSizeTwo_x = 725;
constexpr int NaviSizeThree_x = 943;
constexpr int NaviSize_y = 474;
constexpr vec3 GameSettingTabBtn_A_UpPos{-222, -322, 0};
constexpr vec3 GameSettingTabBtn_A_DownPos{-222, -344, 0};
constexpr vec3 GameSettingTabBtn_B_UpPos{0, -322, 0};
constexpr vec3 GameSettingTabBtn_B_DownPos{0, -344, 0};
constexpr vec3 GameSettingTabBtn_C_UpPos{222, -322, 0};
constexpr vec3 GameSettingTabBtn_C_DownPos{222, -344, 0};
constexpr int SkillInfoMaxSize = 524;
constexpr int SkillInfoMinSize = 70;
constexpr int SkillInfoSizeSujeong = 50;
constexpr float SkillInfoPlayerPos = -198;
constexpr float SkillInfoMonsterPos = 356;

// Social
constexpr int FriendMaxCount = 30;
constexpr int FriendMaxRequestCount = 30;
constexpr float AllReciveDelay = 0.2f;
constexpr float MultiPacketsDelayTime = 0.5f;
}

// Limits that the server keeps.
namespace Constant {
constexpr int ZeroByte = 0;
constexpr int Empty = 0;
constexpr int PacketIdIndex = 6;
constexpr std::uint8_t BuyItemCount = 1;
constexpr std::int16_t MaxItemCount = 999;
constexpr int MaxBronzKeyCount = 5;
constexpr int MaxSilverKeyCount = 5;
constexpr int MaxRatio = 10000;
constexpr std::uint8_t MaxBoardLevel = 40;
constexpr int SoldierBaseMaxLevel = 30;
constexpr std::int8_t MaxSoldierTranscend = 5;
constexpr std::int8_t MaxSoldierEnchant = 5;
constexpr std::int8_t MaxBuildingLevel = 15;
constexpr std::int8_t MaxFriendCount = 30;
constexpr std::int8_t MaxFriendDeleteCount = 10;
constexpr int CycleTime = 15000;
constexpr std::int8_t MaxTownUnitEnchnat = 5;
constexpr std::int8_t ArenaAtkDelayTime = 10;
constexpr std::int8_t ArenaDailyAtkCount = 5;
constexpr int MaxHeartbeatCount = 5;
constexpr bool CheatOn = true;
constexpr int MaxChatChannelCount = 999;
constexpr int MaxChatChannelUserCount = 100;
constexpr int MaxMoney = 99999999;
constexpr std::int8_t MaxCharacterLevel = 80;
constexpr std::int16_t MaxInventoryCount = 300;
constexpr int MinKeyGetTime = 600;
constexpr int DestinyKeySpend = 1;
constexpr int DungeonKeySpend = 1;
constexpr float TownDelayTime = 3.5f;
constexpr std::int8_t TownAtkDelayTime = 10;
constexpr std::int8_t TownDailyAtkCount = 10;
constexpr std::int16_t LastBotUserNum = 1058;
constexpr int GlobalSkillReset = 30;
constexpr std::int16_t MAX_DAY = 28;
constexpr int Count_Spend = 10;
constexpr int CoolTime_spend = 5;
constexpr std::uint8_t NORMAL_DUNGEON = 0;
constexpr std::uint8_t HELL_DUNGEON = 1;
constexpr std::uint8_t DAY_DUNGEON_A = 2;
constexpr std::uint8_t DAY_DUNGEON_B = 3;
constexpr int VIP_MAX_EXP = 100000;
constexpr std::int8_t VIP_MAX_LEVEL = 10;
constexpr std::uint8_t MAX_DAY_DUNGEON_CLEAR_COUNT = 5;
constexpr std::int8_t MAX_STAR = 3;
constexpr std::int8_t LEVEL_UP_GET_KEY = 10;
constexpr int FirstCode = 2091;
constexpr int ScondCode = 2091;
constexpr int ThirdCode = 10001;
constexpr int Tutorial_Reward = 30;
constexpr int MaxValue = 4800;
constexpr int Spend_Enchant = 3000;
constexpr int Spend_Town = 570;
constexpr int Dungeon_Gold = 100;
}
