#pragma once
#include <set>

#include "engine/tween.h"

// A speaker who slides in from one side. The portrait's object moves; its child of the same name fades and holds the
// figure.
class Portrait : public Piece {
public:
    enum class Side { left, right };

    // Shows the speaker's figure, which is the effect with this name, at the place that the table "npctalkpos" gives.
    // If the effect or the table's row is missing, the portrait stays empty.
    void set(std::string_view name, Side side);
    void slideIn();
    void slideOut();
    void clear();    // removes the figure at once
    void release();  // unloads all figures that were shown

private:
    Ref<Motion> slide() const { return at(""); }
    Ref<Motion> fade() const { return at(object().name()); }

    Ref<Object> MemNpcObj;
    std::set<std::string> MemCreateAsset;
};
