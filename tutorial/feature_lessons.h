#pragma once
#include "engine/singleton.h"

namespace Common {
// Their names are part of what this device keeps.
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

// Explains a feature on its own screen, until this player has seen it. Two come by themselves: with the workshop of the
// siege, and with that of skill books.
class CTutorialManager : public CSingleton<CTutorialManager> {
public:
    using eTutorialNavi = Common::eTutorialNavi;

    eTutorialNavi TutorialNavi = eTutorialNavi::None;  // the one started last
    void StartTutorial(eTutorialNavi Type);            // None and Tutorial_End end it

    bool ChackPlayed(eTutorialNavi Type) const;
    void SaveTutorialPlay(eTutorialNavi Type);
    void ResetTutorialPlay(eTutorialNavi Type);
    void skipWindows();  // those two count as played

    static eTutorialNavi named(const std::string& name);  // None: there is none
    static const char* nameOf(eTutorialNavi Type);
};
