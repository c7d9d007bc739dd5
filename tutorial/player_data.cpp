#include "tutorial/player_data.h"

#include "data/tables.h"
#include "engine/prefs.h"
#include "features/arena/arena_data_manager.h"
#include "features/dungeon/dungeon_data_mgr.h"
#include "features/siege/match_data.h"
#include "features/social/friend_manager.h"
#include "net/server_manager.h"
#include "player/item_inventory_data_mgr.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tutorial/window_lessons.h"

namespace {
void setSoldierLevels(std::initializer_list<int> levels) {
    for (std::int64_t key = 1; const int level : levels) roster().ChangeLevel(key++, level);
}

void resetLessonsOfNewAccount() {
    const auto account = server().GetAccountID();
    if (Prefs::has(account)) return;
    Prefs::set(account, "plyer");
    windowLessons().BattleTutorialSavePointDelete();
    windowLessons().TutorialSavePointDelete();
}
}

void CTutorialPlayerData::TutorialUserDataSetting() {
    using enum Common::eTutorial;
    roster().MemSoldierData.clear();
    ownItems().MemItemDataList.clear();
    ownItems().MemAllItemDataList.clear();
    ownItems().MemStoneLIst.clear();
    friends().MemFriendItem.clear();
    friends().RequestFriendListServerDataSetting({});
    friends().ReCommendFriendListServerDataSetting({});

    auto& user =
        MemTutorial_UserData.UserData = {.user_pk = 1, .account_pk = 1, .nickname = GetString(1385), .level = 1};
    user.item_inven = static_cast<std::int16_t>(ownItems().ItemInvenCount);
    user.mercenary_inven = static_cast<std::int16_t>(roster().MemMaxSoldierCount);
    user.leadersoldier_pk = 1;

    for (const std::int64_t pk : {1, 2}) roster().MemSoldierData[pk] = SoldierSetting(pk == 1 ? 1165 : 1155, pk);
    roster().MemSoldierFormationLevel = {1, 1, 1};
    constexpr int secondOption = 4;
    ownItems().AddNewItem(
        10001, {.ItemPk = 1, .OptionOneValue = 12, .OptionTwo = secondOption, .OptionTwoValue = 9, .ItemCount = 1});
    sieges().ChackRecord = arena().ChackRecord = false;
    MemTutorial_UserData.KeyDataList = {{.key_pk = 1, .key_count = 10}};
    resetLessonsOfNewAccount();
    for (auto* choice : {"Speed", "AutoSkill"}) Prefs::set(choice, 0);

    const auto isCompleted = [](auto lesson) { return !windowLessons().TutorialProcessCheck(lesson); };
    if (isCompleted(Start)) {
        setSoldierLevels({2, 2});
        setKeyCount(9);
        addClearedStage(1);
        roster().InputData(3, 1085, false, 1, false, 0);
        roster().Tutorial_SoldierFormation_Two();
    }
    if (isCompleted(SoldierFormation_Two)) {
        setSoldierLevels({4, 4, 3});
        setKeyCount(8);
        addClearedStage(2);
        if (!isCompleted(Battle_SoldierUpGrade)) {
            roster().InputData(4, 5031, false, 1, false, 0);
            roster().Tutorial_SoldierFormation_Three();
            user.level = 2;
        }
    }
    if (isCompleted(Battle_SoldierUpGrade)) {
        roster().Tutorial_SoldierFormation_Three();
        setKeyCount(12);
    }
    runningLesson.MemBattleTutorialEnd = true;
}

SoldierPtr CTutorialPlayerData::SoldierSetting(std::uint32_t code, std::int64_t pk) {
    auto soldier = std::make_shared<CSoldierDataBase>();
    soldier->MemMercenaryBase = tables().GetMercenaryData(code);
    soldier->MemServerId = pk;
    soldier->MemLevel = 1;
    return soldier;
}

void CTutorialPlayerData::setKeyCount(int count) {
    MemTutorial_UserData.KeyDataList = {{.key_pk = 1, .key_count = count}};
    CPlayerManager::GetInst().SetKeyData(MemTutorial_UserData.KeyDataList[0]);
}

void CTutorialPlayerData::addClearedStage(int stage) {
    MemTutorial_UserData.DungeonDataList.push_back(DungeonDataMgr::ClearDungoenDataSetting(stage, 1100000 + stage));
}
