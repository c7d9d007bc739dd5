#include "features/ranking/record_list.h"

#include "data/text_marks.h"

void RecordBar::set(int leader, int level, std::string_view name) {
    MemIcon.set(Reward::soldier(leader));
    MemName->text(playerTitle(level, name));
}

void RecordBar::setResult(bool won, std::optional<int> rankChange) {
    MemWin.show(won);
    MemLose.show(!won);
    for (auto* mark : {&MemWin, &MemLose}) {
        mark->MemRankValue->show(rankChange.has_value());
        mark->MemRankValue->text(rankChange.value_or(0));
    }
}

void RecordList::Init() {
    closeOn(at("Body/Btn_X"));
    MemScroll.Init(0, [this](RecordBar& row, int index) {
        fill(row, index);
        row.onClick([this, index] { OpenInfoDelegate(index); });
    });
}
