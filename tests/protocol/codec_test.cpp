#include "protocol/codec.h"

#include "protocol/packet.h"
#include "protocol/records.h"
#include "protocol/wire.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <random>

namespace {
std::string bytes(std::string_view hex) {
    std::istringstream in{std::string(hex)};
    std::string body;
    for (unsigned byte; in >> std::hex >> byte;) body += static_cast<char>(byte);
    return body;
}

std::string hex(std::string_view body) {
    std::string text;
    for (const unsigned char byte : body) text += fmt::format("{}{:02X}", text.empty() ? "" : " ", byte);
    return text;
}

struct Encoded {
    std::string expected, body, reencoded;
};

template <class Record>
Encoded encoded(const Record& record, std::string expected) {
    const auto body = encode(record);
    return {std::move(expected), hex(body), hex(encode(decode<Record>(body)))};
}

TEST(Codec, writesTheAgreedBytes) {
    const Encoded table[] = {
        // Numbers: zero is omitted, a negative one takes ten bytes
        encoded(C2G_SERVER_HEARTBEAT_REQ{}, ""),
        encoded(C2G_REWARD_DUNGEON_CLEAR_REQ{1101001, 0, 95, 0, {7, 9}, 2}, "08 C9 99 43 18 5F 28 07 28 09 30 02"),
        encoded(C2G_CHAT_CHANNEL_SETTING_REQ{-1}, "08 FF FF FF FF FF FF FF FF FF 01"),
        encoded(C2G_MILEAGE_BUY_ACK{.SoldierData = {.soldier_pk = 5, .transcend = -1}},
                "12 0D 08 05 28 FF FF FF FF FF FF FF FF FF 01"),
        encoded(C2G_CLIENT_PLAY_INFO_REQ{.Type = 1, .Value = 10101, .Kill = 3, .CharDamage1 = 1500, .CharAttack1 = 4},
                "08 01 10 F5 4E 18 03 20 DC 0B 48 04"),
        encoded(C2G_PROCESS_EVENT_ACK{.Process_Event = {{.value = 0.5F}, {.value = -0.0F}}},
                "12 0B 15 00 00 00 3F 22 04 08 01 10 0F 12 06 22 04 08 01 10 0F"),
        // Texts: an empty one is written, a missing one is not
        encoded(C2G_GUILD_BUILD_REQ{"ab", std::string(), 3}, "0A 02 61 62 12 00 18 03"),
        encoded(C2G_GUILD_BUILD_REQ{.Emblem = 3}, "18 03"),
        // Lists: every element is written, even a zero
        encoded(
            C2G_SIEGE_STARTBATTLE_REQ{.BoardType = 1, .Soldier_PK_List = {1001, 1002}, .Soldier_Place_List = {0, 4}},
            "08 01 10 E9 07 10 EA 07 18 00 18 04"),
        encoded(C2G_ABCDEFGH_REQ{{0, 255}}, "08 00 08 FF 01"),
        encoded(C2G_SOLDIER_SALE_MULTI_ACK{.SaleSoldierList = {{7, {9}}, {}}}, "12 04 08 07 10 09 12 00"),
        encoded(C2G_ANCIENTTEMPLE_REWARD_REQ{5, {1001, 1002}, 120, 1}, "08 05 10 E9 07 10 EA 07 18 78 20 01"),
        // Records and times: always written
        encoded(C2G_GUILD_MARKET_BUY_ACK{}, "32 00 3A 00 42 00 4A 04 08 01 10 0F"),
        encoded(C2G_CHEAT_SIEGEKEY_RESET_ACK{}, "12 0C 1A 04 08 01 10 0F 2A 04 08 01 10 0F"),
        encoded(C2G_RAID_FIND_NTF{}, "0A 0D 32 04 08 01 10 0F 8A 01 04 08 01 10 0F"),
        // Records that define their own field numbers
        encoded(C2G_USER_DATA_ACK5{.GuildInfo = {.type = 3}}, "12 03 80 01 03"),
        encoded(C2G_SIEGE_DEFENCE_ADVANCE_ACK{0, {2, 0, 1}, {5}, {7}, 1000, 1},
                "12 04 08 02 18 01 20 05 28 07 30 E8 07 38 01"),
        encoded(C2G_CHEAT_SIEGE_BATTLESTART_ACK{}, "2A 00 4A 00 52 00 5A 00 62 00"),
        encoded(C2G_USER_DATA_VEVUVETOWER_ACK{.TowerInfo = {.best_wave = 7, .starcode_state = 2}}, "12 04 08 07 30 02"),
        // Times: written in the largest possible unit
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = {}}, "12 04 08 01 10 0F"),
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = DateTime(DateTime::last)}, "12 04 08 02 10 0F"),
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = {1970, 1, 1}}, "12 00"),
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = {1970, 1, 2}}, "12 02 08 02"),
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = {1969, 12, 31, 23, 59, 59}}, "12 04 08 01 10 03"),
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = {2020, 1, 1, 9, 30}}, "12 07 08 F4 97 8A 19 10 02"),
        encoded(C2G_SERVER_TIME_ACK{.CurrentServerTime = DateTime(DateTime::epoch + 1)}, "12 04 08 02 10 05"),
    };
    for (const auto& [expected, body, reencoded] : table) {
        EXPECT_EQ(body, expected);
        EXPECT_EQ(reencoded, expected);
    }
}

