// The windows with the player's last sieges, and with the other player in one of them.
#include "data/string_manager.h"
#include "features/ranking/record_list.h"
#include "features/siege/town_engines.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
// Lists the player's last sieges.
class CGUISiegeUI_Ready_BattleRecord : public RecordList {
protected:
    static const SMatchRecord& record(int index) { return sieges().MemRecordData[index]; }

    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        const auto& player = one.MatchData.DuelUserData;
        const bool gained = one.AddScore >= 1;
        row.set(player.LeaderCode, player.PlayerLevel, player.PlayerName);
        row.setResult(one.battlereward == 0);
        row.MemTime->text(GetString(3271), COtherConverter::AttTimetoString(one.battletime));       // "Fought ..."
        row.MemRankNumber->text(gained ? "[B5FF62]+" : "[FF3333]", one.AddScore, GetString(3275));  // "+12 pts"
        row.MemRankNumber->tint({});  // untinted, since its box is dark
        row.object().child("Score_Box")->show(one.AddScore != 0);
        row.object().child("Attack")->show(one.battletype == 0);
        row.object().child("Defense")->show(one.battletype != 0);
    }

private:
    void Open() override {
        sieges().ChackRecord = false;
        RecordList::Open();
    }

    int count() const override { return static_cast<int>(sieges().MemRecordData.size()); }

    void OpenInfoDelegate(int index) override {
        windows().OpenWindow("CGUISiegeUI_Ready_CharInfo", record(index).MatchData);
    }
};

// The same list in the town's scene, with the leaders' levels. A tap on a siege opens a popup.
class CGUIMatchRecordPopup : public CGUISiegeUI_Ready_BattleRecord {
    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        CGUISiegeUI_Ready_BattleRecord::fill(row, index);
        row.MemIcon.amount->text(one.MatchData.DuelUserData.LeaderLevel);
        row.MemTime->text(COtherConverter::AttTimetoString(one.battletime));
    }

    void OpenInfoDelegate(int index) override { windows().OpenWindow("CGUIMatchRecordInfoPopup", index); }
};

// Shows another player and their town. Opened with a CMatchDataAll, or without one for the opponent of the last siege.
class CGUISiegeUI_Ready_CharInfo : public INGUIWin {
    PlayerBoard MemBoard = at("Body");
    Ref<Label> MemRank = at("Body/Rank/Value");
    Ref<Label> MemScore = at("Body/Score/Value");
    TownEngines MemAttack = at("Body/Attack"), MemDefence = at("Body/Defence");

    void Init() override { closeOn(at("Body/Btn_X")); }

    void Open() override {
        const auto town = MemParamData.get(sieges().GetDefensePlayerData());
        MemBoard.set(town.DuelUserData);
        MemRank->text(town.DuelUserData.PlayerRank);
        MemScore->text(town.Score);
        MemAttack.set(town.ATK_DuelUserUnit);
        MemDefence.set(town.DEF_DuelUserUnit);
    }
};

const WindowClass<CGUISiegeUI_Ready_BattleRecord> siegeRecords{"CGUISiegeUI_Ready_BattleRecord"};
const WindowClass<CGUIMatchRecordPopup> townRecords{"CGUIMatchRecordPopup"};
const WindowClass<CGUISiegeUI_Ready_CharInfo> siegeTown{"CGUISiegeUI_Ready_CharInfo"};
}
