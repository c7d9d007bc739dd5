#include "protocol/types.h"
#include "protocol/errors.h"
#include "protocol/packet.h"

#include <gtest/gtest.h>

using namespace ServerNet::Protocol::Tcp;

TEST(Names, areKnownForPacketsAndErrors) {
    EXPECT_EQ(nameOf(packetOf<C2G_DUNGEON_ENTER_REQ>), "C2G_DUNGEON_ENTER_REQ");
    EXPECT_EQ(nameOf(PACKET{0x0984}), "2436");
    EXPECT_EQ(nameOf(ERR_CODE{0x220A}), "ERR_PLAY_EVENT_END");
    EXPECT_EQ(nameOf(ERR_CODE{10}), "10");
}

// The code that waits for responses relies on this.
TEST(Names, responseIdsFollowRequestIds) {
    std::map<std::string, int> ids;
#define MESSAGE(name, id) ids[#name] = id;
#define ID MESSAGE
#include "protocol/packets.inc"
    for (const auto& [name, id] : ids) {
        const auto answer = name.ends_with("_REQ") ? ids.find(name.substr(0, name.size() - 3) + "ACK") : ids.end();
        EXPECT_TRUE(answer == ids.end() || answer->second == id + 1) << name;
    }
}

TEST(DateTime, convertsToCalendarDates) {
    using namespace std::chrono_literals;
    const DateTime time(2024, 2, 28, 9, 30);
    EXPECT_EQ((time + 24h).date(), 2024y / 2 / 29);
    EXPECT_EQ(time.timeOfDay().minutes(), 30min);
    EXPECT_EQ(time.weekday(), std::chrono::Wednesday);
    EXPECT_EQ(time - DateTime(2024, 2, 28), 570min);
    EXPECT_EQ(DateTime().date(), std::chrono::year(1) / 1 / 1);
    EXPECT_EQ(DateTime(DateTime::last).date(), 9999y / 12 / 31);
}