TEST(Codec, putsLongLengthsBeforeRecords) {
    const C2G_MAILBOX_LOAD_ACK mails{.Mail = {{.sendusername = std::string(300, 'a')}, {.sendusername = "b"}}};
    const auto decoded = decode<C2G_MAILBOX_LOAD_ACK>(encode(mails));
    ASSERT_EQ(decoded.Mail.size(), 2U);
    EXPECT_EQ(decoded.Mail[0].sendusername, mails.Mail[0].sendusername);
    EXPECT_EQ(decoded.Mail[1].sendusername, "b");
}

TEST(Codec, numbersUserDataInOrder) {
    std::vector<std::uint32_t> numbers;
    const auto body = encode(C2G_USER_DATA_ACK{});
    for (ServerNet::Protocol::Reader in(body); in.next(); in.skip()) numbers.push_back(in.number);
    EXPECT_EQ(numbers, (std::vector<std::uint32_t>{2, 8, 11, 12, 23, 26, 28, 29, 31, 32, 33, 34, 35, 42, 45, 48, 51}));
}

TEST(Codec, readsEveryAcceptedForm) {
    const auto clear = decode<C2G_REWARD_DUNGEON_CLEAR_REQ>(
        bytes("30 02"                              // the last field comes first
              "  A0 01 05  A9 01 1 2 3 4 5 6 7 8"  // unknown fields: a varint, eight bytes,
              "  B2 01 02 AA BB  C5 01 1 2 3 4"    // a text, four bytes,
              "  BB 01 08 07 0B 10 01 0C BC 01"    // and a group that contains another one
              "  28 05  2A 02 07 09  28 0B"        // one list, unpacked and packed
              "  21 05 00 00 00 01 00 00 00"       // a number in eight bytes
              "  0D FE FF FF FF"                   // a number in four bytes
              "  10 01  10 03  28 0D"));           // repeated fields: the last number counts, a list grows
    EXPECT_EQ(hex(encode(clear)),
              hex(encode(C2G_REWARD_DUNGEON_CLEAR_REQ{-2, 3, 0, 0x1'0000'0005, {5, 7, 9, 11, 13}, 2})));

    const auto merged = decode<C2G_MILEAGE_BUY_ACK>(bytes("12 02 08 05  12 02 10 07")).SoldierData;
    EXPECT_EQ(merged.soldier_pk, 5);
    EXPECT_EQ(merged.soldier_code, 7);
    EXPECT_EQ(decode<C2G_SERVER_TIME_ACK>(bytes("11 01 00 00 00 00 00 00 00")).CurrentServerTime.ticks,
              DateTime::epoch + 1);
    EXPECT_FALSE(decode<C2G_USER_CREATE_REQ>("").NickName);
}

TEST(Codec, replacesInvalidUtf8) {
    const std::pair<std::string, std::string> table[] = {
        {"Aéミ🐺", "Aéミ🐺"},
        {"a\xFF"
         "b",
         "a\uFFFDb"},
        {"\xE3\x83", "\uFFFD\uFFFD"},            // truncated
        {"\xC0\xAF", "\uFFFD\uFFFD"},            // overlong form of a slash
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // half a surrogate pair
    };
    for (const auto& [sent, got] : table)
        EXPECT_EQ(decode<C2G_USER_CREATE_REQ>(encode(C2G_USER_CREATE_REQ{sent})).NickName, got);
}

TEST(Codec, refusesToWriteInvalidEnums) {
    C2G_ARENA_ENTER_ACK ack;
    ack.MyData.InvadeArena = static_cast<ArenaInvadeState>(2);
    EXPECT_THROW(encode(ack), std::out_of_range);
}

template <class Record>
void read(std::string_view body) {
    decode<Record>(body);
}

