#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <random>
#include <string>
#include <vector>

// Passes damaged variants of valid samples to a function that reads outside data. It may reject them in its own way,
// but must neither crash, hang nor throw. Each suite runs this briefly, always with the same bytes. For a long search:
//   FUZZ_RUNS=1000000 FUZZ_SEED=7 build/asan/test_protocol --gtest_filter='*Fuzz.*'
template <class Reader>
void fuzz(const std::vector<std::string>& samples, Reader read, long runs = 2000) {
    const auto setting = [](const char* name, long otherwise) {
        const char* text = std::getenv(name);
        return text ? std::atol(text) : otherwise;
    };
    std::mt19937 random(setting("FUZZ_SEED", 1));
    const auto below = [&](std::size_t end) -> std::size_t { return end ? random() % end : 0; };
    const std::string edges[] = {std::string(4, '\0'), "\xFF\xFF\xFF\xFF", "\xFF\xFF\xFF\x7F", "\x80", "\x7F", "\n"};

    for (long run = setting("FUZZ_RUNS", runs); run > 0; --run) {
        auto bytes = samples[below(samples.size())];
        for (auto changes = 1 + below(4); changes > 0; --changes) {
            const auto at = below(bytes.size());
            const auto& edge = edges[below(std::size(edges))];
            const auto& other = samples[below(samples.size())];
            switch (below(6)) {
                case 0: bytes.resize(at); break;
                case 1: bytes.erase(at, 1 + below(8)); break;
                case 2: bytes.replace(at, edge.size(), edge); break;
                case 3: bytes.insert(at, other, below(other.size()), 1 + below(32)); break;
                default: bytes.replace(at, 1, 1, static_cast<char>(random()));
            }
        }
        ASSERT_NO_THROW(read(bytes)) << testing::PrintToString(bytes.substr(0, 400));
    }
}
