#pragma once
#include <cstdint>
#include <string>

#include "types.h"

// Not used by the game: rows of the game server's database tables. No message contains them.
namespace ServerNet::Protocol::Tcp {

struct CTblAccount {
    std::int64_t account_pk = 0;
    std::string account, authkey, email;
    DateTime createtime;
    std::uint8_t ban = 0;
    DateTime bantime;
    std::uint8_t access = 0;
    std::string CountryCode, ModelName;
    std::int8_t AccessType = 0;
    std::uint8_t tutorial = 0;
};

struct CTblUserData {
    std::int64_t user_pk = 0, account_pk = 0;
    std::string nickname;
    std::int32_t level = 0, exp = 0, cash = 0, gold = 0, honor = 0;
    std::int8_t tutorial = 0;
    std::int16_t item_inven = 0, mercenary_inven = 0;
    std::int64_t leadersoldier_pk = 0;
    std::int8_t leadersoldier_enchant = 0;
    std::int32_t leadersoldier_level = 0, leadersoldier_code = 0;
    std::int64_t town_pk = 0;
    std::int32_t last_clear_dungeon = 0;
    DateTime last_access_time, last_logout_time, last_townout_time;
    std::int8_t boardlevel_atk = 0, boardlevel_def = 0, boardlevel_ave = 0, vip_level = 0;
    std::int64_t vip_exp = 0;
    std::int32_t globalskillpoint = 0, premiumcode = 0;
    std::int8_t dailybot = 0;
    std::int32_t levelsec = 0;
};

struct CTblSoldier {
    std::int64_t user_pk = 0, soldier_pk = 0;
    std::int32_t soldier_code = 0, level = 0, exp = 0;
    std::int8_t enchant = 0;
    std::int32_t enchantexp = 0;
    std::int8_t transcend = 0;
    DateTime addtime;
};

struct CTblKeyData {
    std::int64_t key_pk = 0, user_pk = 0;
    std::int32_t key_count = 0;
    DateTime key_Max_time;
};

struct CTblItemData {
    std::int64_t user_pk = 0, item_pk = 0;
    std::int32_t item_code = 0;
    std::int64_t equiped_soldier = 0;
    std::int8_t equiped_type = 0;
    std::int32_t mainoption = 0, mainvalue = 0, suboption1 = 0, suboption1value = 0, suboption2 = 0,
                 suboption2value = 0;
    std::int8_t enchant = 0;
    std::int32_t enchant_exp = 0;
    DateTime addtime;
};

struct CTblMaterialItemData {
    std::int64_t user_pk = 0, item_pk = 0;
    std::int32_t item_code = 0;
    std::int16_t itemcount = 0;
    DateTime addtime;
    std::int8_t delete_ = 0;
};

struct CTblTownData {
    std::int64_t user_pk = 0, town_pk = 0;
    std::int8_t upgradecount = 0, upgrademaxcount = 0;
};

struct CTblTownCastleData {
    std::int64_t town_pk = 0, towncastle_pk = 0;
    std::int8_t towncastlelevel = 0, upgradecondition = 0;
    DateTime upgradestarttime;
};

struct CTblTownMarketData {
    std::int64_t town_pk = 0, townmarket_pk = 0;
    std::int8_t townmarketlevel = 0, upgradecondition = 0;
    DateTime upgradestarttime;
    std::int32_t collectgold = 0;
    DateTime startcleartime;
    std::int8_t buffstack = 0;
    DateTime buffstacktime;
};

struct CTblTownTempleData {
    std::int64_t town_pk = 0, towntemple_pk = 0;
    std::int8_t towntemplelevel = 0, upgradecondition = 0;
    DateTime upgradestarttime;
    std::int32_t collecthonor = 0;
    DateTime startcleartime;
};

struct CTblTownEngineeringBayData {
    std::int64_t town_pk = 0, townengineeringbay_pk = 0;
    std::int8_t townengineeringbaylevel = 0, upgradecondition = 0;
    DateTime upgradestarttime;
};

struct CTblTownFactoryData {
    std::int64_t town_pk = 0, townfactory_pk = 0;
    std::int8_t townfactoryllevel = 0, upgradecondition = 0;
    DateTime upgradestarttime;
    std::int64_t factoryplace0 = 0, factoryplace1 = 0, factoryplace2 = 0, factoryplace3 = 0;
    std::int8_t placecount = 0;
};

struct CTblTownHistoricSiteData {
    std::int64_t town_pk = 0, townhistoricsite_pk = 0;
    std::int8_t townhistoricsitelevel = 0;
    DateTime startcleartime;
    std::int8_t upgradecondition = 0;
    DateTime upgradestarttime;
};

struct CTblTownGarrisonUnitData {
    std::int64_t town_pk = 0, towngarrisonunit_pk = 0;
    std::int8_t garrisonunitcode = 0, rank = 0, enchant = 0, enchantcondition = 0;
    DateTime enchantstarttime;
    std::int8_t advancecondition = 0;
    DateTime advancestarttime;
};

struct CTblTownFactoryUnitData {
    std::int64_t town_pk = 0, townfactoryunit_pk = 0;
    std::int8_t factoryunitcode = 0, rank = 0, enchant = 0, enchantcondition = 0;
    DateTime enchantstarttime;
    std::int8_t advancecondition = 0;
    DateTime advancestarttime;
    std::int8_t unitcount = 0, equiped = 0;
};

struct CTblMailBox {
    std::int64_t user_pk = 0, mailbox_pk = 0;
    std::string sendusername;
    std::int32_t sendusericon = 0;
    std::int8_t purpose = 0;
    std::int16_t rewardcode = 0;
    DateTime remaintime;
    std::int8_t checkget = 0;
};

struct CTblDestinyTower {
    std::int64_t user_pk = 0, tower_pk = 0, mapid = 0;
    DateTime clear_time;
};

struct CTblAchievement {
    std::int64_t user_pk = 0, achievement_pk = 0;
    std::int32_t achievement_code = 0;
    std::int64_t now_count = 0;
    std::int8_t achievement_state = 0;
};

struct CTblDungeon {
    std::int64_t user_pk = 0, dungeon_pk = 0;
    std::int32_t mapid = 0;
    std::int8_t star = 0;
    std::int32_t clearcount = 0;
    std::int16_t cleartimetick = 0;
    DateTime cleartime;
    std::int8_t hell = 0;
};

struct CTblDailyDungeon {
    std::int64_t user_pk = 0, pk = 0;
    std::int32_t A_dungeon_clearcount = 0, B_dungeon_clearcount = 0;
};

struct CTblArenaBattleRecordData {
    std::int64_t user_pk = 0, anotheruser_pk = 0, record_pk = 0;
    std::string username;
    std::int8_t battletype = 0, battlereward = 0;
    DateTime battletime;
    std::int32_t userrank = 0, rankgap = 0;
};

struct CTblFriendData {
    std::int64_t user_pk = 0, frienduser_pk = 0;
    DateTime friendhonortime, friendrent;
    std::int8_t viewcheck = 0;
};

struct CTblFriendRequestData {
    std::int64_t requestuser_pk = 0, touser_pk = 0;
    DateTime requesttime;
    std::int8_t viewcheck = 0;
};

struct CTblFriendDeleteData {
    std::int32_t deletecount = 0;
    DateTime cleartime;
};

struct CTblSoldierCollection {
    std::int64_t user_pk = 0, collection_pk = 0;
    std::int32_t soldiercode = 0;
    std::int8_t statelevel = 0;
};

struct CTblItemCollection {
    std::int64_t user_pk = 0, collection_pk = 0;
    std::int32_t itemcode = 0;
};

struct CTblAttendance {
    std::int64_t user_pk = 0, attendance_pk = 0;
    std::int16_t checknum = 0;
    DateTime gettime;
    std::int16_t straight = 0;
};

struct CTblGacha {
    std::int64_t gacha_pk = 0;
    std::int32_t value = 0, grade = 0;
};

struct CTblGlobalSkill {
    std::int64_t globalskill_pk = 0, user_pk = 0;
    std::int32_t normal_pressskill1 = 0, normal_pressskill2 = 0, destiny_pressskill1 = 0, destiny_pressskill2 = 0;
    std::int8_t codenum1 = 0, codenum2 = 0, codenum3 = 0, codenum4 = 0, codenum5 = 0, codenum6 = 0, codenum7 = 0,
                codenum8 = 0, codenum9 = 0, codenum10 = 0, codenum11 = 0, codenum12 = 0, codenum13 = 0, codenum14 = 0,
                codenum15 = 0, codenum16 = 0;
    std::int8_t codenum1001 = 0, codenum1002 = 0, codenum1003 = 0, codenum1004 = 0, codenum1005 = 0, codenum1006 = 0,
                codenum1007 = 0;
    std::int8_t codenum1101 = 0, codenum1102 = 0, codenum1103 = 0, codenum1104 = 0, codenum1105 = 0;
    std::int8_t codenum2001 = 0, codenum2002 = 0, codenum2003 = 0, codenum2004 = 0, codenum2005 = 0, codenum2006 = 0,
                codenum2007 = 0;
    std::int8_t codenum2101 = 0, codenum2102 = 0, codenum2103 = 0, codenum2104 = 0, codenum2105 = 0;
    std::int8_t codenum3001 = 0, codenum3002 = 0, codenum3003 = 0, codenum3004 = 0, codenum3005 = 0, codenum3006 = 0,
                codenum3007 = 0;
    std::int8_t codenum3101 = 0, codenum3102 = 0, codenum3103 = 0, codenum3104 = 0, codenum3105 = 0;
    std::int8_t codenum4001 = 0, codenum4002 = 0, codenum4003 = 0, codenum4004 = 0, codenum4005 = 0, codenum4006 = 0,
                codenum4007 = 0;
    std::int8_t codenum4101 = 0, codenum4102 = 0, codenum4103 = 0, codenum4104 = 0, codenum4105 = 0;
};

struct CTblOntimeEvent {
    std::int64_t event_pk = 0;
    std::int16_t rewardcode = 0;
    std::string countrycode;
    DateTime starttime;
    std::int32_t start_hour = 0, start_min = 0, end_hour = 0, end_min = 0;
    std::int8_t purpose = 0;
};

struct CTblOnTimeEventGetUser {
    std::int64_t user_pk = 0, event_pk = 0;
    DateTime gettime;
};

struct CTblQuest {
    std::int64_t user_pk = 0;
    std::int32_t quest_id = 0, progress_count = 0;
    std::int8_t progress_state = 0, specialquestgroup = 0;
};

struct CTblShopData {
    std::int64_t shop_pk = 0;
    std::int16_t type = 0;
    std::int32_t count = 0, shop_index = 0;
};

struct CTblDungeonEvent {
    std::int16_t eventtype = 0;
    float value = 0;
    std::string countrycode;
    DateTime starttime;
    std::int32_t start_hour = 0, start_min = 0, end_hour = 0, end_min = 0;
};

struct CTblVersion {
    std::string name;
    std::int32_t value_first = 0, value_second = 0, value_third = 0;
};

struct CTblPanter {
    std::int64_t pk = 0;
    std::uint8_t RewardType1 = 0;
    std::int32_t RewardCode1 = 0, RewardPrice1 = 0;
    std::uint8_t RewardType2 = 0;
    std::int32_t RewardCode2 = 0, RewardPrice2 = 0;
    std::uint8_t RewardType3 = 0;
    std::int32_t RewardCode3 = 0, RewardPrice3 = 0, RewardMainOp = 0, RewardMainOpValue = 0, RewardSubOp1 = 0,
                 RewardSubOpValue1 = 0, RewardSubOp2 = 0, RewardSubOpValue2 = 0;
    std::uint8_t ReceiptNum = 0;
    DateTime NextChangeTime, ReceiptTime;
    std::uint8_t Refresh = 0, BitGetting = 0;
};

struct CTblSiegeAtkWeapon {
    std::int64_t siegeatkweapon_pk = 0;
    std::int8_t siegeatkweapon_code = 0, enchant = 0, advance = 0;
};

struct CTblSiegeDefWeapon {
    std::int64_t siegedefweapon_pk = 0;
    std::int8_t siegedefweapon_code = 0, enchant = 0, advance = 0;
};

struct CTblSiegeSend {
    std::int64_t user_pk = 0;
    std::int8_t sendtype = 0;
    DateTime sendstarttime, sendendtime, sendcancletime;
    std::int32_t accumegold = 0, lostgold = 0, lostcount = 0;
};

struct CTblStar {
    std::int64_t pk = 0, user_pk = 0;
    std::int32_t dungeon_count = 0, arena_count = 0, townbattle_count = 0, soldier_collection = 0;
};

struct CTblStarCondition {
    std::int64_t pk = 0, user_pk = 0;
    std::int8_t type = 0;
    std::int32_t code = 0;
    std::int8_t state = 0;
};

}
