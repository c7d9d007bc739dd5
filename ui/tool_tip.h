#pragma once
#include "engine/widgets.h"

namespace Common {
// The side of the tooltip that has the arrow, and where on that side.
enum class eToolTipArrowType {
    eBottomRight,
    eBottomLeft,
    eLeftBottom,
    eLeftTop,
    eTopLeft,
    eTopRight,
    eRightTop,
    eRughtBottom
};
}

// Explains what the player has touched, with a title and a text. It goes with the next touch, or with its window.
//   CGUIToolTip MemToolTip = at("");
//   icon->onClick([this](Object& icon) { MemToolTip.OpenToolTip(eBottomLeft, &icon, skill.name, skill.info); });
class CGUIToolTip : public Holder {
public:
    CGUIToolTip(Ref<Object> window) : window(std::move(window)) {}
    CGUIToolTip(const CGUIToolTip&) = delete;

    // Of a fixed size, with its arrow on the touched object.
    void OpenToolTip(Common::eToolTipArrowType type, const Object* touched, std::string_view title,
                     std::string_view info);
    // As large as its texts, to the left or the right of an object of that width. When it shows already, it goes.
    void OpenToolTip(const Object* touched, float width, std::string_view title, std::string_view info);
    void OpenToolTipRight(const Object* touched, float width, std::string_view title, std::string_view info);

    void ToolTipClouse() { MemToolTipObject->show(false); }
    void Destroy() { MemToolTipObject->destroy(); }
    bool shown() const { return MemToolTipObject && MemToolTipObject->shown(); }

    Object* top() const override { return MemToolTipObject.get(); }

private:
    bool build();
    void ArrowOnState(int type);
    void openFitted(const Object* touched, float width, bool left, std::string_view title, std::string_view info);
    void shape(vec2 size, float titleHeight, float margin);

    Ref<Object> window, MemToolTipObject;
    Ref<Object> BackPanel = at("BackPanel");    // takes the touch that closes it
    Ref<Object> PosSetting = at("ToolTipPos");  // its top left corner
    Ref<Object> MemFace = at("ToolTipPos/Sprite/Face");
    Ref<Label> MemTitle = at("ToolTipPos/Sprite/Title");
    Ref<Label> MemInfo = at("ToolTipPos/Sprite/Info");
    Pieces<Ref<Object>, 8> MemArrow = at("ToolTipPos/Sprite/Arrow_{}");
};

// A bubble with a text alone. It belongs to its parent: only who wants to open or close it has to keep it.
class CGUIToolTip_New {
public:
    // Shows at once, to the right of its parent's middle; the next touch closes it.
    CGUIToolTip_New(std::string_view text, Object& parent);
    // Ends at that place, takes no touches, and waits for Open.
    CGUIToolTip_New(std::string_view text, Object& parent, vec3 place);

    void standOnParent();  // centred above it instead
    void Open() { MemWin->show(); }
    void Close() { MemWin->destroy(); }

private:
    Ref<Object> MemWin;
};
