#include "features/soldier/inventory_packet.h"
#include "features/soldier/soldier_upgrade.h"
#include "net/answer.h"
#include "player/player_manager.h"
#include "ui/window_manager.h"

namespace {
void closeUpgradePopup() { windows().ClouseWindow("CSoldierUpgradePopup"); }

// The chosen soldiers stay chosen, so that the player can try again.
void unblockInput() {
    closeUpgradePopup();
    if (auto* window = CGUISoldierUpgrade::find()) window->SetBluckPanel(false);
}

template <class Ack>
Answer<Ack> upgradeAnswer(void (*receive)(const Ack&), void (CPlayerManager::*setBalance)(std::int32_t)) {
    const auto applied = [=](const Ack& ack) {
        closeUpgradePopup();
        (CPlayerManager::GetInst().*setBalance)(ack.ChangeMoney);
        receive(ack);
    };
    const auto refused = [](const Ack& ack) {
        server().ErrorPopup(ack.Result);
        unblockInput();
    };
    return Answer<Ack>(applied, refused, unblockInput);
}

const auto enchanted = upgradeAnswer(CInventory_Packet::ReceiveEnchant, &CPlayerManager::PlayerGold);
const auto evolved = upgradeAnswer(CInventory_Packet::ReceiveEvolution, &CPlayerManager::PlayerGold);
const auto awakened = upgradeAnswer(CInventory_Packet::ReceiveWakeup, &CPlayerManager::PlayerGold);
const auto transcended = upgradeAnswer(CInventory_Packet::ReceiveTranscend, &CPlayerManager::PlayerGold);
const auto combined = upgradeAnswer(CInventory_Packet::ReceiveCombine, &CPlayerManager::PlayerAurelLight);
}
