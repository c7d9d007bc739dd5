// Packs the files of the stand-in web server, and pictures that the game reads as separate files instead of from a
// bundle: content/web/* and content/textures/* are copied as they are. A layout named <picture>.png.txt is drawn into
// that picture, at the layout's size.
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/layout.h"
#include "engine/screen.h"
#include "engine/world.h"
#include "tools/pack/pack.h"

namespace {
void draw(const path& file, const path& picture) {
    const auto layout = Layout::read(file.stem().string(), readFile(file));
    for (auto& fault : layout.faults) reportError(file, fault.line, fault.reason);
    const glm::ivec2 size = layout.object->size();
    if (size.x < 1 || size.y < 1)
        return reportError(file, 1,
                           "the layout needs the size of the picture in its first line, such as \". 778x640\"");

    Screen::open({.window = false, .width = size.x, .height = size.y});
    auto& camera = World::create("Camera").add<Camera>();
    camera.size = size.y / 2.f;
    layout.object->copy(camera.object());
    World::step(0);
    Screen::draw();
    Screen::saveScreenshot(picture);
    World::reset();
    Screen::close();
}

void packFolder(const path& from, const path& to) {
    if (!exists(from)) return;
    remove_all(to);
    create_directories(to);
    for (auto& file : files(from))
        if (file.stem().extension() == ".png")
            draw(file, to / file.stem());
        else
            copy_file(file, to / file.filename());
}
}

void packWeb(const path& source, const path& target) {
    Assets::setFolders(target, target);  // with the look that was just packed
    packFolder(source / "web", target / "web");
    packFolder(source / "textures", target / "Textures");
}
