// The two lists of the player's last battles in the arena. Whoever has seen one has no new reports.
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

    // Ranks change when an attack succeeds.
    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        const bool attacked = one.Type == 0, won = one.Reward == 0;
        row.set(one.UserData.LeaderCode, one.UserData.PlayerLevel, one.UserData.PlayerName);
        row.result(won, won == attacked ? std::optional(one.RankGap) : std::nullopt);
    }

private:
    int count() const override { return static_cast<int>(arena().GetRecordData().size()); }
};

// With the points that were won. A battle leads to the other player's formation.
class CGUIArenaUI_Ready_BattleRecord : public ArenaRecords {
    void fill(RecordBar& row, int index) override {
        const auto& one = record(index);
        ArenaRecords::fill(row, index);
        row.MemTime->text(GetString(3271), COtherConverter::AttTimetoString(one.BattleTime));  // fought
        row.MemRankNumber->text(GetString(3274), one.AddScore, GetString(3275));               // score, points
        row.MemRankNumber->show(one.Reward == 0);
    }

    void OpenInfoDelegate(int index) override {
        const auto& player = record(index).UserData;
        Log::note("FormationLevel = {}", player.FormationLevel);
        windows().OpenWindow("CGUIArenaUI_Ready_CharInfo", player);
    }
};

// With the leaders' levels. A battle leads to the other player's soldiers.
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

const WindowClass<CGUIArenaUI_Ready_BattleRecord> ofTheLobby{"CGUIArenaUI_Ready_BattleRecord"};
const WindowClass<CGUIArenaRecordPopup> alone{"CGUIArenaRecordPopup"};
}
