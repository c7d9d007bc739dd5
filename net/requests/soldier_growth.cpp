#include "net/server_manager.h"
#include "protocol/records.h"

void ServerManager::SendSoldierEnchant(std::int64_t soldier, const Keys& materials) {
    Ask(C2G_SOLDIER_ENCHANT_REQ{.EnchantSoldierPK = soldier,
                                .MaterialSoldierPKList = materials,
                                .MaterialItemCount = static_cast<std::int8_t>(materials.size())});
}

void ServerManager::SendSoldierEvolution(std::int64_t soldier) {
    Ask(C2G_SOLDIER_EVOLUTION_REQ{.EvolutionSoldierPK = soldier});
}

void ServerManager::SendSoldierWakeup(std::int64_t soldier, std::int64_t material) {
    Ask(C2G_SOLDIER_WAKEUP_REQ{.WakeupSoldierPK = soldier, .MaterialSoldierPK = material});
}

void ServerManager::SendSoldierTranscend(std::int64_t soldier, std::int64_t other) {
    Ask(C2G_SOLDIER_TRANSCEND_REQ{.SoldierPK1 = soldier, .SoldierPK2 = other});
}

void ServerManager::SendSoldierCompose(std::int64_t soldier, std::int64_t other) {
    Ask(C2G_SOLDIER_COMBINE_REQ{.SoldierPK1 = soldier, .SoldierPK2 = other});
}
