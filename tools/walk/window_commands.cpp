// The commands of a walk that bypass the screens to open popups and start battles, and those that play a battle to its
// end.
#include "app/define.h"
#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "battle/engine/frame_battle.h"
#include "battle/hud/battle_control.h"
#include "battle/hud/countdown.h"
#include "battle/hud/skill_panel.h"
#include "engine/prefs.h"
#include "engine/touch.h"
#include "features/arena/arena_data_manager.h"
#include "features/arena/requests.h"
#include "features/dungeon/loading.h"
#include "features/dungeon/requests.h"
#include "features/guild_battle/guild_battle_manager.h"
#include "features/social/friend_manager.h"
#include "features/special/requests.h"
#include "player/soldier_data_manager.h"
#include "tools/walk/walker.h"
#include "ui/get_item_popup.h"
#include "ui/navi_popup_manager.h"
#include "ui/reward.h"
#include "ui/window_manager.h"

using namespace Common;

namespace Walk {
namespace {
std::uint32_t number(const Words& words, std::size_t i) { return i < words.size() ? std::stoul(words[i]) : 0; }

void sampler(Walker& walker, const Words&) {
    windows().Create("Sampler", "sampler", 5, eSide::Center, eWinType::Window, false);
    windows().OpenWindow("Sampler");
    walker.frame();
}

void reward(Walker& walker, const Words& words) {
    if (words[0] == "gift")
        CNGUIGetItemPopup::showGift(Reward::mail(number(words, 1)));
    else
        CNGUIGetItemPopup::show(CNGUIGetItemPopup::Kind(number(words, 0)), number(words, 1));
    walker.frame();
}

void lack(Walker& walker, const Words& words) {
    navi().PopupOpen(eNaviPopUpType(number(words, 0)));
    walker.frame();
}

void advise(Walker& walker, const Words& words) {
    navi().NaviPopupOpen(eNaviWinType(number(words, 0)));
    walker.frame();
}

void jump(Walker& walker, const Words& words) {
    navi().NaviState(eNaviPosType(number(words, 0)), number(words, 1));
    walker.frame();
}

void fight(Walker& walker, const Words& words) {
    dungeonRun().SelectDungeon = number(words, 0);
    if (words.size() > 1) Prefs::set("AutoSkill", 1);
    CFrameManager::GetInst().ChangeSceneClass<CFrameLoad_Battle>(eSceneID::Frame_Load);
    walker.waitFor("the battle", [] { return IFrameBattle::current() && !CFrameManager::GetInst().ChangingScene(); });
}

void win(Walker& walker, const Words& words) {
    const auto& battle = CBattleManager::GetInst();
    const auto* frame = IFrameBattle::current();
    if (!frame) fail("no battle is running");
    while (!frame->IsEndGame()) {
        walker.waitFor("a soldier's turn",
                       [&] { return frame->IsEndGame() || battle.awaitsCommand(battle.MemNowAtk); });
        if (auto* button = CGUIBattleControl::GetInst().MemBattleBtmRit->MemWin->child("TopBar/Grid/" + words[0]))
            Touch::tap(*button);
        else
            fail("the battle has no button {}", words[0]);
        walker.frame();
    }
    if (frame->outcome != IFrameBattle::Outcome::won) fail("the battle is lost");
}

void march(Walker& walker, const Words& words) {
    walker.waitFor("the end of the scene change", [] { return !CFrameManager::GetInst().ChangingScene(); });
    dungeonRun().SelectDungeon = number(words, 0);
    Prefs::set("AutoSkill", 1);
    CBattleManager::GetInst().SetMecro(words.size() > 1);
    auto team = roster().GetFormation(Common::eFormationSlot::Dungeon);
    SendDungeonEnterReq(number(words, 0), 0,
                        {team.begin(), std::remove_if(team.begin(), team.end(), [](auto key) { return key <= 0; })});
    expectUnseenPayment();
    walker.waitFor("the battle", [] { return IFrameBattle::current() && !CFrameManager::GetInst().ChangingScene(); });
}

void attack(Walker&, const Words& words) {
    auto& team = roster().GetFormation(eFormationSlot::ArenaAtt);
    if (team == Formation{}) team = arena().firstDefence();
    Prefs::set("AutoSkill", 1);
    for (auto& one : friends().GetMyFriendList())
        if (one.NicName == words[0]) {
            arena().MemArenaEnemyData = {
                .UserPK = one.key, .Name = one.NicName, .LeaderSoldier_Code = one.LeaderCode, .Lv = one.UserLevel};
            SendArenaBattleStart(one.key, words.size() > 1);
            return expectUnseenPayment();
        }
    fail("the player has no friend with the name {}", words[0]);
}

void crusadeMatch(Walker&, const Words&) {
    Prefs::set("AutoSkill", 1);
    SendBurningCrusadeMatch();
}

void zone(Walker& walker, const Words& words) {
    using ZoneStatus = CGuildBattleManager::ZoneStatus;
    const auto wanted = words[0] == "open" ? ZoneStatus::open : ZoneStatus::theirs;
    walker.waitFor("such a zone to become tappable", [&] {
        for (auto& one : guildBattle().MemOccupyInfo) {
            if (guildBattle().statusOf(one) != wanted || one.occupy_time > serverNow()) continue;
            auto* map = windows().find("CNGUIGuildBattleEnterUI")->top();
            return Touch::tap(*map->child(fmt::format("BattleZone/Zone_{:02}", one.occupy_point)));
        }
        return false;
    });
}

void battleClock(Walker&, const Words& words) {
    CBattleManager::GetInst().MemSecond += static_cast<float>(countDown()) - static_cast<float>(number(words, 0));
}

void decided(Walker& walker, const Words& words) {
    walker.waitFor("the battle", [] { return IFrameBattle::current() != nullptr; });
    for (int frames = 0; IFrameBattle::current() && !IFrameBattle::current()->IsEndGame(); ++frames) {
        if (frames > 40 * Define::BattleEndTIME) fail("the battle doesn't end");
        walker.frame();
    }
    if (words[0] == "either") return;
    const auto wanted = words[0] == "won" ? IFrameBattle::Outcome::won : IFrameBattle::Outcome::lost;
    if (!IFrameBattle::current() || IFrameBattle::current()->outcome != wanted)
        fail("the battle should have been {}, but wasn't", words[0]);
}

constexpr Command inWindows[] = {
    {"sampler", "opens a window with an example of each shared widget", 0, sampler},
    {"reward KIND CODE", "shows a reward: a CNGUIGetItemPopup::Kind and a code, or \"gift\" and a mail reward", 2,
     reward},
    {"lack WHAT", "shows the popup that says what the player lacks: an eNaviPopUpType", 1, lack},
    {"advise SITUATION", "shows the popup that offers helpful screens: an eNaviWinType", 1, advise},
    {"jump TARGET [STAGE]", "jumps to a screen: an eNaviPosType", 1, jump},
    {"fight STAGE [auto]", "starts a battle without asking the server; auto: skills are used automatically", 1, fight},
    {"win COMMAND", "taps this button in each turn until the battle is won: win Char/NormalAtk", 1, win},
    {"march STAGE [again]", "enters a stage and fights automatically; again: repeats the stage", 1, march},
    {"attack FRIEND [paid]", "attacks a friend in the arena, and fights automatically; paid: for crystals", 1, attack},
    {"crusade match", "finds the opponent for the crusade's next stage, to fight automatically", 1, crusadeMatch},
    {"zone open|theirs", "taps a zone on the map of the guild battle that is free, or held by the other guild", 1,
     zone},
    {"left SECONDS", "sets the time that is left until the battle's time limit", 1, battleClock},
    {"decided won|lost|either", "waits until the battle has ended, and checks the outcome", 1, decided},
};
}

std::span<const Command> windowCommands() { return inWindows; }
}
