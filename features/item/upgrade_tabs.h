#pragma once

// Response handlers use these values to say what the server has done.
// The window "NGUIItemUpgrade" is opened with one of them, too, but only uses it as the number of a tab: 0 to 2
// strengthen weapons, armour and accessories, 3 promotes. So CraftSkillBook opens the tab for promotions.
enum class eItemUpgradeTab { Strengthen, Promotion, CombinationMat, CraftSkillBook, MAX };
