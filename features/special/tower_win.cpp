#include "data/tower_floors.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/dungeon/entry.h"
#include "features/soldier/look_at.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/price.h"

namespace {
int nextFloor() { return CPlayerManager::GetInst().GetLastDestinyTowerFloor() + 1; }
bool isCleared(const DungeonBase& floor) { return CPlayerManager::GetInst().CheckTowerDungeonID(floor.DungeonID); }

// Shows a floor's reward and monsters, and the button that leads into it.
struct CNGUITowerInfo : Piece {
    Ref<Label> MemTItleText = at("TitleBG/Label");
    Ref<Picture> MemRewardIcon = at("RewardInfo/Texture/Icon");
    Ref<Label> MemRewardText = at("RewardInfo/Text");
    Ref<Object> MemCover = at("RewardInfo/ClearCover");
    Pieces<ItemCard, 5> MemMonsterIcon{at("MonsterInfo/Grid/0{}_Texture"), 1};
    Ref<Object> MemEnterBtn = at("Button");
    Price MemKeyText = at("Button/Keys");

    CNGUITowerInfo(Ref<Object> object) { put(std::move(object)); }

    void SetData(const DungeonBase& floor, int number) {
        MemTItleText->text(floor.DungeonName.localized());
        MemRewardIcon->cell(static_cast<int>(floor.MemCharReward.front()));
        MemRewardText->text(floor.Story.localized());
        MemCover->show(isCleared(floor));
        SetMonsterIcon(floor.DungeonID);
        showReady(*MemEnterBtn, number == nextFloor());
        MemEnterBtn->onClick([&floor, number] { enter(floor, number); });
    }

private:
    // The table lists the strongest monsters last; here they come first.
    void SetMonsterIcon(std::uint32_t floor) {
        auto monsters = tables().GetDungeonMonster(floor);
        std::ranges::reverse(monsters);
        for (int i = 0; i < MemMonsterIcon.size(); ++i) {
            auto& card = MemMonsterIcon[i];
            card.show(i < std::ssize(monsters));
            if (!card.shown()) continue;
            card.set(Reward::soldier(monsters[i]));
            card.onClick([code = monsters[i]] { LookAt::soldierKind(code); });
        }
        MemMonsterIcon[0].object().parent()->get<Grid>()->arrange();
    }

    static void enter(const DungeonBase& floor, int number) {
        if (isCleared(floor)) return void(notice(834, 835));
        if (number > nextFloor()) return void(notice(834, 837));  // the floor below must be cleared first
        dungeonRun().SelectDungeon = floor.DungeonID;
        windows().OpenWindow("CGUIBattleReadyWin");
    }
};

// The destiny tower, which the player climbs floor by floor, with a reward on each.
class CNGUITowerWin : public INGUIWin {
    struct Storey : Row {
        Ref<Picture> MemBgImg = at("");
        Ref<Object> shield = at("Shield");
        Ref<Picture> MemItemIcon = at("Shield/Texture");
        Ref<Label> MemFloor = at("Shield/Label");
        Ref<Object> MemLockImg = at("Lock_Img");
    };
    static constexpr int paddingLines = 3;  // at both ends, so that every floor can be scrolled to the middle

    Rows<Storey> storeys = at("TowerScroll");
    Ref<ScrollView> MemTowerScroll = at("TowerScroll");
    Ref<Object> MemBgImg = at("BG_01/back");
    Ref<Object> MemCloudBg = at("BG_02/back");
    CNGUITowerInfo MemTowerInfo = at("TowerInfo");

    std::vector<const DungeonBase*> MemDungeonList;
    int shown = 0;  // the floor in the middle of the view

    void Init() override { closeOn(at("TopBar/Btn_Close")); }

    void Open() override {
        MemDungeonList = towerFloors();
        const int floors = static_cast<int>(MemDungeonList.size());
        shown = 0;
        storeys.Init(floors + 2 * paddingLines, [this](Storey& storey, int line) { fill(storey, floorAt(line)); });
        MemTowerScroll->centreLine(lineOf(CPlayerManager::GetInst().GetCenterFloor(floors)));
        Update();
    }

    // Floors are numbered from 1 upwards, lines from 0 at the top.
    int floorAt(int line) const { return static_cast<int>(MemDungeonList.size()) + paddingLines - line; }
    int lineOf(int floor) const { return floorAt(floor); }  // the same subtraction in both directions

    void fill(Storey& storey, int floor) const {
        const bool exists = floor >= 1 && floor <= std::ssize(MemDungeonList), locked = floor > nextFloor();
        storey.MemBgImg->name(floor < 1 ? "Tower_Foot" : locked || !exists ? "Tower_BGCenter_02" : "Tower_BGCenter_01");
        storey.shield->show(exists);
        storey.MemLockImg->show(exists && locked);
        if (!exists) return;
        storey.MemFloor->text(floor, GetString(297));
        storey.MemItemIcon->cell(static_cast<int>(MemDungeonList[floor - 1]->MemCharReward.front()));
    }

    void Update() override {
        const float height = MemTowerScroll->maxOffset() - MemTowerScroll->offset();
        MemBgImg->place({0, -height * 0.12f, 0});
        MemCloudBg->place({0, -height * 0.2f, 0});

        const int floor = std::clamp(floorAt(MemTowerScroll->centreLine()), 1, static_cast<int>(MemDungeonList.size()));
        if (floor != std::exchange(shown, floor)) MemTowerInfo.SetData(*MemDungeonList[floor - 1], floor);
        MemTowerInfo.MemKeyText.set(Price::keys, Entry::keyCost(MemDungeonList[floor - 1]->DungeonID));
    }
};

const WindowClass<CNGUITowerWin> known{"CNGUITowerWin"};
}
