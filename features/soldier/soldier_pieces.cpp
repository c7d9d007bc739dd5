#include "features/soldier/soldier_pieces.h"

#include "data/tables.h"
#include "ui/other_converter.h"

std::string numberOrEmpty(double value) {
    const auto whole = std::llround(value);
    return whole ? grouped(whole) : "";
}

void turnFlat(Object& figure, float degrees) {
    const float size = figure.scale().y;
    figure.scale({std::copysign(size, std::cos(glm::radians(degrees))), size, size});
}

void StarRow::set(const MercenaryBase& kind) {
    const bool awakened = kind.MemRank == 7;
    const auto share = [&](std::uint32_t rank) { return awakened ? 1 : std::min(static_cast<float>(rank) / 6, 1.f); };
    MemRank->name(awakened ? "Common_Star6Plus" : "Common_Star6");
    MemRank->fill(share(kind.MemRank));
    MemRankBg->fill(share(kind.MemMaxRank));
}

void ResultLine::set(std::string_view now) {
    value->text(now);
    valueUp->text("");
}

void ResultLine::set(std::string_view before, std::string_view after, bool better) {
    value->text(before, " ▶");
    valueUp->text(after);
    valueUp->tint(Colour::hex(better ? 0x2C6B41 : 0x413732));
}

void SkillIcon::set(const auto* skill, std::function<std::string()> description) {
    for (auto& tipOfLastTime : info->children()) tipOfLastTime->destroy();
    show(skill);
    if (!skill) return;
    icon->cell(skill->SkillIcon);
    onClick([=, this](Object& touched) {
        if (tip)
            tip->OpenToolTip(arrow, &touched, skill->SkillName.localized(), description());
        else
            CGUIToolTip_New(description(), *info).standOnParent();
    });
}

void SkillIcon::useTooltip(CGUIToolTip& tooltip, Common::eToolTipArrowType side) {
    tip = &tooltip;
    arrow = side;
}

void SkillIcon::setActive(std::uint32_t code, std::uint32_t rank) {
    set(tables().GetActSkillData(code), [=] { return COtherConverter::GetActSkillInfo(code, rank); });
}

void SkillIcon::setPassive(std::uint32_t code) {
    set(tables().GetPasSkillData(code), [=] { return COtherConverter::GetPasSkillInfo(code); });
}

void SkillRow::useTooltip(CGUIToolTip& tip, const std::array<Common::eToolTipArrowType, 3>& arrows) {
    MemActiveSkill[0].useTooltip(tip, arrows[0]);
    MemActiveSkill[1].useTooltip(tip, arrows[1]);
    MemPassiveSkill[0].useTooltip(tip, arrows[2]);
}

void SkillRow::set(const MercenaryBase& kind) {
    for (int i = 0; i < MemActiveSkill.size(); ++i) MemActiveSkill[i].setActive(kind.MemActiveSkill[i], kind.MemRank);
    MemPassiveSkill[0].setPassive(kind.MemPassiveSkill);
    MemPassiveSkill[1].show(false);
    none->show(!MemActiveSkill[0].shown() && !MemActiveSkill[1].shown() && !MemPassiveSkill[0].shown());
}
