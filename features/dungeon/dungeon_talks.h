#pragma once
#include "data/quest_tables.h"

namespace Common {
enum class eDnuTalkType { FirstWave, BossWave };
}

// What is said in the chosen stage.
namespace DungeonTalks {
using Lines = std::vector<QuestTalkDirect>;
Lines ofQuest(int wave, bool isBattleEnd);  // of the first accepted quest that leads there: before a wave, or after it
Lines ofStage(Common::eDnuTalkType type);   // none once it has been cleared

bool DunTalk(int wave, bool isBattleEnd);  // true: a quest's talk has begun
void StartTalk(Common::eDnuTalkType type);
}
