#include "data/tables.h"
#include "engine/log.h"

decltype(CLoadAssetbundle_XLS::bytes) CLoadAssetbundle_XLS::bytes;

namespace {
// Whether any table of the bundle was there.
bool load(const std::string& bundle) {
    auto& parser = COtherXMLParser::GetInst();
    bool found = false;
    for (auto& table : parser.tables())
        if (table.bundle == bundle)
            if (auto bytes = CLoadAssetbundle_XLS::bytes(bundle, table.name)) {
                parser.load(table, std::move(*bytes));
                found = true;
            }
    if (!found) Log::error("the tables of {} can't be read", bundle);
    return found;
}
}

float CLoadAssetbundle_XLS::Load() { return load("xlsdata") ? 0.8f : -1; }
float CLoadAssetbundle_XLS::LoadUI() { return load("xlsui") ? 1 : -1; }
float CLoadAssetbundle_XLS::ServerErr_Load() { return load("server_err") ? 1 : -1; }
