#pragma once
#include <array>

#include "engine/object.h"
#include "features/soldier/star_burst.h"

// The stair scene of a window that shows results, with the times of its events in seconds. A clip of the same name
// plays at the same time.
struct Stair {
    const char *name, *light;  // `light` shines behind the result
    float lightAt, revealedAt;
    bool cheers;  // the upgraded soldier cheers when the result is revealed
};
inline constexpr Stair soldiersStair{"stair", "jfx-stair_success_enhance", 3, 3, true};
inline constexpr Stair enginesStair{"stair_weapon", "hui-enchant-background", 1.5f, 3.5f, false};

// The scene that shows the upgrade of a soldier or a siege engine: light gathers around the figures, two soldiers walk
// towards each other, and then the result stands on the stair alone. The figures' positions are in
// content/include/upgrade_stage.txt.
class UpgradeStage : public Component {
public:
    // Creates the scene, hidden until `begin`. `first` is the code of what is upgraded, `second` that of a soldier that
    // is used up for it, or 0.
    static UpgradeStage* create(Burst operation, std::uint32_t first, std::uint32_t second,
                                const Stair& stair = soldiersStair);

    void begin(std::uint32_t result, int suc);  // `result` is the code of the new form; 0: the form stays the same
    void celebrate(int rank);

private:
    void update() override;
    void destroyed() override;

    Object* placeFigure(std::uint32_t code, Object& place);
    void gather();
    void light();
    void reveal();

    const Stair* stair = nullptr;
    Burst operation{};
    std::array<std::uint32_t, 2> MemEffectcode{};
    int MemEffectSuc = 1;
    float MemEfcTime = 0;
    bool lit = false, revealed = false;

    Ref<Object> lights = at("Scene/Lights"), middle = at("Scene/Middle");
    Ref<Object> right = at("Scene/Right"), left = at("Scene/Left");
    float startDistance = 0;  // of each of two soldiers from the middle
    Ref<Object> first, second, result, MemEnchantEfcObj;
};
