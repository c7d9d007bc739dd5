#include "features/dungeon/dungeon_talks.h"

#include "battle/dungeon_run.h"
#include "battle/engine/battle_manager.h"
#include "data/tables.h"
#include "engine/log.h"
#include "features/quest/quest_direct.h"
#include "features/quest/quest_manager.h"
#include "player/player_manager.h"

namespace DungeonTalks {
namespace {
constexpr std::size_t maxLines = 101;

std::uint32_t stage() { return dungeonRun().SelectDungeon; }

QuestTalkDirect lineOf(const CDungeonDialogue& row, std::uint32_t id, std::uint32_t next) {
    return {id, row.TexName, row.PositionType, next, row.NpcName, row.TalkText};
}

const QuestData* questOfStage() {
    for (auto& [id, state] : quests().m_AcceptQuestState)
        if (auto* quest = tables().MemDungeonQuestData.find(id); quest && stage() && quest->m_DungoenID == stage())
            return quest;
    return nullptr;
}

// While battles repeat automatically, dialogues are skipped: they would wait for a player who may be away.
bool play(const Lines& lines) { return !battle().MemMecro && CNGUIQuestDirect::play(lines); }
}

Lines questLines(int wave, bool isBattleEnd) {
    const auto* quest = questOfStage();
    if (!quest || wave < 0 || wave >= std::ssize(quest->WaveStart)) return {};
    const auto& rows = tables().MemDungeonDialogueData[0];
    Lines lines;
    for (auto* row = rows.find((isBattleEnd ? quest->WaveEnd : quest->WaveStart)[wave]); row;
         row = row->Order > 0 ? rows.find(row->Order) : nullptr) {
        if (lines.size() == maxLines) {
            Log::error("OVER DUNTALK NUM: the dialogue of quest {} has more than {} lines, the rest is left out",
                       quest->m_ID, maxLines);
            return lines;
        }
        lines.push_back(lineOf(*row, row->DungeonID, row->Order));
    }
    return lines;
}

Lines stageLines(Common::eDnuTalkType type) {
    if (player().MemClearDungoenData.contains(stage())) return {};
    const auto rows = tables().MemDungeonDialogueData[static_cast<int>(type)].group(stage());
    Lines lines;
    for (auto* row : rows)
        lines.push_back(lineOf(*row, row->Order + 1, row->Order + 1 < std::ssize(rows) ? row->Order + 2 : 0));
    return lines;
}

bool DunTalk(int wave, bool isBattleEnd) { return play(questLines(wave, isBattleEnd)); }
void StartTalk(Common::eDnuTalkType type) { play(stageLines(type)); }
}
