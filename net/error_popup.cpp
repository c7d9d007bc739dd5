#include "app/scene_loading_manager.h"
#include "data/tables.h"
#include "engine/log.h"
#include "net/notice.h"
#include "net/server_manager.h"

namespace {
using Purpose = CPopupData::Purpose;

// Built-in texts for error codes. A row in content/tables/server_err.txt replaces the whole entry.
struct ErrorText {
    int code;
    int body;               // text id; 0: the name of the code is shown
    bool withCode = false;  // the code is added to the body
    int title = 986, ok = 836;
    void (ServerManager::*then)() = nullptr;
    Purpose purpose = Purpose::error;
};
constexpr ErrorText defaultText{0, 1437, true};
constexpr ErrorText errorTexts[] = {
    {ERR_NEWACCOUNT_EXIST_ACCESSTYPE, 1434, false, 986, 836, &ServerManager::Logout, Purpose::logout},
    {ERR_NOT_SUCCESS_ACCESSTYPE, 1435, true},
    {ERR_NEWACCOUNT_TYPE_ONLY_GUEST, 1436, true},
    {ERR_NODATA_COUNTRYCODE_OR_MODELNAME, 2131, false, 1843, 836, &ServerManager::DisconnectBye, Purpose::end},
    {ERR_USER_NICK_EQUAL, 1106},
    {ERR_USER_WANT_MONEY, 1110},
    {ERR_USER_WANT_CASH, 1111},
    {ERR_USER_NICK_NOTMAKE, 1113},
    {ERR_USER_NICK_CONTAIN_SPACE, 1113},
    {ERR_SOLDIER_ENCHANT_MAX, 1123},
    {ERR_SOLDIER_ISNOTFOUNT, 1124},
    {ERR_SOLDIER_ISDELETE, 1125},
    {ERR_SOLDIER_EQUIP, 1126},
    {ERR_SOLDIER_LEADER, 1127, true},
    {ERR_SOLDIER_LEVELMAX, 1128},
    {ERR_SOLDIER_NOTENOUGHENCHANT, 1129},
    {ERR_SOLDIER_EVOLUTION_NOTENOUGHRANK, 1130},
    {ERR_SOLDIER_NOTENOUGHLEVEL, 1131},
    {ERR_SOLDIER_NOTENOUGHMATERIAL, 1132},
    {ERR_SOLDIER_WAKEUP_NOTENOUGHRANK, 1133},
    {ERR_SOLDIER_TRANSCENDISMAX, 1134},
    {ERR_SOLDIER_ISNOTINEXCELDATABASE, 1135},
    {ERR_ITEM_ISNOTINEXCELDATABASE, 1459},
    {ERR_ITEM_ISNOTFOUNT, 1458},
    {ERR_ITEM_ISDELETE, 1457},
    {ERR_ITEM_FAILEQUIP_SIMILARCHAR, 1456},
    {ERR_ITEM_EQUIPED_OTHERCHAR, 1455},
    {ERR_ITEM_COMBINESKILLBOOK_NOTSAMELEVEL, 1454},
    {ERR_ITEM_COMBINESKILLBOOK_NOTNEEDCOUNT, 1453},
    {ERR_ITEM_NOTENOUGH_COUNT, 1431, true},
    {ERR_MATEIRALITEM_NOTCOMBIE, 1432, true},
    {ERR_ITEMCOUNT_ISOVER, 1433, true},
    {ERR_SOLDIER_INVEN_OVER, 1163},
    {ERR_NOT_FOUND_DUNGEON_ID, 1165, true},
    {ERR_NOT_FOUND_DUNGEON_GACHACODE, 1166, true},
    {ERR_NOT_FOUND_DUNGEON_REWARD_INFO, 1167, true, 986, 836, &ServerManager::GoLobby},
    {ERR_NOT_ENTERSOLDIER_DUNGEON, 1168, true},
    {ERR_ENTER_WRONG_SOLDIER, 2530, false, 1843, 836, &ServerManager::AllCloseDelegate},
    {ERR_SIEGE_ANOUSER_ISBATTLE, 2210},
    {ERR_NOT_SUCCESS_STOREPRODURES, 0},
    {ERR_ARENA_NOTENOUGH_ATKCOUNT, 1219},
    {ERR_ARENA_BLOCK_PAUSETIME, 1221},
    {ERR_CHEAT_ITEMTYPE_FAIL, 1423, true},
    {ERR_CHEAT_ITEMCOUNT_ISOVER, 1424, true},
    {ERR_CHEAT_ITEMOPTION_FAIL, 1425, true},
    {ERR_CHEAT_DUNGEON_IS_ALLCLEAR, 1426, true},
    {ERR_CHEAT_MONEY_ISDOWN, 1427, true},
    {ERR_CHEAT_TOWNWEAPON_VALUE_INCORRECT, 1428, true},
    {ERR_CHEAT_TOWNLEVEL_ISOVER, 1429, true},
    {ERR_CHEAT_TOWNLEVEL_ISDOWN, 1430, true},
    {ERR_NO_QUEST, 1421, true},
    {ERR_NO_QUESTSTATE, 1422, true},
    {ERR_GUILD_GOODS_LACK, 2102},
    {ERR_NOT_OPEN_RAIDROOM, 2164, false, 1843, 836, &ServerManager::AllCloseDelegate},
    {ERR_RAID_NOT_MYFRIEND, 2191, false, 1843, 836, &ServerManager::AllCloseDelegate},
    {ERR_GUILD_BATTLE_STATE_BATTLE, 2623, false, 1446, 1448},
    {ERR_GUILD_BATTLE_OCCUPY_IN_USER, 2625, false, 1446, 1448},
};
}

void fatalNotice(int title, int body, int ok, OnClick then) {
    CSceneLoadingManager::GetInst().CloseRunLoading();  // no response will come any more
    notice(title, body, ok, std::move(then), Purpose::end);
}

void ServerManager::ErrorPopup(int code) { showRefusal(code); }

void showRefusal(int code, OnClick onClose) {
    CSceneLoadingManager::GetInst().CloseRunLoading();
    Log::note("the server refused: {}", nameOf(static_cast<ERR_CODE>(code)));

    const auto& texts = CStringManager::GetInst();
    CPopupData popup{.purpose = Purpose::error, .MemBtnType = Common::ePopupBtnType::Type_Ok};
    if (auto* row = tables().MemServerErrorData.find(code)) {
        popup.MemTitle = texts.GetString(1446);
        popup.MemBody = row->Text.localized();
        popup.MemOktext = texts.GetString(1448);
    } else {
        const auto found = std::ranges::find(errorTexts, code, &ErrorText::code);
        const auto& entry = found == std::end(errorTexts) ? defaultText : *found;
        popup.purpose = entry.purpose;
        popup.MemTitle = texts.GetString(entry.title);
        popup.MemBody = entry.body ? texts.GetString(entry.body) : nameOf(static_cast<ERR_CODE>(code));
        if (entry.withCode) popup.MemBody += std::to_string(code);
        popup.MemOktext = texts.GetString(entry.ok);
        if (entry.then) popup.MemOkdelegate = [then = entry.then] { (server().*then)(); };
    }
    if (onClose && popup.purpose == Purpose::error) popup.MemOkdelegate = popup.MemCancledelegate = std::move(onClose);
    CPopupManager::GetInst().OpenPopup(std::move(popup));
}
