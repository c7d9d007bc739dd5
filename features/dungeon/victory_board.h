#pragma once
#include "battle/battle_reward.h"
#include "battle/engine/battle_manager.h"
#include "ui/cards.h"

// The board after a victory: stars, and experience and gold that count up. After that, a tap closes it.
class CBMBattleReward : Piece {
public:
    void CreateEffect();
    void Play(const Common::sBattleReward& gains);
    void Update();
    bool GetPlay() const { return MemIsPlay; }
    void End();
    void Release();

private:
    // The board appears with Flash, counts up during Increase, and can be closed by a tap from Ani on.
    enum class eRewardState { Start, Flash, Increase, Ani, Reward, End };

    struct Gauge : Piece {
        Gauge(Ref<Object> object) { put(std::move(object)); }
        Ref<Picture> bar = at("Bar");
        Ref<Label> percent = at("Label");
    };
    struct SoldierUI : Piece {
        ItemCard card = at("Card");
        Ref<Label> Name = at("Name_Text");
        Gauge Slider = at("Progress Bar");
        Ref<Object> Efc = at("jfx-ui@victorylevelup02");
        int Lv = -1;               // the level that is shown; -1: none yet
        std::uint32_t gained = 0;  // experience from this battle
        void set(const CBattleManager::SoldierInfo& soldier, int highest);
    };

    void enter(eRewardState state);
    void showGains(float fraction);  // shows this part of the gains, 0 to 1
    void advanceSoldierExp(float dt);
    void showPlayer(int level, float fraction);
    int highestLevel() const;  // the player's level, above which no soldier's level is shown

    Ref<Object> MemEffect;
    Ref<Label> MemDungeonName = at("Ani/Board/Body/DG_Info/Name_Text");
    Ref<Label> MemBattleTime = at("Ani/Board/Body/User_Info/Grid/0BattleTime_Text");
    Ref<Label> MemGainExp = at("Ani/Board/Body/User_Info/Grid/1Exp_Text");
    Ref<Label> MemGainGold = at("Ani/Board/Body/User_Info/Grid/2Gold_Text");
    Ref<Label> MemName = at("Ani/Board/Body/User_Info/Name_Text");
    Gauge MemExp = at("Ani/Board/Body/User_Info/Progress Bar");
    Ref<Object> MemUserLvEfc = at("Ani/Board/Body/User_Info/jfx-ui@victorylevelup01");
    Pieces<Piece, 3> MemStar{at("Ani/Star/Star{}"), 1};
    Pieces<SoldierUI, 5> MemSoldierUI = at("Ani/Board/Body/Soldier_Info/Grid/{}_Soldier");
    Ref<Object> hint = at("Hint");

    Common::sBattleReward gains;
    eRewardState MemRewardState = eRewardState::Start;
    float MemTime = 0;  // seconds in this state
    bool MemIsPlay = false;
};
