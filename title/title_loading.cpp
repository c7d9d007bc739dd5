#include "title/title_loading.h"

#include "app/asset_bundle.h"
#include "battle/engine/char_mngr.h"
#include "data/tables.h"

float CTitleLoading::LoadChrAsset() {
    for (const auto id : MemLoadAssetDataID) {
        const auto* record = tables().GetMercenaryData(id);
        if (!record) continue;
        if (const int type = static_cast<int>(record->MemType); type == 4 || type == 5)  // siege engines
            CCharMngr::GetInst().LoadWeaponOBJ(id);
        else
            CLoadAssetbundle_Chr::Load(std::string(record->MemEName), record->MemVariation);
    }
    return 1;
}
