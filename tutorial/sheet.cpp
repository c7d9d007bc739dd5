#include "tutorial/sheet.h"

#include "app/news.h"
#include "engine/log.h"
#include "tutorial/played_lesson.h"
#include "ui/window_manager.h"

namespace {
const Listener sceneEnds{News::sceneLeft, [] { lessons().stop(); }};
const Listener linkEnds{News::linkIsLost, [] { lessons().stop(); }};
const Listener oneRuns{News::doesTutorialRun, [](bool& one) { one |= lessons().holds(); }};
}

bool CLessons::play(const std::string& sheet, By by, Ended whenOver, int from, const std::vector<int>& talks) {
    if (runs() && by == By::itself) return false;
    stop();
    auto* lesson = INGUIWinMgr::GetAnchorObject("lesson", 0);
    auto* steps = lesson ? INGUIWinMgr::GetAnchorObject(sheet, 0) : nullptr;
    if (!steps) {
        if (lesson) lesson->destroy();
        Log::error("there is no lesson {}", sheet);
        return false;
    }
    steps->moveTo(*lesson);
    MemSheet = sheet;
    begunBy = by;
    ended = std::move(whenOver);
    played = lesson;
    lesson->add<PlayedLesson>().begin(*steps, from, talks);
    return true;
}

void CLessons::stop() {
    if (runs()) over(false);
}

void CLessons::skip() {
    if (runs()) over(begunBy == By::itself);
}

void CLessons::over(bool done) {
    const auto lesson = std::exchange(played, {});
    if (lesson) lesson->destroy();
    MemSheet.clear();
    MemDone = done;
    if (const auto tell = std::exchange(ended, {})) tell(done);
}

bool CLessons::holds() const { return played && !played->get<PlayedLesson>()->strayed(); }
int CLessons::line() const { return played ? played->get<PlayedLesson>()->line() : 0; }
Object* CLessons::awaited() const { return played ? played->get<PlayedLesson>()->awaited() : nullptr; }
