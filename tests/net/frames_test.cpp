#include "net/frames.h"

#include <gmock/gmock.h>

#include "protocol/packet.h"
#include "tests/fuzz.h"

using testing::HasSubstr;

namespace {
const std::string marker = "J&K*L(";
constexpr int chat = static_cast<int>(PACKET::C2G_CHAT_MESSAGE_ACK);
std::string packet(std::string_view body, int id = chat) { return PacketCombine(id, body); }

// Passes the bytes to Frames, `piece` bytes at a time (0: all at once), and returns the messages.
std::vector<std::string> splitMessages(const std::string& bytes, std::size_t piece) {
    Frames frames(marker);
    std::vector<std::string> messages;
    for (std::size_t at = 0; at < bytes.size(); at += piece ? piece : bytes.size()) {
        frames.add(std::string_view(bytes).substr(at, piece ? piece : bytes.npos));
        while (auto message = frames.next()) messages.push_back(*message);
    }
    EXPECT_EQ(frames.fault(), "");
    return messages;
}
}

TEST(Frames, PacketsConsistOfIdLengthAndBody) {
    EXPECT_EQ(PacketCombine(0x1003, "hello"), std::string("\x03\x10\0\0\5\0\0\0hello", 13));
}

TEST(Frames, SplitsMessagesFromPiecesOfAnySize) {
    const auto a = packet("one"), empty = packet(""), tricky = packet("a " + marker + " inside"),
               strange = packet("?", 7);
    const struct {
        const char* what;
        std::string bytes;
        std::vector<std::string> messages;
    } cases[] = {
        {"one", a + marker, {a}},
        {"two in one read", a + marker + empty + marker, {a, empty}},
        {"the marker inside a body", tricky + marker + a + marker, {tricky, a}},
        {"the rest hasn't arrived yet", a + marker + tricky, {a}},
        {"a packet with an unknown id ends at the marker", strange + marker + a + marker, {strange, a}},
        {"a packet with an impossible length ends at the marker",
         "\x04\x45\x01\x01\xff\xff\xff\xff" + marker + a + marker,
         {"\x04\x45\x01\x01\xff\xff\xff\xff", a}},
        {"nothing between two markers", marker + "abc" + marker + a + marker, {"", "abc", a}},
    };
    for (auto& one : cases)
        for (std::size_t piece : {0, 1, 3, 5, 7, 11}) {
            SCOPED_TRACE(testing::Message() << one.what << ", in pieces of " << piece);
            EXPECT_EQ(splitMessages(one.bytes, piece), one.messages);
        }
}

TEST(Frames, DamagedDataIsReportedAsFault) {
    Frames wrongEnd(marker);
    wrongEnd.add(packet("one") + "J&K?L(" + packet("two") + marker);
    EXPECT_FALSE(wrongEnd.next());
    EXPECT_THAT(wrongEnd.fault(), HasSubstr("C2G_CHAT_MESSAGE_ACK")) << "the fault must name the damaged message";

    Frames endless(marker);
    const std::string noise(1 << 20, 'x');
    for (int i = 0; i < 17 && endless.fault().empty(); ++i) {
        endless.add(noise);
        EXPECT_FALSE(endless.next());
    }
    EXPECT_NE(endless.fault(), "");
}

TEST(Fuzz, FramesDontDependOnThePieceSize) {
    const auto stream = packet("one") + marker + packet("a " + marker + " inside") + marker + packet("?", 7) + marker;
    fuzz({stream, packet("") + marker}, [](const std::string& bytes) {
        const auto all = [&](std::size_t piece) {
            Frames frames(marker);
            std::vector<std::string> messages;
            for (std::size_t at = 0; at < bytes.size(); at += piece) {
                frames.add(std::string_view(bytes).substr(at, piece));
                while (auto message = frames.next()) messages.push_back(*message);
            }
            return std::pair(messages, frames.fault());
        };
        EXPECT_EQ(all(1), all(bytes.size())) << testing::PrintToString(bytes);
    });
}
