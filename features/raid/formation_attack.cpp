#include "features/formation/formation_base.h"
#include "features/raid/raid_data_manager.h"
#include "features/raid/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/navi_popup_manager.h"
#include "ui/price.h"
#include "ui/window_manager.h"

namespace {
// Arranges the team for a raid. Opened with the room's key.
class CGUIRaidFormationAttack : public CGUIFormationBase {
    Price MemKeyText = at("InvenBG/Soldier_Promotion/Keys");
    std::int64_t RoomPKNum = 0;

public:
    CGUIRaidFormationAttack()
        : CGUIFormationBase({.slot = Common::eFormationSlot::RaidDun,
                             .order = {Common::eFormationSlot::ArenaAtt},
                             .lines = FormationKind::Lines::twoLabels,
                             .marksByAlpha = true,
                             .title = 2180}) {}

private:
    void Open(const Value& key) override {
        RoomPKNum = key.get<std::int64_t>(0);
        Open();
    }

    void Open() override {
        const auto* room = raids().GetRaidBossRoomData(RoomPKNum);
        MemKeyText.set(Price::keys, "-" + std::to_string(room ? room->EnterKeyValue : 0));
        CGUIFormationBase::Open();
    }

    void start() override {
        const auto* room = raids().GetRaidBossRoomData(RoomPKNum);
        if (!checkTeamSize()) return;
        if (!room || room->RoomState != 0)
            notice(1843, 2181, 1844, [this] {  // the beast is beaten already
                CPopupManager::GetInst().ClosePopup();
                windows().ClouseWindow(MemClassName);
            });
        else if (!raids().canJoin(*room))
            notice(1843, 2182, 1844);  // the raid is full
        else if (raids().attacksLeft(*room) == 0)
            notice(1843, 2163, 1844);  // no attacks are left; checked before the keys, since more keys wouldn't help
        else if (player().KeyValue < room->EnterKeyValue)
            navi().PopupOpen(Common::eNaviPopUpType::Key);
        else
            SendRaidBattleStart(RoomPKNum);
    }

    void enterBattle() override { CRaidDataManager::loadBattle(); }
};

const WindowClass<CGUIRaidFormationAttack> known{"CGUIRaidFormationAttack"};
}
