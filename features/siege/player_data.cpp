// Updates the sieges from the player's data and on a new day.
#include "app/news.h"
#include "data/tables.h"
#include "features/siege/match_data.h"
#include "protocol/records.h"

namespace {
const Listener loaded{News::playerLoaded, [](const C2G_USER_DATA_ACK& data) {
                          auto& siege = sieges();
                          siege.MemEndSiegeTime = data.NextSiegeTime;
                          siege.MemCheckWeek = siege.MemWarfareType != -1
                                                   ? static_cast<std::int8_t>(siege.MemWarfareType)
                                                   : data.CheckWeek;
                          siege.ChackRecord = data.Siege_MatchCount != 0;
                      }};
// When a new season begins, an attack week follows a defence week or the other way round, and the score is reset to
// that of the tier. Both are computed here, since the server sends them only with a later response.
const Listener day{News::dayBegan, [](const C2G_DAILY_CLEAR_INFO_ACK& ack) {
                       auto& siege = sieges();
                       const auto weeks = (ack.NextSiegeTime - siege.MemEndSiegeTime) / std::chrono::weeks(1);
                       const auto* tier = tables().GetSiegeTierData(siege.MemScore, siege.MemRank);
                       if (weeks && tier) siege.MemScore = tier->ResetPoint;
                       if (weeks % 2) siege.MemCheckWeek = !siege.MemCheckWeek;
                       siege.MemEndSiegeTime = ack.NextSiegeTime;
                       siege.MatchAttCount = 0;
                   }};
}
