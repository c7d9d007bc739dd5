#pragma once
// All messages between game and server, by feature. Each member is a field, numbered by its position or by the record's
// `numbers`. A name ends in _REQ for a request, in _ACK for a response, and in _ACK or _NTF for a message that the
// server sends by itself. Fields named `Check` have no meaning, unless their comment says so.
#include "records/account.h"
#include "records/arena_chat.h"
#include "records/cheat.h"
#include "records/cheat_events.h"
#include "records/core.h"
#include "records/crusade.h"
#include "records/dungeon.h"
#include "records/friend.h"
#include "records/guild.h"
#include "records/guild_battle.h"
#include "records/guild_town.h"
#include "records/letters.h"
#include "records/offers.h"
#include "records/play_event.h"
#include "records/player_state.h"
#include "records/raid.h"
#include "records/referral.h"
#include "records/shop_quest_mail.h"
#include "records/siege.h"
#include "records/siege_ranking.h"
#include "records/soldier_board.h"
#include "records/soldier_item.h"
#include "records/temple.h"
#include "records/user_data.h"
#include "records/user_parts.h"
#include "records/vevuve_tower.h"

// The game uses these names without their namespace.
using namespace ServerNet::Protocol::Tcp;
