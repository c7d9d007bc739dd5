#pragma once
#include <array>

#include "engine/object.h"
#include "features/soldier/star_burst.h"

// The scene in which a soldier or a siege engine grows: light gathers round those who take part, two walk towards each
// other, and after three seconds the result stands on the stair alone. The figures' places are in
// content/include/upgrade_stage.txt. Each window that shows its results has a stair of its own.
class UpgradeStage : public Component {
public:
    // Hidden until it begins. The codes are those of whoever grows, and of a soldier that goes into them or 0.
    static UpgradeStage* create(Burst operation, std::uint32_t first, std::uint32_t second,
                                const char* stair = "stair");

    void begin(std::uint32_t result, int suc);  // the code of the new form; 0: the first one stays as it is
    void celebrate(int rank);

private:
    void update() override;
    void destroyed() override;

    Object* stand(std::uint32_t code, Object& place);
    void gather();
    void reveal();

    Burst operation{};
    std::array<std::uint32_t, 2> MemEffectcode{};
    int MemEffectSuc = 1;
    float MemEfcTime = 0;
    bool revealed = false;

    Ref<Object> lights = at("Scene/Lights"), middle = at("Scene/Middle");
    Ref<Object> right = at("Scene/Right"), left = at("Scene/Left");
    float apart = 0;  // how far from the middle two soldiers set out
    Ref<Object> first, second, result, MemEnchantEfcObj;
};
