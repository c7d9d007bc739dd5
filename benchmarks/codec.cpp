#include "protocol/codec.h"

#include "protocol/records.h"

#include <benchmark/benchmark.h>

namespace {
// The state of a player who has played for a while
C2G_USER_DATA_ACK userData() {
    C2G_USER_DATA_ACK data;
    data.UserData.user_pk = 70'000'123;
    data.UserData.nickname = "Wanderer";
    data.ServerTime = DateTime(2024, 5, 5, 12, 30, 15);
    for (int i = 0; i < 300; ++i)
        data.SoldierDataList.push_back({3'000'000'000 + i, 10'100 + i % 90, 1 + i % 60, i * 37, 0, i % 20, i * 11});
    for (int i = 0; i < 500; ++i)
        data.ItemDataList.push_back({4'000'000'000 + i, 20'100 + i, i % 3 ? 0 : 3'000'000'000 + i / 2,
                                     static_cast<std::int8_t>(i % 3 ? 0 : i % 5), 1 + i % 12, i * 7, 1 + i % 9, i * 5,
                                     1 + i % 7, i * 3, static_cast<std::int8_t>(i % 10), i * 13});
    return data;
}

void encodeUserData(benchmark::State& state) {
    const auto data = userData();
    std::size_t size = 0;
    for (auto _ : state) size = encode(data).size();
    state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(encodeUserData)->Name("codec/encode");

void decodeUserData(benchmark::State& state) {
    const auto body = encode(userData());
    for (auto _ : state) benchmark::DoNotOptimize(decode<C2G_USER_DATA_ACK>(body));
}
BENCHMARK(decodeUserData)->Name("codec/decode");

}
