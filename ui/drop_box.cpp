#include "ui/drop_box.h"

namespace {
std::string choiceName(int choice) { return fmt::format("Btn_{}", choice + 1); }
}

void DropBox::Init(std::function<void(int)> tapped) {
    onClick([this] { setOpen(!list->shown()); });
    back->onClick([this] { setOpen(false); });
    for (int choice = 0; auto* button = list->child(choiceName(choice)); ++choice)
        button->onClick([=, this] {
            choose(choice);
            tapped(choice);
        });
}

void DropBox::choose(int choice) {
    chosen = choice;
    setOpen(false);
}

void DropBox::setOpen(bool open) {
    list->show(open);
    const Ref<Label> label = at("Btn/" + choiceName(chosen) + "/Label");
    title->text(label->text(), open ? arrows.open : arrows.shut);
}
