#pragma once
#include <array>

#include "engine/object.h"
#include "features/soldier/star_burst.h"

// A layout for UpgradeScene, and the times of the events in its clip, in seconds.
struct Stair {
    const char *name, *light;  // the layout, and the effect that shines behind the result
    float lightAt, revealedAt;
    bool cheers;  // the upgraded soldier cheers when the result is revealed
};
inline constexpr Stair soldiersStair{"stair", "jfx-stair_success_enhance", 3, 3, true};
inline constexpr Stair enginesStair{"stair_weapon", "hui-enchant-background", 1.5f, 3.5f, false};

// The scene that shows the upgrade of a soldier or a siege engine: light gathers around the figure, and then the result
// stands at the top of the stairs. If the upgrade needs a second soldier, the two first walk towards each other. The
// figures' positions are in content/include/upgrade_scene.txt.
class UpgradeScene : public Component {
public:
    // Creates the scene, hidden until `begin`. `first` is the code of what is upgraded, `second` that of a soldier that
    // is used up for it or combined with it, or 0.
    static UpgradeScene* create(UpgradeKind operation, std::uint32_t first, std::uint32_t second,
                                const Stair& stair = soldiersStair);

    // `result` is the code of the new form; 0: the form stays the same. `suc` is 1 if the upgrade succeeded.
    void begin(std::uint32_t result, int suc);
    void celebrate(int rank);  // announces the result, under this number of stars

private:
    void update() override;
    void destroyed() override;

    Object* placeFigure(std::uint32_t code, Object& place);
    void gather();
    void light();
    void reveal();

    const Stair* stair = nullptr;
    UpgradeKind operation{};
    std::array<std::uint32_t, 2> MemEffectcode{};
    int MemEffectSuc = 1;
    float MemEfcTime = 0;
    bool lit = false, revealed = false;

    Ref<Object> lights = at("Scene/Lights"), middle = at("Scene/Middle");
    Ref<Object> right = at("Scene/Right"), left = at("Scene/Left");
    float startDistance = 0;  // distance of two soldiers from the middle, before they walk
    Ref<Object> first, second, result, MemEnchantEfcObj;
};
