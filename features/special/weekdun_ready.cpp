#include "engine/prefs.h"
#include "features/special/week_dungeon_mngr.h"
#include "features/special/weekly_pieces.h"
#include "player/player_manager.h"
#include "ui/drop_box.h"
#include "ui/window_manager.h"

namespace {
// The eight weekly dungeons: when each is open, and buttons that enter it or open it.
class CWeekdun_Ready_UI_RE : public INGUIWin {
    struct Dungeon : Piece {
        Ref<Object> MemBtn = at("Btn"), MemHelpBtn = at("Btn_Help");
        Ref<Picture> MemIcon = at("Icon");
        Ref<Label> MemName = at("Name");
        WeeklyClock MemClock = at("Clock");
        WeeklyEntry MemEntry = at("");
    };
    struct Group : Piece {
        DropBox MemLevel = at("DropBox");
        Pieces<Dungeon, CWeekDungeonMngr::groupSize> MemDungeons{at("grid/{}_dun"), 1};
    };
    Pieces<Group, 2> MemGroups{at("Contents/{}_Contents"), 1};

    Dungeon& of(int dungeon) {
        return MemGroups[dungeon / CWeekDungeonMngr::groupSize].MemDungeons[dungeon % CWeekDungeonMngr::groupSize];
    }

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        for (int group = 0; group < MemGroups.size(); ++group) {
            choose(group, Prefs::get(keyOf(group), 0));
            MemGroups[group].MemLevel.at("Btn/Back")->quiet();
            MemGroups[group].MemLevel.Init([=, this](int level) {
                choose(group, level);
                Prefs::set(keyOf(group), level);
            });
        }
        for (int dungeon = 0; dungeon < CWeekDungeonMngr::count; ++dungeon) {
            of(dungeon).MemBtn->onClick([=] {
                const bool open = weekly().CheckOpenWeek(dungeon) != 0;
                weekly().enterOrOpen(dungeon);
                return open ? Click::Done : Click::Ignored;
            });
            of(dungeon).MemHelpBtn->onClick([=] {
                weekly().MemSelectIdx = dungeon;
                windows().OpenWindow("CWeekdun_Ready_UI_Infopopup");
            });
        }
    }

    static std::string keyOf(int group) { return fmt::format("{}_WeekDun{}", player().Nick, group + 1); }

    static void choose(int group, int level) {
        const auto first = weekly().MemSelectLv.begin() + group * CWeekDungeonMngr::groupSize;
        std::fill_n(first, CWeekDungeonMngr::groupSize, std::clamp(level, 0, 2));
    }

    void Open() override {
        for (int group = 0; group < MemGroups.size(); ++group)
            MemGroups[group].MemLevel.choose(weekly().MemSelectLv[group * CWeekDungeonMngr::groupSize]);
        for (int dungeon = 0; dungeon < CWeekDungeonMngr::count; ++dungeon) {
            const auto& row = weekly().rowOf(dungeon);
            of(dungeon).MemIcon->cell(row.Icon);
            of(dungeon).MemName->text(nameOf(row));
        }
        Update();
    }

    // The formation window covers this window and its popup, so both are hidden and shown together.
    void HideWindow(bool hide) override {
        constexpr auto name = "CWeekdun_Ready_UI_Infopopup";
        if (windows().isOpen(name)) windows().HideWindow(*windows().find(name), hide);
    }

    void Update() override {
        for (int dungeon = 0; dungeon < CWeekDungeonMngr::count; ++dungeon) {
            of(dungeon).MemClock.draw(weekly().stateOf(dungeon));
            of(dungeon).MemEntry.draw(dungeon);
        }
    }
};
const WindowClass<CWeekdun_Ready_UI_RE> known{"CWeekdun_Ready_UI_RE"};
}
