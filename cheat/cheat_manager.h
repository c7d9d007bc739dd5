#pragma once
#include <array>
#include <cstdint>
#include <string>

// Requests that give a developer soldiers, items, levels or stages at once. Only a server that the game itself has
// started grants them. They don't wait for a response, except those that lead into a battle.
struct CCheatManager {
    // The most soldiers, skill books or pieces of equipment that one call gives. Each needs a request, and the game
    // applies only one response per frame.
    static constexpr int maxRequests = 100;

    static void SendUserLv(int level);
    static void SendUserVIPLv(int level);
    static void SendSoldier(int code, int level, int enchant, int count);
    static void SendSkill(int code, int count);  // skill books or stones

    struct Option {
        int stat = 0, value = 0;  // stat: an eItemStat
    };
    using Options = std::array<Option, 3>;
    static void SendItem(int code, int enchant, int count, Options options);  // if all values are 0: the best options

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
    static void SendGoods(Goods goods, int amount);
    static void SendCaratAccrue_Cheat(int crystals);  // how many crystals count as bought
    static void SendCheatSiegeKey10();                // sets the number of siege keys to 10
    static void SendCharDelButton();                  // removes all soldiers but the leader and those with equipment
    static void SendAchievement(int code);

    static void SendNextDungeon();  // wins the story's next stage
    static void SendALLDungeon();   // wins all stages up to the end of the first world

    enum Event { spins = 1, roulettePoints, oldCoins, festivalPlays, festival, raids, siegePoints };
    // Sets what `what` names to `value`. Spins, the festival and raids are reset instead. For siegePoints, 1 lets won
    // sieges give ten times as many points, and 0 ends this.
    static void SendEvent(Event what, int value = 0);

    static void ArenaReset();
    static void ArenaTargetRank(int place);                    // attacks the player in this place
    static void WarfareTargetID(const std::string& nickname);  // attacks this player's town
    // Gives the player a siege engine. Type 1 is for attack, 2 for defence.
    static void WarfareWeaponAdd(int number, int type, int enchant, int rank);

    enum Guild : std::int8_t { guildLevel = 1, guildPoints };  // guildPoints: the player's gallons
    static void SendCheatGUILD_UPDATE(Guild what, int value);

    // Not called by the game:
    static void HellDunReset();  // restores the tries in all hell stages
    enum WeeklyDungeons : std::uint8_t { forgetOpenings = 1, openAll, closeAll };
    // openAll opens all weekly dungeons until midnight. The other two both close those that were opened with a ticket
    // or by this cheat.
    static void DailyDun(WeeklyDungeons what);
};
