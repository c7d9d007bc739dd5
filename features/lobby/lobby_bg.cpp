#include "app/time_manager.h"
#include "data/pauses.h"
#include "data/tables.h"
#include "features/arena/arena_data_manager.h"
#include "features/guild/guild_manager.h"
#include "features/guild/requests.h"
#include "features/lobby/lobby_button.h"
#include "features/lobby/select_contents.h"
#include "features/raid/raid_data_manager.h"
#include "features/raid/requests.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/week_dungeon_mngr.h"
#include "player/player_manager.h"
#include "ui/images_icon.h"
#include "ui/other_converter.h"
#include "ui/popup_manager.h"
#include "ui/window_manager.h"

namespace {

using Common::eContent;

struct Site {
    const char *path, *effect;
    int title;
    bool (*isOpen)();
    bool (*canPlay)();  // true: something can be done there now; the building's badge shows this
    int refusal;        // id of the text that a tap shows while the building is closed
    WindowLink link = {};
    void (*sendRequest)() = nullptr;  // called instead of opening the link; the response opens the window
};
bool always() { return true; }

// True: the player can join a guild, or hasn't reported their attendance there today.
bool guildNeedsVisit() {
    const auto* own = guild().GetGuildMemegerData(player().userpk);
    return !own || own->attendance_time == DateTime();
}
bool hasRaidBoss() { return raids().CheckRaidBossRoom(); }
const Site sites[] = {
    {"Building_Dun",
     "fxui-lobby-dun",
     3087,
     always,
     [] { return canPlayStory() || canPlayTower() || CBurningCrusadeManager::GetInst().IsHellOpen(); },
     0,
     {"CUISelectContentsDunUI"}},
    {"Building_WeekDun",
     "fxui-lobbu-weekdun",
     3088,
     [] { return unlocked(eContent::Weekly); },
     [] { return weekly().anyOpen(); },
     3122,
     {"CWeekdun_Ready_UI_RE"}},
    {"Building_PVP",
     "fxui-lobby-pvp",
     3089,
     [] { return unlocked(eContent::Arena); },
     [] { return arena().ChackBattle() || (player().SiegeKeyValue >= 1 && unlocked(eContent::Siege)); },
     3121,
     {"CUISelectContentsPVPUI"}},
    {"Building_Raid",
     "fxui-lobby-raid",
     3090,
     hasRaidBoss,
     always,
     3123,
     {"CGUIRaidBossListWin"},
     [] {
         raids().DelNewRaidBossRoom();
         SendGetRaidBossList();
     }},
    {"Building_Guild",
     "fxui-lobby-guild",
     3091,
     [] { return unlocked(eContent::Guild); },
     guildNeedsVisit,
     1684,
     {"CNGUIGuildWin"},
     SendGetGuildInfo},
};

// The lobby's background: five buildings that lead to the battles and to the guild.
class CUILobbyBGUI : public INGUIWin {
    struct Building : Piece {
        Ref<Object> MemButton = at("Button");
        Ref<Picture> MemPicture = at("Button/Texture");
        Ref<Object> MemEffect;
        Ref<Object> MemOn = at("State/On"), MemOff = at("State/Off");
        Ref<Label> MemTitle = at("State/Label");
        Ref<UIImagesIcon> MemContentsOnOff = at("State/ContentsOnOff");
    };
    Building MemBuildings[std::size(sites)];
    Ref<Label> MemArenaTimeInitTxt = at("Building_PVP/TimeValue");
    Ref<Object> MemNewBeast = at("Building_Raid/New");
    std::pair<bool, int> lockedFor{};  // at the last LevelLock: whether a raid beast was there, and the player's level
    Ref<Object> MemWeekMark[2] = {at("Building_WeekDun/Button/mark_mush"), at("Building_WeekDun/Button/mark_stone")};

public:
    CUILobbyBGUI() {
        for (auto* building = MemBuildings; auto& site : sites) {
            building->put(at(site.path));
            building++->MemEffect = at(fmt::format("{}/Button/{}", site.path, site.effect));
        }
    }

private:
    void Init() override {
        for (auto* building = MemBuildings; auto& site : sites)
            building++->MemButton->onClick(unlessWaiting([&site] { enter(site); }));
    }

    void LanguageSetting() override { LevelLock(); }  // also called before the window opens

    void Update() override {
        ArenaTimeUpdate();
        const std::pair now{hasRaidBoss(), player().Level};
        if (std::exchange(lockedFor, now) != now) LevelLock();
        MemNewBeast->show(raids().IsNewRaidBossRoom());
        for (auto* building = MemBuildings; auto& site : sites)
            building++->MemContentsOnOff->sellectIconNum(site.canPlay());

        // The first four weekly dungeons give mushrooms, the others stones.
        constexpr auto size = CWeekDungeonMngr::groupSize;
        for (int group : {0, 1})
            MemWeekMark[group]->show(unlocked(eContent::Weekly) && weekly().anyOpen(group * size, (group + 1) * size));
    }

    void LevelLock() {
        for (auto* next = MemBuildings; auto& site : sites) {
            auto& building = *next++;
            const bool open = site.isOpen();
            building.MemOn->show(open);
            building.MemOff->show(!open);
            building.MemTitle->showText(site.title);
            building.MemTitle->text(open ? "" : "[989084]", GetString(site.title));
            building.MemPicture->tint(open ? Colour{} : Colour{125, 125, 125});
            building.MemContentsOnOff->show(open);
            building.MemEffect->show(open);
        }
    }

    // The arena is closed from midnight to one o'clock.
    void ArenaTimeUpdate() {
        if (windows().waiting()) return;
        MemArenaTimeInitTxt->show(arena().ChackAreanInitTime());
        if (MemArenaTimeInitTxt->shown())
            MemArenaTimeInitTxt->text(COtherConverter::ProtectTimetoString(Pauses::endOfDailyPause(serverNow())));
    }

    static void enter(const Site& site) {
        if (site.isOpen()) return site.sendRequest ? site.sendRequest() : site.link.open();
        CPopupManager::GetInst().OpenPopup({.MemBtnType = Common::ePopupBtnType::Type_Ok,
                                            .MemTitle = GetString(42),
                                            .MemBody = GetString(site.refusal)});
    }
};

const WindowClass<CUILobbyBGUI> known{"CUILobbyBGUI"};
}
