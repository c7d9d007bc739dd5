#include "features/arena/panther_hall.h"
#include "features/arena/panther_manager.h"
#include "net/answer.h"

namespace {
void takeFailed() {
    if (auto* hall = NGUIPanther::opened()) hall->takeFailed();
}
void cardRefused(const C2G_PANTER_RECEIPT_ACK& ack) {
    takeFailed();
    server().ErrorPopup(ack.Result);
}
const Answer<C2G_PANTER_RECEIPT_ACK> card{[](auto& ack) { PantherManager::GetInst().SetPantherData(ack); }, cardRefused,
                                          takeFailed};
}
