#pragma once

class CBattleChr;

// Announces a skill that has been decided, with a cut-in or a scene where it deserves one, and then starts it.
void presentSkill(CBattleChr& caster);
