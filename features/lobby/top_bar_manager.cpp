#include "features/lobby/top_bar_manager.h"

#include "engine/log.h"

void CTopBarManager::SetTopBar(Object*) { notBuiltYet("the top bar"); }
void CTopBarManager::SetClear() {}
void CTopBarManager::KeyUpdate() {}
void CTopBarManager::SiegeKeyUpdate() {}
void CTopBarManager::GoldUpdate() {}
void CTopBarManager::CashUpdate() {}
void CTopBarManager::HonorUpdate() {}
void CTopBarManager::GallonUpdate() {}
void CTopBarManager::WeekTicketUpdate() {}
void CTopBarManager::AurelMoneyUpdate() {}
void CTopBarManager::SetMailNew() {}
