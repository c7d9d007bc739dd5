#pragma once
#include "engine/widgets.h"

enum class UpgradeKind { enchant, combine, awakening, evolution, transcendence, siegeRankUp };

// Announces an upgrade in a word, under the stars of the new rank.
class StarBurst : public Component {
protected:
    StarBurst(const std::string& stars, const std::string& sheet)
        : MemStar(at(stars)),
          MemStarGrid(at(stars.substr(0, stars.rfind('/')))),
          MemText(at(sheet + "/Point-Text_01/Ah")),
          MemText2(at(sheet + "/Point-Text_01/Ah2")) {}

    void keepStars(int count);
    void showText(UpgradeKind type);
    void showText(int text);

    Pieces<Ref<Object>, 6> MemStar;
    Ref<Grid> MemStarGrid;
    Ref<Label> MemText, MemText2;
};

class CGUISoldierEnchantEffect : public StarBurst {
public:
    // Plays in the middle of the screen, in front of everything, and is removed automatically. `suc` is 1 if the
    // upgrade succeeded.
    static Object* play(UpgradeKind type, int rank, int suc);

    CGUISoldierEnchantEffect() : StarBurst("Animation_sheet/Grid/{}hui-enchant-star01", "Animation_sheet") {}
    void SetEffect(UpgradeKind type, int rank, int suc);

private:
    Ref<Object> MemEffectObj = at("Animation_sheet/Particle star_01");
};

// Not used by the game's layouts: a burst for layouts that have their own stars around it. After an enchantment, it
// shows the new enchant level.
class CGUISoldierEnchantEffect2 : public StarBurst {
public:
    CGUISoldierEnchantEffect2() : StarBurst("Grid/{}hui-enchant-star02", "hui-enchant-text02/Animation_sheet") {}
    void SetEffect(UpgradeKind type, int rank, int enchant);
};
