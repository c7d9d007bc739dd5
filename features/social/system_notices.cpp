#include "engine/clock.h"
#include "engine/tween.h"
#include "features/social/chat_manager.h"
#include "ui/window_manager.h"

namespace {
// Moves a notice to the left, and hides it at the end.
class CChatMoveSpeed : public Component {
public:
    float MemMoveSpeed = 0.5f;  // world units per second

    void StartAni(float from, float to) {
        MemEndPosX = to;
        object().place(from, 0);
        show();
    }

private:
    float MemEndPosX = 0;

    void update() override {
        object().worldPlace(object().worldPlace() - vec3(MemMoveSpeed * Clock::realDt(), 0, 0));
        if (object().place().x < MemEndPosX) show(false);
    }
};
const ComponentClass<CChatMoveSpeed> known{"CChatMoveSpeed"};

// Returns the notice at this path; null: it is still in use.
Object* findIdle(const std::string& path) {
    auto* anchor = INGUIWinMgr::singletonAnchor();
    auto* notice = anchor ? anchor->child("SystemNotice/" + path) : nullptr;
    return notice && !notice->shown() ? notice : nullptr;
}

Label& write(Object& notice, const std::string& text, int fontSize) {
    auto& label = *notice.find<Label>();
    label.text(text);
    label.fontSize(std::max(fontSize, 1));
    return label;
}

// The notice fades in, stays, and fades out.
void Type1StartAni(Object& notice, const std::string& text, int fontSize) {
    constexpr float fade = 0.7f, stay = 2.5f;
    write(notice, text, fontSize);
    notice.alpha(0);
    notice.show();
    tween(notice).fade(1, fade).real().then(
        [&notice] { tween(notice).fade(0, fade).after(stay).real().then([&notice] { notice.show(false); }); });
}

// The notice moves from beyond the right edge of the band to beyond the left one.
void Type2StartAni(Object& notice, const std::string& text, int fontSize) {
    auto& label = write(notice, text, fontSize);
    label.size(0, 0);
    label.object().size(glm::ceil(label.textSize()) + vec2(48, 12));
    const float distance = (notice.parent()->size().x + label.size().x) / 2;
    notice.get<CChatMoveSpeed>()->StartAni(distance, -distance);
}
}

void CChatManager::Chack() {
    const auto next = [](std::deque<Notice>& queue, const char* path, auto start) {
        auto* notice = queue.empty() ? nullptr : findIdle(path);
        if (!notice) return;
        start(*notice, queue.front().text, queue.front().fontSize);
        queue.pop_front();
    };
    next(SystemString, "Type0", Type1StartAni);
    next(MoveString, "Type1/Panel/Tween", Type2StartAni);
}
