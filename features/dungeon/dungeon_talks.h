#pragma once
#include "data/quest_tables.h"

namespace Common {
enum class eDnuTalkType { FirstWave, BossWave };
}

// The dialogues of the selected stage.
namespace DungeonTalks {
using Lines = std::vector<QuestTalkDirect>;
Lines questLines(int wave, bool isBattleEnd);  // of the first accepted quest for this stage, before or after a wave
Lines stageLines(Common::eDnuTalkType type);   // of the stage itself; empty if it has been cleared before

bool DunTalk(int wave, bool isBattleEnd);  // starts the quest's dialogue; false: none has started
void StartTalk(Common::eDnuTalkType type);
}
