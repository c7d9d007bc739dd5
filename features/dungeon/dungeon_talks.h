#pragma once
#include "data/quest_tables.h"

namespace Common {
enum class eDnuTalkType { FirstWave, BossWave };
}

// The dialogues of the selected stage.
namespace DungeonTalks {
using Lines = std::vector<QuestTalkDirect>;
// Returns the lines that the first accepted quest for this stage has before a wave or, with `isBattleEnd`, after it.
// Wave 0 is the start of the battle.
Lines questLines(int wave, bool isBattleEnd);
// Returns the lines of the stage itself; empty if it has been cleared before.
Lines stageLines(Common::eDnuTalkType type);

bool DunTalk(int wave, bool isBattleEnd);  // starts the quest's dialogue; false: none has started
void StartTalk(Common::eDnuTalkType type);
}
