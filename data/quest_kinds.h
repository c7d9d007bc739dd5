#pragma once
#include "data/quest_tables.h"

// How far a quest has come, as the server tells it.
enum class eQuestState : std::int8_t { None, InProgress, SatisfyCondition, RewardComplete };

enum class eQuestRewardType { None, Gold, Honor, Carat, Exp, Key, Item1, Item2, MailReward };

// A quest of any kind in the form of a story's, with what finishes it. Its id is 0 where no table has it.
QuestData questOfAnyKind(std::uint32_t id);

// Equipment and books need a place in the bag.
bool takesRoom(const QuestReward& reward);
