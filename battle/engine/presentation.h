#pragma once

class CBattleChr;

// Presents a skill that has been decided, some with a cut-in or a large scene, and then starts it.
void presentSkill(CBattleChr& caster);
