#pragma once
#include "protocol/records.h"

// A member of the guild who walks between the buildings. The figure is part of the town's layout.
class Stroller : public Component {
public:
    static void spawn(Object& figure, const std::vector<SGuildMember>& members);  // for a few of the members

private:
    void update() override;
    void arrive(int at);
    void walkOn();
    std::unique_ptr<Component> clone() const override { return std::make_unique<Stroller>(*this); }

    std::int64_t member = 0;
    int spot = 0;  // index of the place where they are, or are going
    vec2 goal{0};
    float pause = 0;  // seconds until they walk on
};
