#include "engine/clock.h"
#include "engine/random.h"
#include "features/web_guild/listed_window.h"

namespace {
// Three raids a day. Each is open for two hours, and can be won once.
class CGUIRaidReady : public ListedWindow {
    struct Raid : Piece {
        Ref<Picture> picture = at("Texture");
        Ref<Object> clear = at("Clear");
        Ref<Picture> bar = at("Bar_BG/Bar");
        Ref<Label> time = at("Bar_BG/Label_Time");
    };
    Pieces<Raid, 3> raids{at("Grid_Contents/{}_Contents"), 1};

    void Init() override {
        closeOn(at("TopBar/Btn_Close"));
        for (int i = 0; i < raids.size(); ++i)
            raids[i].picture->onClick([i] { HollinDataManager::openTeamWindow(static_cast<DUNGEON_TYPE>(i), stage); });
    }

    void LanguageSetting() override {
        setTexts({{"TopBar/NameTex/Text", 42},
                  {"Grid_Contents/1_Contents/Title/Label", 43},
                  {"Grid_Contents/2_Contents/Title/Label", 44},
                  {"Grid_Contents/3_Contents/Title/Label", 45}});
        constexpr int am = 47, pm = 46;
        constexpr std::pair<int, const char*> hours[] = {{am, " 10~12 "}, {pm, " 4~6 "}, {pm, " 8~10 "}};
        for (int i = 0; auto [half, span] : hours)
            Ref<Label>(at(fmt::format("Grid_Contents/{}_Contents/Info/Label", ++i)))
                ->text(webText(half), span, webText(48));
    }

    void Open() override {
        std::array<const dungeonTable*, 3> drawn{};
        for (int difficulty = 0; auto& row : drawn) {
            const auto rows = MgrTable::GetList(&dungeonTable::difficult, difficulty++);
            if (rows.empty()) return windows().ClouseWindow(MemClassName);
            row = rows[Random::integer(0, static_cast<int>(rows.size()))];
        }
        webGuild().ApiRaidInfo(drawn, fillCallback());
    }

    void fill() override { Update(); }

    void Update() override {
        const auto day = DateTime(std::chrono::time_point_cast<DateTime::Ticks>(Clock::date())).timeOfDay();
        const int now = static_cast<int>(day.hours().count() * 60 + day.minutes().count());
        for (int i = 0; i < raids.size(); ++i) {
            const auto& dungeon = webGuild().RAID_DUNGEON[i];
            const int passed = now - HollinDataManager::RAID_DUNGEON_START[i];
            const int length = HollinDataManager::RAID_DUNGEON_MINUTES;
            const bool open = dungeon && passed >= 0 && passed <= length;
            auto& raid = raids[i];
            raid.clear->show(dungeon && dungeon->dungeon_clear);
            raid.picture->tint(open ? Colour() : Colour{128, 128, 128});
            raid.bar->object().show(open);
            raid.picture->touchable(open && !dungeon->dungeon_clear);
            raid.bar->fill(open ? static_cast<float>(passed) / static_cast<float>(length) : 1);
            raid.time->text(open ? fmt::format("{} {}", length - passed, webText(17)) : "");
        }
    }

    static constexpr std::int32_t stage = 8100004;  // the stage of all three raids
};
const WindowClass<CGUIRaidReady> raidReady{"CGUIRaidReady"};
}
