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

void prepare();                 // makes the talk window known to the scene
bool tell(const Lines& lines);  // false: no talk begins
bool running();
}
