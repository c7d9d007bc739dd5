#include "features/soldier/inventory_packet.h"
#include "features/soldier/soldier_upgrade.h"
#include "net/answer.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
void stopWaiting() { windows().ClouseWindow("CSoldierUpgradePopup"); }

// The choice is kept, so that the player can try again.
void takeInputAgain() {
    stopWaiting();
    if (auto* window = CGUISoldierUpgrade::find()) window->SetBluckPanel(false);
}

template <class Ack>
Answer<Ack> growth(void (*receive)(const Ack&), void (CPlayerManager::*paidWith)(std::int32_t)) {
    const auto applied = [=](const Ack& ack) {
        stopWaiting();
        (CPlayerManager::GetInst().*paidWith)(ack.ChangeMoney);
        receive(ack);
    };
    const auto refused = [](const Ack& ack) {
        server().ErrorPopup(ack.Result);
        takeInputAgain();
    };
    return Answer<Ack>(applied, refused, takeInputAgain);
}

const auto enchanted = growth(CInventory_Packet::ReceiveEnchant, &CPlayerManager::PlayerGold);
const auto evolved = growth(CInventory_Packet::ReceiveEvolution, &CPlayerManager::PlayerGold);
const auto awakened = growth(CInventory_Packet::ReceiveWakeup, &CPlayerManager::PlayerGold);
const auto transcended = growth(CInventory_Packet::ReceiveTranscend, &CPlayerManager::PlayerGold);
const auto combined = growth(CInventory_Packet::ReceiveCombine, &CPlayerManager::PlayerAurelLight);
}
