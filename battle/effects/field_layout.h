#pragma once
#include <array>

#include "engine/singleton.h"
#include "engine/widgets.h"

// The places of both sides on the field. `team` is 0 for the allies and 1 for the enemies; `position` is row * 3 +
// column, or from 9 on a siege weapon. A place that the scene lacks is logged, and an object outside the scene is
// returned instead.
class FieldLayout {
public:
    using Selection = std::array<int, 9>;  // by position; -1: not hit, 0: helped, 1: attacked

    virtual ~FieldLayout();
    static FieldLayout& current();  // the layout whose Init was called last
    void Init();                    // called at the start of each battle

    Ref<Object> MemFormation;  // root of all places
    std::vector<Ref<Object>> MemTargetingObjs;

    virtual Object& anchor(int team, int position) const = 0;  // parent of the wrapper of the figure on this place
    // The point where a figure enters the field, before it walks to its place.
    virtual vec3 entry(int team, int position) const { return anchor(team, position).worldPlace(); }
    virtual Object& centre(int team, int row) const = 0;  // the middle of a row
    Object& area(int team) const { return part(team, team ? "Area_Enemy" : "Area_Alliance"); }
    Object& range(int team) const { return part(team, "Cen"); }  // where casters of this side step forward to
    virtual bool large() const { return true; }  // a siege or a raid, for which effects have their own values

    // Marks the places of one side that an action hits: in red if it attacks them, in blue if it helps them. Unless
    // `area` is 100, the other places are marked faintly: in red if `area` is 1, otherwise in blue.
    void CreateTargeting(const Selection& select, int area, int team);
    void DelTargeting();

protected:
    virtual void find() = 0;  // finds MemFormation and the other parts of the layout in the scene
    virtual const Object* marker(bool covered) const;
    virtual Colour markerColour(bool attacked) const;
    virtual float markerSize(int /*team*/) const { return 1; }
    Object& part(const std::string& path) const;
    Object& part(int team, const std::string& path) const { return part((team ? "Enemy/" : "Ally/") + path); }
};

// Three rows on each side, which move along the map from wave to wave (content/include/formation_setting.txt).
class CBattleFormation : public FieldLayout, public CSingleton<CBattleFormation> {
public:
    static constexpr float MemMoveTime = 3;    // seconds from one wave to the next
    static constexpr float MemMoveLen = 0.8f;  // unit of the following positions
    // X of the allies before the first wave and in each wave.
    static constexpr float MemWaveFormAlly[] = {0, -23.15f, -46.3f, -69.45f};
    static constexpr float MemWaveCamera[] = {4.63f, 9.26f, 13.89f};
    std::array<Ref<Object>, 2> MemAlly, MemEnemy;  // the places of each side, and those where it enters
    Ref<Object> MemEfcCenter;

    void SetWavePosition(int wave);  // from 0; the allies stay where they are, and then walk to their new places

    Object& anchor(int team, int position) const override { return part(team, slot(position)); }
    vec3 entry(int team, int position) const override;
    Object& centre(int team, int row) const override { return part(team, "Cen" + std::to_string(row + 1)); }
    bool large() const override { return false; }

private:
    static std::string slot(int position) { return fmt::format("{}/{}", position / 3 + 1, position + 1); }
    void find() override;
};

// Nine places against one boss.
class CRaidFormation : public FieldLayout, public CSingleton<CRaidFormation> {
public:
    Ref<Object> MemEndLight;

    Object& anchor(int team, int position) const override {
        return part(team, std::to_string(team ? 1 : position + 1));
    }
    Object& centre(int team, int) const override { return range(team); }

private:
    void find() override;
    const Object* marker(bool covered) const override;
    Colour markerColour(bool attacked) const override;
    float markerSize(int team) const override { return team ? 3 : 1; }  // the boss needs a larger marker
};
