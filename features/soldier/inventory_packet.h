#pragma once
#include "protocol/records.h"

// Applies what the server answers to a soldier's growth, and lets the open upgrade window show it.
struct CInventory_Packet {
    static void ReceiveEnchant(const C2G_SOLDIER_ENCHANT_ACK& ack);
    static void ReceiveEvolution(const C2G_SOLDIER_EVOLUTION_ACK& ack);
    static void ReceiveWakeup(const C2G_SOLDIER_WAKEUP_ACK& ack);
    static void ReceiveTranscend(const C2G_SOLDIER_TRANSCEND_ACK& ack);
    static void ReceiveCombine(const C2G_SOLDIER_COMBINE_ACK& ack);
    static void Tutorial_ReceiveEnchant();  // the fixed outcome of the first lesson
};
