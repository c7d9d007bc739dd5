#include "ui/tool_tip.h"

#include "app/asset_bundle.h"
#include "engine/log.h"

namespace {
// Offset from the touched object to the tooltip's top left corner, for each arrow.
constexpr vec2 offsets[] = {{-356.99997f, 204.00002f}, {-60.714287f, 204.00002f}, {56.666668f, 106.25f},
                            {56.666668f, 42.5f},       {-70.83333f, -56.666668f}, {-356.99997f, -56.666668f},
                            {-484.49997f, 42.5f},      {-484.49997f, 106.25f}};
constexpr vec2 fixedSize{428, 148};  // the size for which the offsets are made
constexpr float maxLineWidth = 440;

Object* copyLayout(const std::string& layout, Object& parent) {
    if (auto* found = CLoadAssetBundle::GetInstance().LoadUI(layout)) return &found->copy(parent);
    Log::error("{} can't open: there is no layout of this name", layout);
    return nullptr;
}

// Makes a label as large as its text, and returns that size.
vec2 fit(Label& label, std::string_view text) {
    label.text(text);
    label.size(maxLineWidth, 0);
    const vec2 size = glm::ceil(label.textSize()) + vec2(8, 0);  // texts are slightly wider on some screens
    label.size(size.x, size.y);
    return size;
}

// Closes the tooltip along with its window, so that it isn't open when the window returns.
struct ClosesWithWindow : Component {
    void wasHidden() override { show(false); }
};
}

bool CGUIToolTip::build() {
    if (MemToolTipObject) return true;
    if (window) MemToolTipObject = copyLayout("tooltip", *window);
    if (!MemToolTipObject) return false;
    ToolTipClouse();
    MemToolTipObject->add<ClosesWithWindow>();
    BackPanel->onClick([tip = MemToolTipObject] { tip->show(false); });
    BackPanel->onDrag([tip = MemToolTipObject](vec2) { tip->show(false); });
    return true;
}

void CGUIToolTip::ArrowOnState(int type) {
    for (int i = 0; i < MemArrow.size(); ++i) MemArrow[i]->show(i == type);
}

// Puts the title above the text, on a background that starts at the tooltip's corner.
void CGUIToolTip::shape(vec2 size, float titleHeight, float margin) {
    const vec2 inner = size - 2 * margin;
    MemFace->size(size);
    MemFace->place(size.x / 2, -size.y / 2);
    MemTitle->size(inner.x, titleHeight);
    MemTitle->object().place(size.x / 2, -margin - titleHeight / 2);
    MemInfo->size(inner.x, inner.y - titleHeight);
    MemInfo->object().place(size.x / 2, -(size.y + titleHeight) / 2);
}

void CGUIToolTip::OpenToolTip(Common::eToolTipArrowType type, const Object* touched, std::string_view title,
                              std::string_view info) {
    if (!touched || !build()) return;
    const int arrow = static_cast<int>(type);
    ArrowOnState(arrow);
    MemTitle->text(title);
    MemInfo->text(info);
    shape(fixedSize, 32, 14);
    PosSetting->worldPlace(touched->worldPlace());
    if (arrow >= 0 && arrow < std::ssize(offsets))
        PosSetting->place({vec2(PosSetting->place()) + offsets[arrow], touched->worldPlace().z});
    BackPanel->size(4000, 3000);
    BackPanel->place({0, 0, PosSetting->place().z});
    MemToolTipObject->show();
}

void CGUIToolTip::OpenToolTipRight(const Object* touched, float width, std::string_view title, std::string_view info) {
    openFitted(touched, width, false, title, info);
}

void CGUIToolTip::openFitted(const Object* touched, float width, bool left, std::string_view title,
                             std::string_view info) {
    if (shown()) return ToolTipClouse();
    if (!touched || !build()) return;
    const vec2 titleSize = fit(*MemTitle, title), infoSize = fit(*MemInfo, info);
    const float padding = static_cast<float>(MemTitle->fontSize());
    const vec2 size{std::max(titleSize.x, infoSize.x) + padding, titleSize.y + infoSize.y + padding - (left ? 6 : 0)};
    ArrowOnState(-1);
    shape(size, titleSize.y, padding / 2);
    PosSetting->worldPlace(touched->worldPlace());
    const vec2 corner = vec2(PosSetting->place()) + vec2(left ? -(width / 2 + size.x - 2) : width / 2, 0);
    PosSetting->place({corner, 0});
    BackPanel->size(size);
    BackPanel->place({corner + vec2(size.x, -size.y) / 2.f, 0});
    MemToolTipObject->place({0, 0, -2000});
    MemToolTipObject->show();
}

CGUIToolTip_New::CGUIToolTip_New(std::string_view text, Object& parent) : MemWin(copyLayout("tooltip_new", parent)) {
    if (!MemWin) return;
    const Ref<Object> bubble = MemWin->child("tooltip"), box = MemWin->child("tooltip/box");
    const Ref<Label> label = Ref<Object>(MemWin->child("tooltip/Label"));
    const vec2 size = fit(*label, text);
    bubble->size(size + vec2(32, 24));
    bubble->place(size.x / 2, 0);
    box->onClick([window = MemWin] { window->destroy(); });
}

CGUIToolTip_New::CGUIToolTip_New(std::string_view text, Object& parent, vec3 place) : CGUIToolTip_New(text, parent) {
    if (!MemWin) return;
    const Ref<Object> bubble = MemWin->child("tooltip"), box = MemWin->child("tooltip/box");
    const vec2 size = MemWin->child("tooltip/Label")->size();
    constexpr float top = 32;
    MemWin->place(place - vec3(size.x, 0, 0));
    bubble->place(size.x / 2, top - bubble->size().y / 2);
    box->show(false);
    MemWin->show(false);
}

void CGUIToolTip_New::standOnParent() {
    if (!MemWin) return;
    const Ref<Object> bubble = MemWin->child("tooltip"), arrow = MemWin->child("Arrow");
    bubble->place(0, bubble->size().y / 2);
    arrow->show();
}

// Not called by the game

void CGUIToolTip::OpenToolTip(const Object* touched, float width, std::string_view title, std::string_view info) {
    openFitted(touched, width, true, title, info);
}
