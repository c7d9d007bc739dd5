#include "features/soldier/inventory_packet.h"

#include "data/tables.h"
#include "features/soldier/soldier_upgrade.h"
#include "features/soldier/upgrade_end_popup.h"
#include "player/item_inventory_data_mgr.h"
#include "player/soldier_data_manager.h"

namespace {
using Type = CNGUISoldierUpreadeEndPopup::ePopupType;

void setStones(std::int64_t stack, std::int32_t left) {
    if (const auto stones = ownItems().GetStoneItem(stack)) stones->ItemCount = left;
}

// Updates a soldier, or adds it to the roster. `newForm`: the upgrade has made it another kind of soldier.
SoldierPtr updateOrAdd(const SSoldierData& data, bool newForm) {
    if (!roster().FindSoldierData(data.soldier_pk)) roster().InputData_First(data);
    const auto soldier = roster().FindSoldierPKData(data.soldier_pk);
    if (!soldier) return nullptr;
    if (const auto* kind = newForm ? tables().GetMercenaryData(data.soldier_code) : nullptr)
        soldier->MemMercenaryBase = kind;
    CSoldierDataManager::updateLevels(*soldier, data);
    return soldier;
}

void applyUpgrade(Type type, const SSoldierData& data, const std::vector<DELETE_SOLDIER>& consumed) {
    // The player may have closed the window before the response arrived.
    auto* window = CGUISoldierUpgrade::find();
    if (window && !window->MemOpen) window = nullptr;
    auto* popup = window ? CNGUISoldierUpreadeEndPopup::find() : nullptr;

    if (window) window->ViewClear();
    if (const auto before = roster().FindSoldierPKData(data.soldier_pk); before && popup) popup->SetBeforeData(*before);

    const bool newForm = type != Type::Enchant && type != Type::Trans;
    const auto soldier = updateOrAdd(data, newForm);
    for (auto& removed : consumed) {
        for (const auto item : removed.DeleteEquipItemPK) ownItems().DeleteEquipItem(removed.DeleteSoldierPK, item);
        roster().Delete(removed.DeleteSoldierPK);
    }

    if (popup && soldier) {
        popup->SetPopupType(type);
        popup->SetResultData(*soldier, 1);
    }
    if (window) window->StartEffect(newForm ? data.soldier_code : 0, 1);
}
}

void CInventory_Packet::ReceiveEnchant(const C2G_SOLDIER_ENCHANT_ACK& ack) {
    applyUpgrade(Type::Enchant, ack.SoldierData, ack.DeleteSoldierDataList);
}

void CInventory_Packet::ReceiveEvolution(const C2G_SOLDIER_EVOLUTION_ACK& ack) {
    setStones(ack.MaterialItemPK_1, ack.MaterialItemCount_1);
    setStones(ack.MaterialItemPK_2, ack.MaterialItemCount_2);
    setStones(ack.MaterialItemPK_3, ack.MaterialItemCount_3);
    applyUpgrade(Type::Evolution, ack.SoldierData, {});
}

void CInventory_Packet::ReceiveWakeup(const C2G_SOLDIER_WAKEUP_ACK& ack) {
    setStones(ack.MaterialItemPK, ack.MaterialItemCount);
    applyUpgrade(Type::Awake, ack.SoldierData, ack.SendDeleteSoldierDataList);
}

void CInventory_Packet::ReceiveTranscend(const C2G_SOLDIER_TRANSCEND_ACK& ack) {
    applyUpgrade(Type::Trans, ack.SoldierData, ack.DeleteSoldierDataList);
}

void CInventory_Packet::ReceiveCombine(const C2G_SOLDIER_COMBINE_ACK& ack) {
    applyUpgrade(Type::Combine, ack.SoldierData, ack.DeleteSoldierDataList);
}

// The soldiers in this lesson have fixed keys.
void CInventory_Packet::Tutorial_ReceiveEnchant() {
    applyUpgrade(Type::Enchant, {.soldier_pk = 1, .level = 4}, {{.DeleteSoldierPK = 4}});
}
