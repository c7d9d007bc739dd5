#include "data/shop_rules.h"
#include "ui/window.h"

namespace {
// Shows the terms of sale when it is opened with 0, otherwise an explanation of crystals.
class CShopNormalUI_law_popup : public INGUIWin {
    Ref<Label> MemTitle = at("Body/Title/Label"), MemText = at("Body/Text");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Btn_OK"));
    }

    void Open(const Value& which) override {
        const bool terms = which.get<int>() == 0;
        MemTitle->showText(terms ? 819 : 96360);
        MemText->showText(terms ? 821 : 822);
    }
    void Open() override { Open(0); }
};
const WindowClass<CShopNormalUI_law_popup> law{"CShopNormalUI_law_popup"};

// Shows how likely a summon is to bring the promised number of stars, one more, or two more.
class CShopSummonUI_probable_popup : public INGUIWin {
    Pieces<Ref<Label>, Shop::odds.size()> MemOdds = at("Body/Odds/Line_{}/Value");

    void Init() override {
        closeOn(at("Body/Btn_X"));
        closeOn(at("Body/Btn_OK"));
        for (int i = 0; i < MemOdds.size(); ++i) MemOdds[i]->text(Shop::odds[i], "%");
    }
};
const WindowClass<CShopSummonUI_probable_popup> probable{"CShopSummonUI_probable_popup"};
}
