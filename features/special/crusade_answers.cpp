#include "battle/result/answer.h"
#include "data/crusade.h"
#include "features/dungeon/entry.h"
#include "features/formation/formation_base.h"
#include "features/special/burning_crusade_manager.h"
#include "features/special/loading.h"
#include "net/answer.h"
#include "ui/get_item_popup.h"
#include "ui/open_window.h"

using Common::eSceneID::Frame_BurningCrusade;

namespace {
constexpr auto teamWindow = "CGUIBattleReadywin_Burning_Crusade";

// The server sends these two without a request, at the login and after each change.
const Answer<C2G_USER_DATA_BURNINGCRUSADE_ACK> progressReceived{
    [](const auto& ack) { crusade().SetData(ack.BurningCrusade); }};
const Answer<C2G_USER_DATA_EVENTMATERIALITEM_ACK> piecesReceived{
    [](const auto& ack) { crusade().SetMaterial(ack.EventMaterialItem); }};

const Answer<C2G_BURNINGCRUSADE_MATCH_ACK> opponentFound{[](const auto& ack) {
    crusade().SetMatchData(ack);
    windows().OpenWindow("CGUIBurning_Crusade_UI_CharInfo");
}};

void enterBattle(const C2G_BURNINGCRUSADE_ENTER_ACK&) {
    Entry::allowNextEntry();
    if (auto* team = windows().find<BattleStarter>(teamWindow)) return team->BattleChackOK();
    frames().ChangeSceneClass<CFrameLoad_BurningCrusade>(Common::eSceneID::Frame_Load);
}
const Answer<C2G_BURNINGCRUSADE_ENTER_ACK> battleEntered{enterBattle, Entry::refused, Entry::allowNextEntry};

// The response may arrive after the player has left the battle. The rewards are credited all the same.
void creditRewards(const C2G_BURNINGCRUSADE_REWARD_ACK& ack) {
    crusade().applyResult(ack);
    if (auto* frame = IFrameBattle::awaitingResponse(Frame_BurningCrusade)) frame->StartBattleReward();
}
const Answer<C2G_BURNINGCRUSADE_REWARD_ACK> battleEnded{creditRewards, onRefusedResult(Frame_BurningCrusade),
                                                        onInvalidResult(Frame_BurningCrusade)};

const Answer<C2G_BURNINGCRUSADE_RECOVERY_ACK> everybodyHealed{[](const auto& ack) {
    crusade().applyHealing(ack);
    if (auto* team = findOpenWindow<CGUIFormationBase>(teamWindow)) team->FormationCharLoad();
    notice(854, 4062);  // all soldiers are healed
}};

// The window credits the contents of the box to the player.
const Answer<C2G_BURNINGCRUSADE_BOXOPEN_ACK> boxOpened{
    [](const auto& ack) { windows().OpenWindow("CGUIBurning_Crusade_UI_Reward", ack); }};

void puzzleTraded(const C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK& ack) {
    const int kind = ack.ItemType;
    if (kind < 1 || kind > std::ssize(Crusade::puzzles)) return;
    crusade().MemItem[kind - 1] = ack.ChangeCount;
    if (auto* popup = findOpenWindow<INGUIWin>("CGUIBurning_Crusade_UI_Puzzle")) popup->Open();
    CNGUIGetItemPopup::show(CNGUIGetItemPopup::Mail, Crusade::puzzles[kind - 1].reward);
}
const Answer<C2G_BURNINGCRUSADE_REWARDPUZZLE_ACK> puzzleDone{puzzleTraded};
}
