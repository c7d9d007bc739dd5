#pragma once
#include <array>
#include <cstdint>
#include <string>

// Asks the server for what a developer needs now, and not after weeks of play. Only the server that the game itself has
// started agrees. Nothing here waits for an answer, but where a battle follows.
struct CCheatManager {
    static constexpr int mostAtOnce = 100;  // the game takes one answer a frame

    static void SendUserLv(int level);
    static void SendUserVIPLv(int level);
    static void SendSoldier(int code, int level, int enchant, int count);
    static void SendSkill(int code, int count);  // skill books or stones

    struct Option {
        int stat = 0, value = 0;  // an eItemStat
    };
    using Options = std::array<Option, 3>;
    static void SendItem(int code, int enchant, int count, Options options);  // without any value: the best ones

    enum Goods : std::int8_t {
        gold = 1,
        honor,
        crystals,
        keys,
        soldierPlaces,
        itemPlaces,
        boughtCrystals,
        medals,
        trophies,
        aurelLight
    };
    static constexpr int ADD_MAX_SOLDIER_INVEN = 5, ADD_MAX_ITEM_INVEN = 5;
    static void SendGoods(Goods goods, int more);
    static void SendCaratAccrue_Cheat(int crystals);  // so many count as bought
    static void SendCheatSiegeKey10();
    static void SendCharDelButton();  // all soldiers go who can
    static void SendAchievement(int code);

    static void SendNextDungeon();
    static void SendALLDungeon();  // to the end of the first world
    static void HellDunReset();
    enum WeeklyDungeons : std::uint8_t { forgetOpenings = 1, openAll, closeAll };
    static void DailyDun(WeeklyDungeons what);

    enum Event { spins = 1, roulettePoints, oldCoins, festivalPlays, festival, raids, siegePoints };
    static void SendEvent(Event what, int value = 0);

    static void ArenaReset();
    static void ArenaTargetRank(int place);                                     // a battle against who holds it
    static void WarfareTargetID(const std::string& nickname);                   // a siege of their town
    static void WarfareWeaponAdd(int number, int type, int enchant, int rank);  // type 1: it attacks, 2: it defends

    enum Guild : std::int8_t { guildLevel = 1, guildPoints };
    static void SendCheatGUILD_UPDATE(Guild what, int value);
};
