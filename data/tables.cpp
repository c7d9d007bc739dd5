#include "data/tables.h"

#include "engine/log.h"

std::vector<COtherXMLParser::Table> COtherXMLParser::tables() {
    return {
        // Skills and sounds. The first table tells the data version.

        // Soldiers
        {"xlsdata", "FriendBase", MemMerCenaryBaseData, {.then = [this] { FindTownUnits(); }}},

        // Soldier growth and formations

        // Items

        // Navigation, help and the collection book

        // Dungeons, worlds and stages

        // Guild, town and siege

        // Quests and tutorials

        // Shop, VIP, mail and lobby

        // Battle modes

        // Achievements, attendance and events

        // Windows and errors
        {"xlsui", "UIManager", MemUIXLSList},
        {"xlsui", "UILabelString", MemUIXLSLableStr},
        {"server_err", "server_err", MemServerErrorData},
    };
}

bool COtherXMLParser::load(const Table& table, std::string bytes) {
    if (table.special.since > MemXMLVer) return false;
    for (auto& fault : table.store.load(std::move(bytes), table.special.onTop))
        Log::error("table {}, row {}: {}", table.name, fault.row, fault.what);
    if (table.name == "PasSkillData") MemXMLVer = table.store.version();
    if (table.special.then) table.special.then();
    return true;
}

void COtherXMLParser::AllDataClear() {
    for (Store* store : std::initializer_list<Store*>{
             &MemMerCenaryBaseData,
         })
        store->clear();
}

void COtherXMLParser::DestroyInst() {
    AllDataClear();
    CSingleton::DestroyInst();
}
