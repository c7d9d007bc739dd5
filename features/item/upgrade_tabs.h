#pragma once

// Response handlers use these values to say what the server has done.
// The window "NGUIItemUpgrade" is opened with such a value too, but uses it as the number of a tab: 0 to 2 strengthen
// weapons, armour and accessories, 3 promotes. So CraftSkillBook opens the tab for promotions, and Promotion that for
// armour.
enum class eItemUpgradeTab { Strengthen, Promotion, CombinationMat, CraftSkillBook, MAX };
