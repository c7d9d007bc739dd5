#pragma once

class CBattleChr;

// Announces the skill that the caster is about to use, sometimes with a cut-in or a large scene. Then starts the skill.
void presentSkill(CBattleChr& caster);
