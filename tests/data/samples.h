#pragma once
#include <gtest/gtest.h>

#include "data/load.h"
#include "data/tables.h"
#include "engine/log.h"
#include "tests/problems.h"

// The bytes of a table, composed by hand.
struct Bytes : std::string {
    Bytes& number(std::int32_t value) {
        append(reinterpret_cast<const char*>(&value), 4);
        return *this;
    }
    Bytes& numbers(std::initializer_list<std::int32_t> values) {
        for (auto value : values) number(value);
        return *this;
    }
    Bytes& real(float value) { return number(std::bit_cast<std::int32_t>(value)); }
    Bytes& text(std::string_view value) {
        push_back(static_cast<char>(value.size()));
        append(value);
        return *this;
    }
};

// Collects all warnings and errors while it exists.
struct LoggedProblems : std::vector<std::string> {
    const Log::Listener listener = collectProblems(*this);
};

// Loads the game's content in English. Any warning or error fails the test.
inline COtherXMLParser& loadGame() {
    const LoggedProblems problems;
    EXPECT_TRUE(loadData(BUILD "/content"));
    for (auto& problem : problems) ADD_FAILURE() << problem;
    CStringManager::GetInst().SelectLanguage(Common::eStringType::en);
    return tables();
}
