#pragma once
#include <gtest/gtest.h>

#include "data/load.h"
#include "data/tables.h"
#include "engine/log.h"

// A table's bytes, written by hand.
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

// Collects the warnings and errors of its time.
struct Complaints : std::vector<std::string> {
    Complaints() {
        Log::listen([this](auto level, auto& text) {
            if (level != Log::Level::note) push_back(text);
        });
    }
    ~Complaints() { Log::listen({}); }
};

// The stand-in game, in English. Whatever it has to complain about is a fault.
inline COtherXMLParser& game() {
    const Complaints complaints;
    EXPECT_TRUE(loadData(BUILD "/content"));
    for (auto& complaint : complaints) ADD_FAILURE() << complaint;
    CStringManager::GetInst().SelectLanguage(Common::eStringType::en);
    return tables();
}
