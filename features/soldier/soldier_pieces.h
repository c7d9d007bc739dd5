#pragma once
#include "ui/tool_tip.h"

struct MercenaryBase;

// A stat as text: rounded to a whole number, and empty for 0.
std::string numberOrEmpty(double value);

// Turns a flat figure about its vertical axis: it faces left or right, and is never seen from the side.
void turnFlat(Object& figure, float degrees);

// Layout "include star_row": a soldier's stars, in front of those that it can still gain.
class StarRow : public Piece {
public:
    StarRow(Ref<Object> row) { put(std::move(row)); }
    void set(const MercenaryBase& kind);

private:
    Ref<Picture> MemRank = at("Star_Img");
    Ref<Picture> MemRankBg = at("StarBG_Img");
};

// Layout "include result_line": a value, or the values before and after an upgrade.
struct ResultLine : Piece {
    void set(std::string_view now);
    void set(std::string_view before, std::string_view after, bool better);

private:
    Ref<Label> value = at("Value"), valueUp = at("ValueUp");
};

// Layout "include skill_icon": the icon of a skill, hidden if the tables don't know its code. A tap shows the
// description, in a bubble of its own or, after useTooltip, in that tooltip.
class SkillIcon : public Piece {
public:
    SkillIcon() = default;
    SkillIcon(Ref<Object> icon) { put(std::move(icon)); }
    void setActive(std::uint32_t code, std::uint32_t rank);
    void setPassive(std::uint32_t code);
    void useTooltip(CGUIToolTip& tooltip, Common::eToolTipArrowType side);

private:
    void set(const auto* skill, std::function<std::string()> description);

    CGUIToolTip* tip = nullptr;
    Common::eToolTipArrowType arrow{};
    Ref<Picture> icon = at("Icon");
    Ref<Object> info = at("info");
};

// Layout "include skill_row": a soldier's two active skills and its passive one, under their headings.
class SkillRow : public Piece {
public:
    SkillRow(Ref<Object> row) { put(std::move(row)); }
    void set(const MercenaryBase& kind);  // hides the second passive icon, which is for a skill book
    void useTooltip(CGUIToolTip& tip, const std::array<Common::eToolTipArrowType, 3>& arrows);

    Pieces<SkillIcon, 2> MemActiveSkill = at("Active/Icon{}");
    Pieces<SkillIcon, 2> MemPassiveSkill = at("Passive/Icon{}");

private:
    Ref<Object> none = at("None");
};
