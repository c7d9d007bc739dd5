#include "protocol/codec.h"

#include "protocol/errors.h"
#include "protocol/packet.h"
#include "protocol/records.h"

#include <gtest/gtest.h>

namespace {

TEST(Protocol, names) {
    EXPECT_EQ(nameOf(packetOf<C2G_DUNGEON_ENTER_REQ>), "C2G_DUNGEON_ENTER_REQ");
    EXPECT_EQ(nameOf(PACKET{0x0984}), "2436");
    EXPECT_EQ(nameOf(ERR_CODE{0x220A}), "ERR_PLAY_EVENT_END");
    EXPECT_EQ(nameOf(ERR_CODE{10}), "10");
}

TEST(Protocol, dates) {
    const DateTime time(2020, 1, 1, 9, 30);
    EXPECT_EQ(DateTime(1970, 1, 1).ticks, DateTime::epoch);
    EXPECT_EQ(time.date(), std::chrono::year(2020) / 1 / 1);
    EXPECT_EQ(time.timeOfDay().minutes(), std::chrono::minutes(30));
    EXPECT_EQ(time + std::chrono::hours(15), DateTime(2020, 1, 2, 0, 30));
    EXPECT_EQ(time - DateTime(2020, 1, 1), std::chrono::minutes(570));
    EXPECT_EQ(DateTime().date(), std::chrono::year(1) / 1 / 1);
}

TEST(Protocol, body) {
    const std::string body = encode(C2G_GUILD_BUILD_REQ{"ab", std::string(), 3});
    EXPECT_EQ(body, std::string("\x0A\x02"
                                "ab\x12\0\x18\x03",
                                8));
    EXPECT_EQ(encode(decode<C2G_GUILD_BUILD_REQ>(body)), body);
}

}
