#include "features/lobby/key_counter.h"

#include "data/tables.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"

KeyCounter::KeyCounter(Object& slot)
    : MemText(Ref(slot.child("Text"))),
      MemTimeTxt(Ref(slot.child("Time_Text"))),
      MemPlusTxt(Ref(slot.child("Key_Text"))) {}

void KeyCounter::showKeys() {
    if (!MemText) return;
    const auto timer = COtherConverter::GetInst().GetKeyTimeText();  // comes first, since it updates the number of keys
    const int keys = player().KeyValue;
    const auto maximum = tables().GetVipOtherData(Common::eVipContents::eKeyMax);
    show(keys, maximum ? maximum->Value : keys, timer);
}

void KeyCounter::showSiegeKeys() {
    if (!MemText) return;
    const auto timer = COtherConverter::GetInst().GetSiegeKeyTimeText();
    const int keys = player().SiegeKeyValue;
    show(keys, COtherConverter::GetInst().SiegeKeyMaxValue(), timer);
}

void KeyCounter::show(int keys, int maximum, const std::string& timer) {
    MemText->text(std::min(keys, maximum), "/", maximum);
    MemTimeTxt->text(keys > maximum ? "" : timer);
    MemPlusTxt->text(keys > maximum ? timer : "");
}
