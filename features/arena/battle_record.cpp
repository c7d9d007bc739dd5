// The two windows that list the player's last arena battles. Opening either marks the records as read.
#include "engine/log.h"
#include "features/arena/arena_popup_data.h"
#include "features/ranking/record_list.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
class ArenaRecords : public RecordList {
protected:
    void Open() override {
        arena().ChackRecord = false;
        RecordList::Open();
    }

    static const CRecordData& record(int index) { return arena().GetRecordData()[index]; }

    // Only a successful attack changes ranks, so other battles show no difference.
    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        const bool attacked = one.Type == 0, won = one.Reward == 0;
        row.set(one.UserData.LeaderCode, one.UserData.PlayerLevel, one.UserData.PlayerName);
        row.setResult(won, won == attacked ? std::optional(one.RankGap) : std::nullopt);
    }

private:
    int count() const override { return static_cast<int>(arena().GetRecordData().size()); }
};

// The list in the arena's lobby, with the points won. A tap on a battle shows the opponent's formation.
class CGUIArenaUI_Ready_BattleRecord : public ArenaRecords {
    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        ArenaRecords::fill(row, index);
        row.MemTime->text(GetString(3271), COtherConverter::AttTimetoString(one.BattleTime));  // "Fought ..."
        row.MemRankNumber->text(GetString(3274), one.AddScore, GetString(3275));               // "Score +12 pts"
        row.MemRankNumber->show(one.Reward == 0);
    }

    void OpenInfoDelegate(int index) override {
        const auto& player = record(index).UserData;
        Log::note("FormationLevel = {}", player.FormationLevel);
        windows().OpenWindow("CGUIArenaUI_Ready_CharInfo", player);
    }
};

// The list as a popup, with the leaders' levels. A tap on a battle shows the opponent's soldiers. No button opens it.
class CGUIArenaRecordPopup : public ArenaRecords {
    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        ArenaRecords::fill(row, index);
        row.MemIcon.amount->text(GetString(1632), one.UserData.LeaderLevel);  // "Lv."
        row.MemTime->text(COtherConverter::AttTimetoString(one.BattleTime));
    }

    void OpenInfoDelegate(int index) override {
        static constexpr auto popup = "CGUIArenaUserInfoPopup";
        windows().OpenWindow(
            popup, CArenaPopupData{record(index).UserData, [] { windows().ClouseWindow(popup); }, GetString(335)});
    }
};

const WindowClass<CGUIArenaUI_Ready_BattleRecord> lobbyRecords{"CGUIArenaUI_Ready_BattleRecord"};
const WindowClass<CGUIArenaRecordPopup> recordPopup{"CGUIArenaRecordPopup"};
}
