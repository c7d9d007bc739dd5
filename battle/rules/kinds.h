#pragma once

namespace Common {
enum eTeamType { Ally, Enemy };  // also used as an index
inline eTeamType other(eTeamType team) { return team == Ally ? Enemy : Ally; }

enum class eTypeBattleObj { Mercenary, Wall, Castle, Weapon };
// Next: a follow-up attack, not used at present. Count: a counter-attack.
enum class eAttackPage { Normal, Next, Count, Weapon, Skill };
}
