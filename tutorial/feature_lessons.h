#pragma once
#include "engine/singleton.h"

namespace Common {
// The features that have a lesson. Whether a player has completed it is stored on the device under its name.
enum class eTutorialNavi {
    None,
    Tutorial_ArenaDefense,
    Tutorial_SiegeDefense,
    Tutorial_FactoryInfo,
    Tutorial_SiegeEnchant,
    Tutorial_DailyDungeon,
    Tutorial_HellDungeon,
    Tutorial_SkillBookCraft,
    Tutorial_Panther,
    Tutorial_SiegeUpgrade,
    Tutorial_DesintyTower,
    Tutorial_Guild,
    Tutorial_Area2,
    Tutorial_VevuveTower,
    Tutorial_End
};
}

// Each lesson explains a feature on its own screen, until this player has completed it. Two start by themselves, when
// the workshop for siege engines or the one for skill books opens.
class CTutorialManager : public CSingleton<CTutorialManager> {
public:
    using eTutorialNavi = Common::eTutorialNavi;

    eTutorialNavi TutorialNavi = eTutorialNavi::None;  // the lesson that was started last
    void StartTutorial(eTutorialNavi Type);            // None and Tutorial_End stop the running lesson

    bool ChackPlayed(eTutorialNavi Type) const;
    void SaveTutorialPlay(eTutorialNavi Type);
    void ResetTutorialPlay(eTutorialNavi Type);
    void completeWindowLessons();  // marks the two lessons that start by themselves as completed

    static eTutorialNavi named(const std::string& name);  // None if there is no such lesson
    static const char* nameOf(eTutorialNavi Type);
};
