// The two lists of the player's last battles in the arena.
#include "data/text_marks.h"
#include "engine/log.h"
#include "features/arena/arena_popup_data.h"
#include "features/arena/rank_bar.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
struct CGUIRecordBar : Row {
    struct Mark : Piece {
        Mark(Ref<Object> object) { put(std::move(object)); }
        Ref<Label> MemRankValue = at("Number");

        void set(bool shown, bool moved, int places) {
            show(shown);
            MemRankValue->show(moved);
            MemRankValue->text(places);
        }
    };

    ItemCard MemIcon = at("Char_Icon");
    Ref<Label> MemName = at("Name_Text");
    Ref<Label> MemTime = at("Time_Text");
    Ref<Label> MemRankNumber = at("Score_Text");
    Mark MemWin = at("Result/Win"), MemLose = at("Result/Lose");

    // Ranks change when an attack succeeds.
    void SetData(const CRecordData& record) {
        const bool attacked = record.Type == 0, won = record.Reward == 0;
        MemIcon.set(Reward::soldier(record.UserData.LeaderCode));
        MemName->text(playerTitle(record.UserData.PlayerLevel, record.UserData.PlayerName));
        MemWin.set(won, attacked, record.RankGap);
        MemLose.set(record.Reward == 1, !attacked, record.RankGap);
    }
};

class RecordList : public INGUIWin {
    Rows<CGUIRecordBar> MemScroll = at("Body/Scroll");
    Ref<Object> MemEmpty = at("Body/Empty");

    static const auto& records() { return arena().GetRecordData(); }
    virtual void fill(CGUIRecordBar& row, const CRecordData& record) = 0;  // what only this list shows
    virtual void OpenInfoDelegate(const CArenaMatchData& player) = 0;

protected:
    void Init() override {
        closeOn(at("Body/Btn_X"));
        MemScroll.Init(0, [this](CGUIRecordBar& row, int index) {
            const auto& record = records()[index];
            row.SetData(record);
            fill(row, record);
            row.onClick([this, player = record.UserData] { OpenInfoDelegate(player); });
        });
    }

    void Open() override {
        MemScroll.ReSelectData(std::ssize(records()));
        MemEmpty->show(records().empty());
    }

    void LanguageSetting() override { MemScroll.ReSelectDataSavePos2(std::ssize(records())); }
};

// With the points that were won. A battle leads to the other player's formation.
class CGUIArenaUI_Ready_BattleRecord : public RecordList {
    void fill(CGUIRecordBar& row, const CRecordData& record) override {
        row.MemTime->text(GetString(3271), COtherConverter::AttTimetoString(record.BattleTime));  // fought
        row.MemRankNumber->text(GetString(3274), record.AddScore, GetString(3275));               // score, points
        row.MemRankNumber->show(record.Reward == 0);
    }

    void OpenInfoDelegate(const CArenaMatchData& player) override {
        Log::note("FormationLevel = {}", player.FormationLevel);
        windows().OpenWindow("CGUIArenaUI_Ready_CharInfo", player);
    }
};

// With the leaders' levels. A battle leads to the other player's soldiers, and none is new any more.
class CGUIArenaRecordPopup : public RecordList {
    void Open() override {
        arena().ChackRecord = false;
        RecordList::Open();
    }

    void fill(CGUIRecordBar& row, const CRecordData& record) override {
        row.MemIcon.amount->text(GetString(1632), record.UserData.LeaderLevel);  // "Lv."
        row.MemTime->text(COtherConverter::AttTimetoString(record.BattleTime));
    }

    void OpenInfoDelegate(const CArenaMatchData& player) override {
        static constexpr auto popup = "CGUIArenaUserInfoPopup";
        windows().OpenWindow(popup, CArenaPopupData{player, [] { windows().ClouseWindow(popup); }, GetString(335)});
    }
};

const WindowClass<CGUIArenaUI_Ready_BattleRecord> ofTheLobby{"CGUIArenaUI_Ready_BattleRecord"};
const WindowClass<CGUIArenaRecordPopup> alone{"CGUIArenaRecordPopup"};
}
