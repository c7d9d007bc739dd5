#include "battle/engine/char_mngr.h"
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/log.h"

// Reads which effects and sounds each figure uses, so that they can be loaded before a battle.
void CLoadAssetbundle_XLS::LoadEfcSndInfo() {
    const auto bytes = Assets::read("ETC/chrefcsnd.bytes");
    if (!bytes) return;
    ByteReader from(*bytes);
    from.int32();  // the version
    int row = 0;
    for (const int rows = from.int32(); row < rows && !from.fault();) {
        ++row;
        const std::string name(lowerCase(from.text()));
        std::vector<std::int32_t> effects(from.count()), sounds(from.count());
        for (auto& id : effects) id = from.int32();
        for (auto& id : sounds) id = from.int32();
        if (from.fault()) break;
        CCharMngr::GetInst().MemPreLoadEfc[name] = std::move(effects);
        CCharMngr::GetInst().MemPreLoadSnd[name] = std::move(sounds);
    }
    if (from.fault()) Log::error("ETC/chrefcsnd.bytes, row {}: {}", row, from.fault());
}
