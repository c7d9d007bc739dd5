#pragma once
#include <set>

#include "engine/tween.h"

// A speaker who slides in from one side. Its object moves; the child of the same name fades and holds the figure.
class Portrait : public Piece {
public:
    enum class Side { left, right };

    // A figure of the effects, placed by the table "npctalkpos". Without either, the place stays empty.
    void set(std::string_view name, Side side);
    void slideIn();
    void slideOut();
    void clear();    // at once
    void release();  // all figures that it has loaded

private:
    Ref<Motion> slide() const { return at(""); }
    Ref<Motion> fade() const { return at(object().name()); }

    Ref<Object> MemNpcObj;
    std::set<std::string> MemCreateAsset;
};
