#pragma once
#include "ui/tool_tip.h"

struct MercenaryBase;

// A stat as it is shown: a whole number, and nothing for 0.
std::string wholeOrEmpty(double value);

// Turns a flat figure about its upright axis: it looks one way or the other, and is never seen from the side.
void turnFlat(Object& figure, float degrees);

// "include star_row": a soldier's stars, before those that its family can reach.
class StarRow : public Piece {
public:
    StarRow(Ref<Object> row) { put(std::move(row)); }
    void set(const MercenaryBase& kind);

private:
    Ref<Picture> MemRank = at("Star_Img");
    Ref<Picture> MemRankBg = at("StarBG_Img");
};

// "include result_line": a number that has grown, or one that is new.
struct ResultLine : Piece {
    void set(std::string_view now);
    void set(std::string_view before, std::string_view after, bool better);

private:
    Ref<Label> value = at("Value"), valueUp = at("ValueUp");
};

// "include skill_icon": a skill that explains itself when it is tapped. Hidden for a code that the tables lack.
// It does so in a bubble of its own, or under its name in the tooltip that it is given.
class SkillIcon : public Piece {
public:
    SkillIcon() = default;
    SkillIcon(Ref<Object> icon) { put(std::move(icon)); }
    void setActive(std::uint32_t code, std::uint32_t rank);
    void setPassive(std::uint32_t code);
    void explainIn(CGUIToolTip& tooltip, Common::eToolTipArrowType side);

private:
    void set(const auto* skill, std::function<std::string()> description);

    CGUIToolTip* tip = nullptr;
    Common::eToolTipArrowType arrow{};
    Ref<Picture> icon = at("Icon");
    Ref<Object> info = at("info");
};

// "include skill_row": the two active skills of a soldier and its passive one, under their headings.
class SkillRow : public Piece {
public:
    SkillRow(Ref<Object> row) { put(std::move(row)); }
    void set(const MercenaryBase& kind);  // hides the fourth icon
    void explainIn(CGUIToolTip& tip, const std::array<Common::eToolTipArrowType, 3>& arrows);

    Pieces<SkillIcon, 2> MemActiveSkill = at("Active/Icon{}");
    Pieces<SkillIcon, 2> MemPassiveSkill = at("Passive/Icon{}");

private:
    Ref<Object> none = at("None");
};
