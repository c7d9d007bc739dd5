#pragma once
#include "features/shop/packs/pack_card.h"
#include "ui/window.h"

// Offers up to three packs for money. Seven windows are of this class, "CGUIGlobalPackPopup" among them.
class PackPopup : public INGUIWin {
public:
    // Chooses one of the popup's sets of packs. The level-up and the premium popup have three, the others one.
    void select(std::size_t set);

private:
    Ref<Label> title = at("Body/Label_Name"), info = at("Body/Label_Info"), warning = at("Body/Label_Beware");
    Ref<Object> check = at("Body/Check"), showcase = at("Body/Showcase");
    Ref<Label> checkText = at("Body/Check/Label");
    Ref<Picture> art = at("Body/Showcase/Texture_BG");
    Ref<Label> countText = at("Body/Showcase/CountText"), count = at("Body/Showcase/Count");
    Pieces<PackCard, 3> cards{at("Body/Reward_{}"), 1};
    std::size_t chosen = 0;

    void Init() override;
    void Open() override;
    void Open(const Value&) override;

    void DataSetting();
    void coverAllButNext();
    void showExpPack();
};
