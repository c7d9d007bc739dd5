#pragma once
#include <cstdint>

#include "engine/singleton.h"

// The features and timed events that the server has switched on. Until it has sent them, all are off.
class CContentOpenManager : public CSingleton<CContentOpenManager> {
public:
    enum eContentOpen {
        Arousal = 1,
        SkillBook,  // the factory in the guild's town, and materials of the highest grade
        Tower_Lv,
        Tower,
        Stronghold,  // sieges
        Panther,
        Ancient,  // weekly dungeons
        Arena,
        Dungeon,
        HellDun,  // the crusade
        Raid,
        Guild,
        ShopTap1,
        ShopTap2,
        ShopTap3,
        ShopTap4,
        ShopTap5,
        Primium,
        Reward_Connect,
        Reward_Key,
        Post,  // the mailbox
        Friend,
        Chatting,
        Achievements,
        Library,  // the collections
        Quest,
        LimitedPack,
        StarterPack,
        LevelUpPack,
        BuyCaratPack,
        Tutorial,
        IOS_UPDATE,  // whether opponents' items take effect in battles
        DUNGEON_VERYHARD,
        EVASION,
        GuildBattle,
        SoldierBoard,
        GuildUpgrade,
        IOS_HELL_HP,
        IOS_HELL_DEF,
        BATTLE_KEY,
        New_World,  // the second world
        New_World_Collection,
        Knight_Colltion,
        HELL_AUTO,
        SoldierInvenSlot,
        ItemInvenSlot,
        InstallAttribution,
        Language_vn,
        SelTower,
        SelTowerItem,
        NewQZOpen1,
        NewQZOpen2,
        NewQZOpen3
    };
    enum eEventOpen {
        Evt_AurelPiece = 1,
        Evt_Roulette,
        Evt_LvAchieve,
        Evt_FirstBuy,
        Evt_CumulativeCharge,
        Evt_EventDun,
        Evt_ExpPackage,
        Evt_GrowPackage,
        Evt_NewUserPackage,
        Evt_SaleKey,
        Evt_SaleGold,
        Evt_SaleGacha,
        Attendance_ReturnUser,
        Attendance_NewUser,
        Special_Shop
    };

    // One bit each; the lowest stands for id 1.
    std::int64_t MemContentOpenList = 0, MemEventOpenList = 0;
    bool CheckContentOpen(int idx) const { return isOn(MemContentOpenList, idx); }
    bool CheckEventOpen(int idx) const { return isOn(MemEventOpenList, idx); }

    // Not called by the game:
    void SetTEST_ContentOpen(int idx) { MemContentOpenList |= bit(idx); }
    void DelTEST_ContentOpen(int idx) { MemContentOpenList &= ~bit(idx); }
    void SetTEST_EventOpen(int idx) { MemEventOpenList |= bit(idx); }

private:
    static std::int64_t bit(int idx) { return std::int64_t(1) << ((idx - 1) & 63); }
    static bool isOn(std::int64_t list, int idx) { return list & bit(idx); }
};
