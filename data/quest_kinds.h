#pragma once
#include "data/quest_tables.h"

// The state of a quest, as the server sends it.
enum class eQuestState : std::int8_t { None, InProgress, SatisfyCondition, RewardComplete };

enum class eQuestRewardType { None, Gold, Honor, Carat, Exp, Key, Item1, Item2, MailReward };

// Returns a quest of any kind in the form of a story quest, with m_Complete filled in. Its id is 0 if there is no such
// quest.
QuestData questOfAnyKind(std::uint32_t id);

// Whether a reward takes up a slot of the item inventory, as equipment and skill books do.
bool usesInventorySlot(const QuestReward& reward);
