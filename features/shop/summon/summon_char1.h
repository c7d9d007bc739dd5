#pragma once
#include "features/shop/summon/summon_result.h"

struct MercenaryBase;

// One summoned soldier, with title, name and stars: "CUISummonChar1UI_N", and "CUISummonChar1UI_R" for the rare ones.
// It is opened with an SSoldierData, or with the code of a soldier whose card was turned.
class CUISummonChar1UI : public SummonResult {
public:
    void SetHideObj(Ref<Object> hideObj) { MemHideObj = std::move(hideObj); }  // goes when this window closes

private:
    struct Star : Piece {
        Ref<Object> lit = at("star");
    };

    Ref<Object> MemNameObj = at("ChrPos"), MemChrTex = at("Chrpos_2d/dummy");
    Pieces<Ref<Label>, 3> MemName{at("Char_Info/Name/Label_0{}"), 1};  // title, name, and the name's shadow
    Pieces<Star, 6> MemStarBG{at("Char_Info/Grid/0{}_BG"), 1};

    Ref<Object> MemObj, art, MemHideObj;
    std::uint32_t MemCode = 0;
    bool MemAniGo = false;   // the opening is over
    bool MemSumm11 = false;  // it lies on the eleven cards

    void Init() override;
    void Open(const Value& value) override;
    void present() override;
    void Close() override;

    bool rare() const { return MemClassName.ends_with("_R"); }
    void showFigure(const MercenaryBase& kind);
    void showArt(const MercenaryBase& kind);
    void showNames(const MercenaryBase& kind);
    void showStars(const MercenaryBase& kind);
    void clear();
};
