#include "ui/drop_box.h"

namespace {
std::string choiceAt(int choice) { return fmt::format("Btn_{}", choice + 1); }
}

void DropBox::Init(std::function<void(int)> tapped) {
    onClick([this] { drop(!list->shown()); });
    back->onClick([this] { drop(false); });
    for (int choice = 0; auto* button = list->child(choiceAt(choice)); ++choice)
        button->onClick([=, this] {
            choose(choice);
            tapped(choice);
        });
}

void DropBox::choose(int choice) {
    chosen = choice;
    drop(false);
}

void DropBox::drop(bool open) {
    list->show(open);
    const Ref<Label> words = at("Btn/" + choiceAt(chosen) + "/Label");
    title->text(words->text(), open ? arrows.open : arrows.shut);
}
