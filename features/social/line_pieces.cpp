#include "features/social/line_pieces.h"

#include <cmath>

#include "data/tables.h"
#include "features/soldier/look_at.h"

void ChatLine::write(Label& label, const std::string& text, float width) {
    constexpr float margin = 2;
    label.size(width, label.size().y);
    label.text(text);
    label.text(label.cutAt(width - margin));
    label.size(std::ceil(label.textSize().x) + margin, label.size().y);
}

float ChatLine::lineUp(std::initializer_list<Object*> parts, float left, float gap) {
    for (auto* part : parts) {
        part->place(left + part->size().x / 2, part->place().y);
        left += part->size().x + gap;
    }
    return left - gap;
}

Click ChatLine::lookAtGain(const CChatData& line) {
    const auto* item = line.isSoldier ? nullptr : tables().GetBaseItem(line.MemCode);
    if (line.isSoldier)
        LookAt::soldierKind(line.MemCode);
    else if (item && !item->IsSkillBook())
        LookAt::itemKind(line.MemCode);
    else
        return Click::Ignored;
    return Click::Done;
}
