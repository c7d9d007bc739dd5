#include "data/tables.h"

#include <gtest/gtest.h>

#include "data/load.h"

TEST(Tables, ContentLoads) {
    ASSERT_TRUE(loadData(BUILD "/content"));
    auto& tables = COtherXMLParser::GetInst();
    const auto leaf = tables.GetMercenaryData(1016);
    ASSERT_TRUE(leaf);
    EXPECT_EQ(leaf->MemName[Common::eStringType::ja], "リーフ");
    EXPECT_EQ(leaf->MemName[Common::eStringType::fr], "Leaf");
}
