#pragma once
#include <array>

#include "engine/singleton.h"
#include "engine/widgets.h"

// Where the two sides stand on the field. A team is 0 for the allies and 1 for the enemies; a position is
// row * 3 + column, and from 9 on a siege's weapon. What the scene lacks is logged, and stands nowhere.
class FieldLayout {
public:
    using Selection = std::array<int, 9>;  // by position. -1: out of reach; 1: highlighted

    virtual ~FieldLayout();
    static FieldLayout& now();  // the one whose Init ran last
    void Init();                // at the start of each battle

    Ref<Object> MemFormation;  // the root of it all
    std::vector<Ref<Object>> MemTargetingObjs;

    virtual Object& anchor(int team, int position) const = 0;  // a figure's wrapper hangs from it
    virtual vec3 entry(int team, int position) const {
        return anchor(team, position).worldPlace();
    }  // it walks in from
    virtual Object& centre(int team, int row) const = 0;
    Object& area(int team) const { return part(team, team ? "Area_Enemy" : "Area_Alliance"); }
    Object& range(int team) const { return part(team, "Cen"); }  // where that side's casters step forward to
    virtual bool large() const { return true; }  // a siege or a raid: its effects have rows of their own

    // Marks the places of one side. Area 100: only those in reach; 1: the others are highlighted too.
    void CreateTargeting(const Selection& select, int area, int tarPos);
    void DelTargeting();

protected:
    virtual void find() = 0;  // MemFormation, and what else the layout needs of the scene
    virtual const Object* marker(bool covered) const;
    virtual Colour markerColour(bool highlighted) const;
    virtual float markerSize(int /*team*/) const { return 1; }
    Object& part(const std::string& path) const;
    Object& part(int team, const std::string& path) const { return part((team ? "Enemy/" : "Ally/") + path); }
};

// Three rows a side, which move on along the map from wave to wave (content/include/formation_setting.txt).
class CBattleFormation : public FieldLayout, public CSingleton<CBattleFormation> {
public:
    static constexpr float MemMoveTime = 3;                                    // seconds from one wave to the next
    static constexpr float MemMoveLen = 0.8f;                                  // how far apart the waves stand
    static constexpr float MemWaveFormAlly[] = {0, -23.15f, -46.3f, -69.45f};  // in move lengths
    static constexpr float MemWaveCamera[] = {4.63f, 9.26f, 13.89f};
    std::array<Ref<Object>, 2> MemAlly, MemEnemy;  // the group, and the one that it walks in from
    Ref<Object> MemEfcCenter;

    void SetWavePosition(int wave);  // from 0. The allies stay where they are, to walk to their new places.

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
    Colour markerColour(bool highlighted) const override;
    float markerSize(int team) const override { return team ? 3 : 1; }  // in soldiers' places
};
