#include "tutorial/sheet.h"

#include "app/news.h"
#include "engine/log.h"
#include "tutorial/played_lesson.h"
#include "ui/window_manager.h"

namespace {
const Listener sceneEnds{News::sceneLeft, [] { lessons().stop(); }};
const Listener linkEnds{News::connectionLost, [] { lessons().stop(); }};
const Listener oneRuns{News::doesTutorialRun, [](bool& runs) { runs |= lessons().blocksInput(); }};
}

bool CLessons::play(const std::string& sheet, By by, Ended onEnd, int from, const std::vector<int>& talks) {
    if (isRunning() && by == By::itself) return false;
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
    startedBy = by;
    ended = std::move(onEnd);
    played = lesson;
    lesson->add<PlayedLesson>().begin(*steps, from, talks);
    return true;
}

void CLessons::stop() {
    if (isRunning()) finish(false);
}

void CLessons::skip() {
    if (isRunning()) finish(startedBy == By::itself);
}

void CLessons::finish(bool done) {
    const auto lesson = std::exchange(played, {});
    if (lesson) lesson->destroy();
    MemSheet.clear();
    MemDone = done;
    if (const auto callback = std::exchange(ended, {})) callback(done);
}

bool CLessons::blocksInput() const { return played && !played->get<PlayedLesson>()->playerLeft(); }
int CLessons::line() const { return played ? played->get<PlayedLesson>()->line() : 0; }
Object* CLessons::tapTarget() const { return played ? played->get<PlayedLesson>()->tapTarget() : nullptr; }
