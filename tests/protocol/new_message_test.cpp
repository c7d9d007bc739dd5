#include "protocol/new_message.h"

#include <gtest/gtest.h>

using NetBase::Bytes;

namespace {
enum class Id : std::int32_t { some = 0x14104 };
}

TEST(NewMessage, ReadsAppendedValues) {
    CNewMessage sent, received;
    sent + Id::some + std::int32_t(-2);
    EXPECT_EQ(sent.bytes(), (Bytes{4, 0, 0, 0, 0, 0, 0x04, 0x41, 0xFE, 0xFF, 0xFF, 0xFF}));
    const std::u16string text(200, u'炉');
    sent + text + 1.5f + CNewMessage::DateTime(77);
    received.SetData(sent.bytes());
    EXPECT_EQ(received - std::int32_t(), -2);
    EXPECT_TRUE(received - std::u16string() == text);
    EXPECT_EQ(received - 0.f, 1.5f);
    EXPECT_EQ((received - CNewMessage::DateTime()).ticks, 77);
    EXPECT_TRUE(received.GetEnd());
    EXPECT_THROW(received - std::int8_t(), std::out_of_range);

    std::uint16_t offset = 0;
    EXPECT_EQ(NetBase::Parser(Bytes{2, 0, 0x41, 0x0B}, offset), "41-0B");
    EXPECT_EQ(offset, 4);
}

TEST(NewMessage, RefusesInvalidLengths) {
    CNewMessage message;
    message + Id::some + Bytes(65'000);
    EXPECT_THROW(message + Bytes(600), std::length_error);
    EXPECT_THROW(message.SetData(Bytes{9, 0, 0, 0, 0, 0, 0, 0, 1}), std::out_of_range);
    EXPECT_THROW(message.SetData(Bytes(70'000, 0xFF)), std::length_error);
    EXPECT_EQ((message - Bytes()).size(), 65'000u);
}
