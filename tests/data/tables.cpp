#include "data/tables.h"

#include <gtest/gtest.h>

#include "data/load.h"

TEST(Tables, ContentLoads) {
    ASSERT_TRUE(loadData(BUILD "/content"));
    auto& tables = COtherXMLParser::GetInst();
    const auto wren = tables.GetMercenaryData(1001);
    ASSERT_TRUE(wren);
    EXPECT_EQ(wren->MemName[Common::eStringType::ja], "レン");
    EXPECT_EQ(wren->MemName[Common::eStringType::fr], "Wren");
}
