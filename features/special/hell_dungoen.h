#pragma once
#include "features/special/hell_part_map.h"
#include "ui/price.h"
#include "ui/window.h"

// The map of the hell stages. Once the player has used a try today, they can buy a full set of tries again here.
class CGUIHellDungoen : public INGUIWin {
public:
    void UpdateStageData();

private:
    Ref<Label> MemPartMapName = at("MainWindow/DunName/PartMapName");
    Ref<Object> sceneries = at("Scenery");
    Price resetPrice = at("MainWindow/Btn_Reset/Price");
    CGUIHellPartMap MemPartMapUI = at("PartMap");
    std::map<std::uint32_t, Ref<Object>> DungeonPartMap;  // sceneries by map
    int StageNumber = 1;

    std::uint32_t SelectMapNumber() const { return static_cast<std::uint32_t>(1100 + StageNumber); }

    void Init() override;
    void Open() override;
    void HideWindow(bool hide) override;
    void LanguageSetting() override;
    void Destroy() override;

    void LoadDungeon(std::uint32_t partMap, const std::string& resource);
    void BackGroundMapView();
    static void HellCountInitClick();
};
