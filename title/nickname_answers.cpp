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
void carryPreferences(const CPlayerData& player, const std::string& name) {
    const auto carry = [&](const std::string& before, const std::string& after) {
        const auto old = before + player.Nick + after;
        if (Prefs::has(old)) Prefs::set(before + name + after, Prefs::get(old, 0));
    };
    for (auto* what : {"CGUIBM_Newcomer_Knights_UI", "NewUser", "_WeekDun1", "_WeekDun2", "CGUIExpPackagePopup",
                       "CGUIGlobalPackPopup", "CGUILaunchingPackPopup", "CGUILevelUpPackPopup", "CGUINewBePackPopup",
                       "CGUIStarterPackPopup", "_WeekType", "_SiegeBoard"})
        carry("", what);
    carry("PlayerLeveUp_" + std::to_string(player.Level), "");
    carry("Attend_M", "");
    carry("Attend_D", "");
    for (int i = 0; i < static_cast<int>(Tutorial_End); ++i)
        carry("", CTutorialManager::nameOf(static_cast<Common::eTutorialNavi>(i)));
    for (int place = 0; place < 9; ++place)
        for (auto* what : {"_SiegeF", "_SiegeATK", "_SiegeDEF"}) carry("", what + std::to_string(place));
    for (auto& [quest, state] : quests().m_AcceptQuestState)
        for (auto* what : {"QuestFirstAccept", "QuestFirstClear", "FirstQuestNavi"})
            carry(std::to_string(player.userpk), what + std::to_string(quest));
}

std::string keyOfName() { return fmt::format("{}_Nick{}", server().GetAccountID(), player().userpk); }

// Applies a new nickname that this device has missed: the response was lost, or another device requested the change.
void follow(const C2G_USER_DATA_ACK&) {
    const auto name = player().Nick, before = Prefs::get(keyOfName(), name);
    Prefs::set(keyOfName(), name);
    if (before == name) return;
    player().Nick = before;
    roster().LoadFormationData();
    carryPreferences(player(), name);
    player().Nick = name;
    roster().SaveFormationData();
}
const Listener loaded{News::playerLoaded, follow, 1};  // after the quests, which carryPreferences() needs

const Answer<C2G_USER_NICKNAME_CHANGE_ACK> renamed{[](const auto& ack) {
    auto& player = CPlayerManager::GetInst();
    const auto name = ack.NickName.value_or("");
    carryPreferences(player.MemPlayerData, name);
    player.PlayerCash(ack.ChangeCash, ack.ChangeBuyCash);
    player.MemPlayerData.Nick = name;
    guild().MemMyInfo().nickname = name;  // shown in the guild's town
    Prefs::set(keyOfName(), name);
    roster().SaveFormationData();

    windows().ClouseWindow("CGUINickName_Change_UI");
    notice(854, 5480);
    if (auto* frame = frames().GetNowScene()) frame->LanguageSetting();  // updates labels that show the name
    windows().LanguageChange();
}};
}
