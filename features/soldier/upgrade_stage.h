#pragma once
#include <array>

#include "engine/object.h"
#include "features/soldier/star_burst.h"

// The stair of a window that shows results, and its moments in seconds. A clip of the same name plays along.
struct Stair {
    const char *name, *light;  // what shines behind the result
    float lightAt, revealedAt;
    bool cheers;  // whoever has grown, at the great moment
};
inline constexpr Stair soldiersStair{"stair", "jfx-stair_success_enhance", 3, 3, true};
inline constexpr Stair enginesStair{"stair_weapon", "hui-enchant-background", 1.5f, 3.5f, false};

// The scene in which a soldier or a siege engine grows: light gathers round those who take part, two walk towards each
// other, and then the result stands on the stair alone. The figures' places are in content/include/upgrade_stage.txt.
class UpgradeStage : public Component {
public:
    // Hidden until it begins. The codes are those of whoever grows, and of a soldier that goes into them or 0.
    static UpgradeStage* create(Burst operation, std::uint32_t first, std::uint32_t second,
                                const Stair& stair = soldiersStair);

    void begin(std::uint32_t result, int suc);  // the code of the new form; 0: the first one stays as it is
    void celebrate(int rank);

private:
    void update() override;
    void destroyed() override;

    Object* stand(std::uint32_t code, Object& place);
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
    float apart = 0;  // how far from the middle two soldiers set out
    Ref<Object> first, second, result, MemEnchantEfcObj;
};
