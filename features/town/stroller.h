#pragma once
#include "protocol/records.h"

// A member of the guild who takes a walk between the buildings. The town's layout has the figure.
class Stroller : public Component {
public:
    static void letOut(Object& figure, const std::vector<SGuildMember>& members);  // a few of them

private:
    void update() override;
    void arrive(int at);
    void go();
    std::unique_ptr<Component> clone() const override { return std::make_unique<Stroller>(*this); }

    std::int64_t member = 0;
    int spot = 0;  // where they are, or will be
    vec2 goal{0};
    float rest = 0;  // seconds until they go on
};
