// The two windows behind the lobby's castle and arena, in which the player chooses what kind of battle to fight.
#include "features/lobby/select_contents.h"

#include "data/stage_id.h"
#include "data/tower_floors.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "features/dungeon/entry.h"
#include "features/lobby/lobby_button.h"
#include "features/lobby/lobby_manager.h"
#include "features/siege/match_data.h"
#include "features/siege/requests.h"
#include "features/special/burning_crusade_manager.h"
#include "net/notice.h"
#include "player/content_open_manager.h"
#include "player/player_manager.h"
#include "ui/images_icon.h"
#include "ui/window_manager.h"

using Common::eContent;

// Two keys are enough for most stages, and during some events entry is free.
static bool canBeEntered(std::uint32_t stage) { return player().KeyValue >= 2 || Entry::isFree(stage); }

bool canPlayStory() { return canBeEntered(StageId::of(1)); }

bool canPlayTower() {
    const auto floors = towerFloors();
    const int highest = CPlayerManager::GetInst().GetLastDestinyTowerFloor();
    return unlocked(eContent::DestinyTower) && highest < std::ssize(floors) && canBeEntered(floors[highest]->DungeonID);
}

namespace {
constexpr const char *crusade = "CGUIBurning_Crusade_UI", *tower = "CNGUITowerWin";

int levelFor(eContent content) { return tables().UnlockLevel(content); }

// Tells the player, for example, "The arena opens at player level 5." The text with the id `text` comes before the
// level, and the next text after it.
void showRequiredLevel(int text, eContent content) {
    CPopupManager::GetInst().OpenPopup(
        {.MemBtnType = Common::ePopupBtnType::Type_Ok,
         .MemTitle = GetString(854),
         .MemBody = GetString(text) + std::to_string(levelFor(content)) + GetString(text + 1)});
}

// A kind of battle to choose: its picture, its lock, whether it can be played now, and its help.
struct Slot : Piece {
    enum Part { full, upper, lower };

    Ref<Picture> MemTexture = at("Texture");
    Ref<Object> MemLock = at("Img_Lock");
    Ref<Picture> MemCover = at("Img_Lock/Cover");
    Ref<Picture> MemTitle = at("Title");
    Ref<Label> MemName = at("Title/Label");
    Ref<Label> MemLockLv = at("Title/Label_Lv");
    Ref<UIImagesIcon> MemContentsOnOff = at("Title/ContentsOnOff");
    Ref<Object> MemHelp = at("Btn_Help");

    void Init(const char* picture, Part part, int name, int help, OnClick enter) {
        for (auto& one : {MemTexture, MemCover}) {
            one->name(picture);
            one->part(0, part == lower ? 0.5f : 0, 1, part == full ? 1 : 0.5f);
        }
        MemName->showText(name);
        MemHelp->onClick([help] { windows().OpenWindow("CGUIHelp", help); });
        onClick(std::move(enter));
    }

    void updateLock(eContent content, bool closed = false) {
        MemLockLv->text("Lv.", levelFor(content));
        MemLockLv->show(!unlocked(content));
        MemLock->show(closed || !unlocked(content));
        MemTitle->name(MemLock->shown() ? "button_plain" : "button_gold");
    }

    void setPlayable(bool now) { MemContentsOnOff->sellectIconNum(now); }
};

// Offers the story, the crusade and the tower.
class CUISelectContentsDunUI : public INGUIWin {
    Pieces<Slot, 3> MemSlots{at("Grid_Contents/{}_Contents"), 1};
    Slot &MemStory = MemSlots[0], &MemCrusade = MemSlots[1], &MemTower = MemSlots[2];

    void Init() override {
        MemStory.Init("Texture_AContents_BG01", Slot::upper, 95410, 42, DungoenBtn);
        MemCrusade.Init("Texture_AContents_BG01", Slot::lower, 95412, 43, HellBtn);
        MemTower.Init("Texture_AContents_BG02", Slot::upper, 95414, 44, TowerBtn);
        closeOn(at("TopBar/Btn_Close"));
    }

    void Open() override {
        MemCrusade.updateLock(eContent::Crusade);
        MemTower.updateLock(eContent::DestinyTower);
        UpdateContents();
    }

    void Update() override { UpdateContents(); }

    void UpdateContents() {
        MemStory.setPlayable(canPlayStory());
        MemCrusade.setPlayable(unlocked(eContent::Crusade) && CBurningCrusadeManager::GetInst().IsHellOpen());
        MemTower.setPlayable(canPlayTower());
    }

    static void DungoenBtn() {
        auto& mapRequested = CLobbyManager::GetInst().MemLobbyDungeonOpeon;
        if (!unlocked(eContent::Story) || mapRequested) return;
        mapRequested = true;  // reset when the map closes
        WindowLink{"CGUINormalDungoen"}.open();
    }

    static void HellBtn() {
        if (!unlocked(eContent::Crusade))
            notice(1335, 1685);  // it opens at level 10
        else if (arena().ChackWarfareInitTime())
            notice(1335, 4906);  // closed while results are calculated
        else
            WindowLink{crusade}.open();
    }

    static void TowerBtn() {
        if (!unlocked(eContent::DestinyTower)) return showRequiredLevel(893, eContent::DestinyTower);
        WindowLink{tower}.open();
    }
};

// Offers the arena and the siege. Their windows open when the server has responded.
class CUISelectContentsPVPUI : public INGUIWin {
    Pieces<Slot, 2> MemSlots{at("Contents/{}_Contents"), 1};
    Slot &MemArena = MemSlots[0], &MemSiege = MemSlots[1];
    Ref<Picture> MemWarfareIcon = at("Contents/2_Contents/Icon");

    void Init() override {
        MemArena.Init("Texture_BContents_BG01", Slot::full, 95416, 47, ArenaBtn);
        MemSiege.Init("Texture_BContents_BG02", Slot::full, 95418, 48, [this] { return WarfareBtn(); });
        closeOn(at("TopBar/Btn_Close"));
    }

    void Open() override {
        constexpr int firstWeekIcon = 73;
        MemSiege.updateLock(eContent::Siege, switchedOff());
        MemWarfareIcon->show(unlocked(eContent::Siege));
        MemWarfareIcon->cell(firstWeekIcon + CMatchData::GetInst().MemCheckWeek);
        Update();
    }

    void Update() override {
        MemArena.setPlayable(arena().ChackBattle());
        MemSiege.setPlayable(unlocked(eContent::Siege) && player().SiegeKeyValue >= 1);
    }

    static bool switchedOff() {  // the server has closed the sieges
        return !CContentOpenManager::GetInst().CheckContentOpen(CContentOpenManager::Stronghold);
    }

    static Click ArenaBtn() {
        if (!unlocked(eContent::Arena)) {
            showRequiredLevel(897, eContent::Arena);
            return Click::Ignored;
        }
        SendArenaEnter();
        return Click::Done;
    }

    Click WarfareBtn() {
        if (switchedOff()) {
            notice(1843, 2094, 1844);
            return Click::Ignored;
        }
        if (MemSiege.MemLock->shown()) {
            showRequiredLevel(895, eContent::Siege);
            return Click::Ignored;
        }
        LoadMyMatchData();
        return Click::Done;
    }
};

const WindowClass<CUISelectContentsDunUI> dungeons{"CUISelectContentsDunUI"};
const WindowClass<CUISelectContentsPVPUI> players{"CUISelectContentsPVPUI"};
}
