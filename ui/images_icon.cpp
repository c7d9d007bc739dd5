#include "ui/images_icon.h"

#include "engine/touch.h"

static const ComponentClass<UIImagesIcon> known{"UIImagesIcon"};

bool UIImagesIcon::configure(const std::vector<std::string>& facts) {
    m_DoClickSelf = facts.back() == "cycles";
    Sprites.assign(facts.begin(), facts.end() - m_DoClickSelf);
    MemSpriteNum = static_cast<int>(Sprites.size());
    return !Sprites.empty();
}

std::unique_ptr<Component> UIImagesIcon::clone() const {
    auto copy = std::make_unique<UIImagesIcon>(*this);
    copy->target = {};
    return copy;
}

void UIImagesIcon::sellectIconNum(int number) {
    if (std::exchange(MemSellectNum, number) != number) UpdateImage();
}

void UIImagesIcon::next() {
    if (!m_DoClickSelf) return;
    MemIndex = MemIndex + 1 < MemSpriteNum ? MemIndex + 1 : 0;
    sellectIconNum(MemIndex);
}

void UIImagesIcon::UpdateImage() {
    if (MemSellectNum < 0 || MemSellectNum >= std::ssize(Sprites)) return;
    if (!target) target = object().find<Picture>();
    target->name(Sprites[MemSellectNum]);
}

// Not called by the game

void UIImagesIcon::SetToggle(bool on) { sellectIconNum(MemIndex = on); }
bool UIImagesIcon::isEnabled() const { return object().touch() && object().touch()->isTouchable(); }

void UIImagesIcon::isEnabled(bool on) {
    if (!object().touch() || isEnabled() == on) return;
    touchable(on);
    UpdateImage();
}
