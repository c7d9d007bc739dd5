#pragma once
#include "protocol/records.h"

// Applies the server's responses to upgrades of soldiers, and makes the open upgrade window show the result.
struct CInventory_Packet {
    static void ReceiveEnchant(const C2G_SOLDIER_ENCHANT_ACK& ack);
    static void ReceiveEvolution(const C2G_SOLDIER_EVOLUTION_ACK& ack);
    static void ReceiveWakeup(const C2G_SOLDIER_WAKEUP_ACK& ack);
    static void ReceiveTranscend(const C2G_SOLDIER_TRANSCEND_ACK& ack);
    static void ReceiveCombine(const C2G_SOLDIER_COMBINE_ACK& ack);
    static void Tutorial_ReceiveEnchant();  // applies the fixed result of the training in the first lessons
};
