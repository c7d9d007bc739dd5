#include "features/soldier/requests.h"

#include "net/server_manager.h"
#include "protocol/records.h"

void SendSoldierEnchant(std::int64_t soldier, const std::vector<std::int64_t>& materials) {
    server().Ask(C2G_SOLDIER_ENCHANT_REQ{.EnchantSoldierPK = soldier,
                                         .MaterialSoldierPKList = materials,
                                         .MaterialItemCount = static_cast<std::int8_t>(materials.size())});
}

void SendSoldierEvolution(std::int64_t soldier) {
    server().Ask(C2G_SOLDIER_EVOLUTION_REQ{.EvolutionSoldierPK = soldier});
}

void SendSoldierWakeup(std::int64_t soldier, std::int64_t material) {
    server().Ask(C2G_SOLDIER_WAKEUP_REQ{.WakeupSoldierPK = soldier, .MaterialSoldierPK = material});
}

void SendSoldierTranscend(std::int64_t soldier, std::int64_t other) {
    server().Ask(C2G_SOLDIER_TRANSCEND_REQ{.SoldierPK1 = soldier, .SoldierPK2 = other});
}

void SendSoldierCompose(std::int64_t soldier, std::int64_t other) {
    server().Ask(C2G_SOLDIER_COMBINE_REQ{.SoldierPK1 = soldier, .SoldierPK2 = other});
}
