#pragma once
#include "features/shop/summon/summon_result.h"

struct MercenaryBase;

// Shows one summoned soldier with its title, name and stars. The window "CUISummonChar1UI_N" is for ordinary soldiers,
// "CUISummonChar1UI_R" for rare ones. It is opened with an SSoldierData, or with the code of a soldier whose card was
// turned.
class CUISummonChar1UI : public SummonResult {
public:
    void SetHideObj(Ref<Object> hideObj) { MemHideObj = std::move(hideObj); }  // hidden when this window closes

private:
    struct Star : Piece {
        Ref<Object> lit = at("star");
    };

    Ref<Object> MemNameObj = at("ChrPos"), MemChrTex = at("Chrpos_2d/dummy");
    Pieces<Ref<Label>, 3> MemName{at("Char_Info/Name/Label_0{}"), 1};  // title, name, and the name's shadow
    Pieces<Star, 6> MemStarBG{at("Char_Info/Grid/0{}_BG"), 1};

    Ref<Object> MemObj, art, MemHideObj;
    std::uint32_t MemCode = 0;
    bool MemAniGo = false;   // the opening animation is over
    bool MemSumm11 = false;  // shown on top of the eleven cards

    void Init() override;
    void Open(const Value& value) override;
    void updateVisible() override;
    void Close() override;

    bool rare() const { return MemClassName.ends_with("_R"); }
    void showFigure(const MercenaryBase& kind);
    void showArt(const MercenaryBase& kind);
    void showNames(const MercenaryBase& kind);
    void showStars(const MercenaryBase& kind);
    void clear();
};
