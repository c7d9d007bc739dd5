#pragma once

// What "NGUIItemUpgrade" is opened with.
enum class eItemUpgradeTab { Strengthen, Promotion, CombinationMat, CraftSkillBook, MAX };