TEST(Codec, refusesInvalidBodies) {
    const struct {
        const char* what;
        void (*read)(std::string_view);
        std::string body;
    } table[] = {
        {"field number 0", read<C2G_GUILD_BUILD_REQ>, "00 01"},
        {"wire type 6", read<C2G_GUILD_BUILD_REQ>, "4E 01"},
        {"wire type 7", read<C2G_GUILD_BUILD_REQ>, "4F 01"},
        {"the end of a group that isn't open", read<C2G_GUILD_BUILD_REQ>, "4C"},
        {"the end of another group than the open one", read<C2G_GUILD_BUILD_REQ>, "4B 54"},
        {"a number instead of a text", read<C2G_GUILD_BUILD_REQ>, "08 01"},
        {"a text instead of a number", read<C2G_GUILD_BUILD_REQ>, "1A 01 01"},
        {"a body that ends inside a number", read<C2G_GUILD_BUILD_REQ>, "18 80"},
        {"a body that ends inside a text", read<C2G_GUILD_BUILD_REQ>, "0A 05 61 62"},
        {"a body that ends inside a record", read<C2G_MILEAGE_BUY_ACK>, "12 05 08 01"},
        {"a record that ends inside a number", read<C2G_MILEAGE_BUY_ACK>, "12 02 08 80 01"},
        {"a body that ends inside a group", read<C2G_GUILD_BUILD_REQ>, "4B 08 01"},
        {"a body that ends inside a value of eight bytes", read<C2G_DUNGEON_ENTER_REQ>, "11 01 02 03"},
        {"200 for a signed number of 8 bits", read<C2G_GUILD_BUILD_REQ>, "18 C8 01"},
        {"-200 for a signed number of 8 bits", read<C2G_GUILD_BUILD_REQ>, "18 B8 FE FF FF FF FF FF FF FF 01"},
        {"2 for a bool", read<C2G_DESTINYTOWER_CLEAR_REQ>, "08 02"},
        {"2 for an enumeration that ends at 1", read<C2G_ARENA_ENTER_ACK>, "12 02 48 02"},
        {"33 bits for a number of 32 bits", read<C2G_DUNGEON_ENTER_REQ>, "08 80 80 80 80 10"},
        {"33 bits, in eight bytes, for a number of 32 bits", read<C2G_DUNGEON_ENTER_REQ>, "09 00 00 00 00 01 00 00 00"},
        {"65 bits for a number of 64 bits", read<C2G_DUNGEON_ENTER_REQ>, "10 80 80 80 80 80 80 80 80 80 02"},
        {"a time in the unknown unit 6", read<C2G_SERVER_TIME_ACK>, "12 02 10 06"},
        {"a time that is neither the earliest nor the latest, in the unit of these two", read<C2G_SERVER_TIME_ACK>,
         "12 04 08 04 10 0F"},
        {"the year 10000", read<C2G_SERVER_TIME_ACK>, "12 05 08 C2 82 E6 02"},
    };
    for (const auto& [what, read, body] : table)
        EXPECT_THROW(read(bytes(body)), DecodeError) << "must be refused: " << what;

    EXPECT_THROW(decode<C2G_GUILD_BUILD_REQ>(std::string(2'000'000, '\x4B')), DecodeError)
        << "millions of nested groups must be refused";
}

// Decodes each random body as every kind of message. Most bodies are well-formed. If one is accepted, its record must
// not change when it is encoded and decoded again.
// For a long run: --gtest_filter=Fuzz.acceptedBodiesKeepTheirBytes --gtest_shuffle --gtest_repeat=1000
TEST(Fuzz, acceptedBodiesKeepTheirBytes) {
    std::mt19937 random(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()));
    const auto upTo = [&](unsigned max) { return static_cast<unsigned>(random() % (max + 1)); };
    const std::function<std::string(unsigned)> anyBody = [&](unsigned depth) {
        ServerNet::Protocol::Writer out;
        for (auto fields = upTo(8); fields > 0; --fields) {
            const auto number = 1 + upTo(upTo(3) ? 8 : 60);
            if (depth && upTo(1))
                out.text(number, anyBody(depth - 1));
            else
                out.number(number, upTo(1) ? upTo(3) : random() >> upTo(31));
        }
        auto body = out.take();
        if (!body.empty() && !upTo(3)) body[upTo(static_cast<unsigned>(body.size()) - 1)] = static_cast<char>(random());
        return body;
    };

    int accepted = 0;
    const auto tryBody = [&]<class Record>(const std::string& body, std::type_identity<Record>) {
        try {
            const auto once = encode(decode<Record>(body));
            EXPECT_EQ(hex(encode(decode<Record>(once))), hex(once))
                << "a decoded record must keep its bytes when it is encoded again; the input was " << hex(body);
            ++accepted;
        } catch (const DecodeError&) {
        }
    };
    for (int round = 0; round < 200; ++round) {
        const auto body = anyBody(3);
#define MESSAGE(name, id) tryBody(body, std::type_identity<name>());
#define ID(name, id)
#include "protocol/packets.inc"
    }
    EXPECT_GT(accepted, 1000);
}

}
