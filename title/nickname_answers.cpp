#include "app/frame_manager.h"
#include "app/news.h"
#include "engine/prefs.h"
#include "features/guild/guild_manager.h"
#include "features/quest/quest_manager.h"
#include "net/answer.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "player/soldier_data_manager.h"
#include "tutorial/feature_lessons.h"
#include "ui/window_manager.h"

using Common::eTutorialNavi::Tutorial_End;

namespace {
// Many preferences have the nickname in their key. Copies them to keys with the new nickname, and leaves the old ones.
void copyPreferences(const CPlayerData& player, const std::string& newName) {
    const auto copy = [&](const std::string& prefix, const std::string& suffix) {
        const auto old = prefix + player.Nick + suffix;
        if (Prefs::has(old)) Prefs::set(prefix + newName + suffix, Prefs::get(old, 0));
    };
    for (auto* suffix : {"CGUIBM_Newcomer_Knights_UI", "NewUser", "_WeekDun1", "_WeekDun2", "CGUIExpPackagePopup",
                         "CGUIGlobalPackPopup", "CGUILaunchingPackPopup", "CGUILevelUpPackPopup", "CGUINewBePackPopup",
                         "CGUIStarterPackPopup", "_WeekType", "_SiegeBoard"})
        copy("", suffix);
    copy("PlayerLeveUp_" + std::to_string(player.Level), "");
    copy("Attend_M", "");
    copy("Attend_D", "");
    for (int i = 0; i < static_cast<int>(Tutorial_End); ++i)
        copy("", CTutorialManager::nameOf(static_cast<Common::eTutorialNavi>(i)));
    for (int place = 0; place < 9; ++place)
        for (auto* suffix : {"_SiegeF", "_SiegeATK", "_SiegeDEF"}) copy("", suffix + std::to_string(place));
    for (auto& [quest, state] : quests().m_AcceptQuestState)
        for (auto* suffix : {"QuestFirstAccept", "QuestFirstClear", "FirstQuestNavi"})
            copy(std::to_string(player.userpk), suffix + std::to_string(quest));
}

std::string nicknameKey() { return fmt::format("{}_Nick{}", server().GetAccountID(), player().userpk); }

// Applies a new nickname that this device has missed: the response was lost, or another device requested the change.
void applyMissedRename(const C2G_USER_DATA_ACK&) {
    const auto name = player().Nick, oldName = Prefs::get(nicknameKey(), name);
    Prefs::set(nicknameKey(), name);
    if (oldName == name) return;
    player().Nick = oldName;
    roster().LoadFormationData();
    copyPreferences(player(), name);
    player().Nick = name;
    roster().SaveFormationData();
}
const Listener loaded{News::playerLoaded, applyMissedRename, 1};  // 1: after the quests are loaded

const Answer<C2G_USER_NICKNAME_CHANGE_ACK> renamed{[](const auto& ack) {
    auto& player = CPlayerManager::GetInst();
    const auto name = ack.NickName.value_or("");
    copyPreferences(player.MemPlayerData, name);
    player.PlayerCash(ack.ChangeCash, ack.ChangeBuyCash);
    player.MemPlayerData.Nick = name;
    guild().MemMyInfo().nickname = name;  // shown in the guild's town
    Prefs::set(nicknameKey(), name);
    roster().SaveFormationData();

    windows().ClouseWindow("CGUINickName_Change_UI");
    notice(854, 5480);
    if (auto* frame = frames().GetNowScene()) frame->LanguageSetting();  // updates labels that show the name
    windows().LanguageChange();
}};
}
