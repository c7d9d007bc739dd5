// A story in pictures, told during a lesson. "+Do=picture,2" shows page 2, and "+Do=picture,0" ends it.
#include "data/tables.h"
#include "engine/assets.h"
#include "engine/clock.h"
#include "engine/number.h"
#include "engine/touch.h"
#include "tutorial/sheet.h"
#include "ui/window_manager.h"

namespace {
// Turns the page after a minute, if the player doesn't.
class PictureStory : public Component {
    void update() override {
        if (!lessons().isRunning()) return object().destroy();
        shownFor += Clock::dt();
        auto* next = shownFor >= 60 ? lessons().tapTarget() : nullptr;
        if (next) Touch::tap(*next);
    }
    float shownFor = 0;
};
Ref<Object> currentStory;

void CreateWebToonText(Object& picture, int page) {
    const auto* caption = Assets::builtin<Object>("Prefab/WebToonText");
    for (const auto* row : tables().MemWebToonData.group(page)) {
        auto& made = caption->copy(picture);
        made.place(static_cast<float>(row->Pos[0]), static_cast<float>(row->Pos[1]));
        auto& text = *made.child("Label")->get<Label>();
        text.showText(row->TextNum);
        if (row->LineUp >= 1 && row->LineUp <= 3) text.align(static_cast<Align>(row->LineUp - 1));
    }
}

void showPage(const std::string& number) {
    const int page = parseNumber<int>(number).value_or(0);
    if (currentStory) currentStory->destroy();
    currentStory = page ? INGUIWinMgr::GetAnchorObject("tutorial_area2", 1) : nullptr;  // below the lesson's cover
    if (!currentStory) return;
    currentStory->add<PictureStory>();
    for (auto& picture : currentStory->children()) {
        picture->show(picture->name() == "Page" + number);
        if (picture->visible()) CreateWebToonText(*picture, page);
    }
}
const LessonAction picture{"picture", showPage};
// "+Do=map,1306010" opens the story's map at this stage.
const LessonAction map{"map", [](const std::string& stage) {
                           windows().OpenWindow("CGUINormalDungoen", parseNumber<std::uint32_t>(stage).value_or(0));
                       }};
}
