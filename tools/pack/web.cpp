// What the stand-in web server hands out: content/web/* lies in the folder "web" as it is, but for a layout named
// <picture>.png.txt, which is drawn into that picture at its own size.
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/layout.h"
#include "engine/screen.h"
#include "engine/world.h"
#include "tools/pack/pack.h"

namespace {
void draw(const path& file, const path& picture) {
    const auto layout = Layout::read(file.stem().string(), readFile(file));
    for (auto& fault : layout.faults) complain(file, fault.line, fault.reason);
    const glm::ivec2 size = layout.object->size();
    if (size.x < 1 || size.y < 1) return complain(file, 1, "a picture needs a size");

    Screen::open({.window = false, .width = size.x, .height = size.y});
    auto& camera = World::create("Camera").add<Camera>();
    camera.size = size.y / 2.f;
    layout.object->copy(camera.object());
    World::step(0);
    Screen::draw();
    Screen::shot(picture);
    World::reset();
    Screen::close();
}
}

void packWeb(const path& source, const path& target) {
    if (!exists(source / "web")) return;
    Assets::folders(target, target);  // the look, as it was just packed
    remove_all(target / "web");
    create_directories(target / "web");
    for (const path& file : std::filesystem::directory_iterator(source / "web"))
        if (file.stem().extension() == ".png")
            draw(file, target / "web" / file.stem());
        else
            copy_file(file, target / "web" / file.filename());
}
