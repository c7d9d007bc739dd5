#include "data/tables.h"
#include "data/trigger_data_manager.h"
#include "engine/log.h"

decltype(CLoadAssetbundle_XLS::readAsset) CLoadAssetbundle_XLS::readAsset;

namespace {
// Returns the bytes after a table's rows as a table of their own.
std::string trailingTable(const Store& store) {
    const std::int32_t version = store.version();
    return std::string(reinterpret_cast<const char*>(&version), sizeof version).append(store.trailingBytes());
}

// Loads the tables of a bundle. Returns false if there are none.
bool load(const std::string& bundle) {
    bool found = false;
    const Store* previous = nullptr;
    for (auto& table : tables().tables()) {
        if (table.bundle != bundle) continue;
        std::optional<std::string> bytes;
        if (!table.options.continuesFile)
            bytes = CLoadAssetbundle_XLS::readAsset(bundle, table.name);
        else if (previous)
            bytes = trailingTable(*previous);
        previous = bytes ? &table.store : nullptr;
        if (bytes) {
            tables().load(table, std::move(*bytes));
            found = true;
        }
    }
    return found;
}

float reportFailure(const char* bundle) {
    Log::error("CLoadAssetBundle.LOAD_RETURN_TYPE.ERROR: the bundle {} is missing, damaged or empty", bundle);
    return -1;
}
}

float CLoadAssetbundle_XLS::Load() {
    if (!load("xlsdata")) return reportFailure("xlsdata");
    if (auto triggers = readAsset("xlsdata", "Trigger"))
        if (const auto fault = CTriggerDataManager::Get().Load(std::move(*triggers)))
            Log::error("table Trigger, row {}: {}", fault->row, fault->what);
    return 0.8f;
}

float CLoadAssetbundle_XLS::LoadUI() { return load("xlsui") ? 1 : reportFailure("xlsui"); }
float CLoadAssetbundle_XLS::ServerErr_Load() { return load("server_err") ? 1 : -1; }
