#pragma once
#include "engine/widgets.h"

namespace Common {
// The side of the tooltip that has the arrow, and the arrow's position on that side.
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

// Explains what the player has touched, with a title and a text. It closes with the next touch, or along with its
// window.
//   CGUIToolTip MemToolTip = at("");
//   icon->onClick([this](Object& icon) { MemToolTip.OpenToolTip(eBottomLeft, &icon, skill.name, skill.info); });
class CGUIToolTip : public Holder {
public:
    CGUIToolTip(Ref<Object> window) : window(std::move(window)) {}
    CGUIToolTip(const CGUIToolTip&) = delete;

    // Opens it with a fixed size, and with its arrow on the touched object.
    void OpenToolTip(Common::eToolTipArrowType type, const Object* touched, std::string_view title,
                     std::string_view info);
    // Opens it as large as its texts, to the right of an object of the given width. If it is already open, it closes.
    void OpenToolTipRight(const Object* touched, float width, std::string_view title, std::string_view info);

    void ToolTipClouse() { MemToolTipObject->show(false); }
    bool shown() const { return MemToolTipObject && MemToolTipObject->shown(); }

    Object* top() const override { return MemToolTipObject.get(); }

    // Not called by the game:
    void Destroy() { MemToolTipObject->destroy(); }
    // The same as OpenToolTipRight, but to the left of the object.
    void OpenToolTip(const Object* touched, float width, std::string_view title, std::string_view info);

private:
    bool build();
    void ArrowOnState(int type);
    void openFitted(const Object* touched, float width, bool left, std::string_view title, std::string_view info);
    void shape(vec2 size, float titleHeight, float margin);

    Ref<Object> window, MemToolTipObject;
    Ref<Object> BackPanel = at("BackPanel");    // receives the touch that closes the tooltip
    Ref<Object> PosSetting = at("ToolTipPos");  // top left corner of the tooltip
    Ref<Object> MemFace = at("ToolTipPos/Sprite/Face");
    Ref<Label> MemTitle = at("ToolTipPos/Sprite/Title");
    Ref<Label> MemInfo = at("ToolTipPos/Sprite/Info");
    Pieces<Ref<Object>, 8> MemArrow = at("ToolTipPos/Sprite/Arrow_{}");
};

// A bubble with only a text. It belongs to its parent, so this object needs to be kept only for opening or closing it.
class CGUIToolTip_New {
public:
    // Opens at once, to the right of its parent's centre. The next touch closes it.
    CGUIToolTip_New(std::string_view text, Object& parent);
    // Starts hidden and ignores touches. `place` is the right end of its text. A long text grows downwards, so that the
    // newest line of the chat, which is above it in battles, doesn't cover it.
    CGUIToolTip_New(std::string_view text, Object& parent, vec3 place);

    void standOnParent();  // centres it above its parent
    void Open() { MemWin->show(); }
    void Close() { MemWin->destroy(); }

private:
    Ref<Object> MemWin;
};
