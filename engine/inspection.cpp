#include "inspection.h"

#include <optional>
#include <set>
#include <tuple>

#include "log.h"
#include "widgets.h"

namespace {
struct Seen {
    std::set<std::string> faults, pictures;
    std::set<std::tuple<std::string, float, float, int>, std::less<>> texts;  // with the size of their box and font
};
std::optional<Seen> seen;

void check(const Label& label) {
    const vec2 box = label.size();
    const int letters = label.fontSize();
    if (label.text().empty() || seen->texts.contains(std::tie(label.text(), box.x, box.y, letters))) return;
    seen->texts.emplace(label.text(), box.x, box.y, letters);
    if (label.text().find("<v>") != std::string::npos)
        Inspection::report(
            fmt::format("\"{}\" on {} still contains the placeholder <v>", label.text(), label.object().path()));
    if (!Inspection::fits(label))
        Inspection::report(
            fmt::format("\"{}\" does not fit the {}x{} of {}", label.text(), box.x, box.y, label.object().path()));
}

void check(const Picture& picture) {
    if (!picture.name().empty() && seen->pictures.insert(picture.name()).second && !Inspection::hasArt(picture))
        Inspection::report(fmt::format("there is no art for {}, on {}", picture.name(), picture.object().path()));
}
}

void Inspection::start() { seen.emplace(); }
void Inspection::stop() { seen.reset(); }
bool Inspection::enabled() { return seen.has_value(); }

void Inspection::checkTree(const Object& tree) {
    if (!seen || tree.isDestroyed() || !tree.shown()) return;
    for (auto& component : tree.components())
        if (auto* label = as<Label>(*component))
            check(*label);
        else if (auto* picture = as<Picture>(*component))
            check(*picture);
    for (auto& child : tree.children()) checkTree(*child);
}

void Inspection::report(const std::string& fault) {
    if (seen && seen->faults.insert(fault).second) Log::warning("{}", fault);
}
