#pragma once

// "NGUIItemUpgrade" is opened with one of these, and takes its value as the number of a tab: 0 to 2 strengthen weapons,
// armour and accessories, 3 promotes. Response handlers pass one to say what the server has done.
enum class eItemUpgradeTab { Strengthen, Promotion, CombinationMat, CraftSkillBook, MAX };
