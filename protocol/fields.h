#pragma once
#include <concepts>
#include <cstdint>
#include <vector>

namespace ServerNet::Protocol {

// eachField() calls a function for each member of a plain struct:
//   eachField(record, [](std::uint32_t number, auto& member) { … });

template <class T>
concept Number = std::integral<T> || std::is_enum_v<T>;
template <class T>
constexpr bool isList = false;
template <class T>
constexpr bool isList<std::vector<T>> = true;

// Stands for a value of any type when memberCount() tests how many initialisers a struct accepts.
struct Anything {
    template <class T>
    operator T() const;
};

// Counts the members of a struct: the number of initialisers that it accepts.
template <class Record, class... Members>
consteval std::size_t memberCount() {
    if constexpr (requires { Record{Members{}..., Anything{}}; })
        return memberCount<Record, Members..., Anything>();
    else
        return sizeof...(Members);
}

// A field's number is its member's position, counted from 1, unless the record lists its own in `numbers`.
template <class Record>
constexpr std::uint32_t fieldNumber(std::size_t index) {
    if constexpr (requires { Record::numbers; })
        return Record::numbers[index];
    else
        return static_cast<std::uint32_t>(index + 1);
}

// clang-format off
template <class Record, class Visit> constexpr void eachField(Record& record, Visit&& visit) {
    constexpr auto count = memberCount<std::remove_const_t<Record>>();
    const auto visitAll = [&](auto&... members) {
        std::size_t index = 0;
        (visit(fieldNumber<Record>(index++), members), ...);
    };
    // A structured binding needs exactly as many names as the struct has members.
#define TEN(a) a##0, a##1, a##2, a##3, a##4, a##5, a##6, a##7, a##8, a##9
#define BIND(n, ...) if constexpr (count == n) { auto& [__VA_ARGS__] = record; visitAll(__VA_ARGS__); }
#define BIND_TEN(n, ...) \
    BIND(n + 1, __VA_ARGS__ a) BIND(n + 2, __VA_ARGS__ a, b) BIND(n + 3, __VA_ARGS__ a, b, c) \
    BIND(n + 4, __VA_ARGS__ a, b, c, d) BIND(n + 5, __VA_ARGS__ a, b, c, d, e) \
    BIND(n + 6, __VA_ARGS__ a, b, c, d, e, f) BIND(n + 7, __VA_ARGS__ a, b, c, d, e, f, g) \
    BIND(n + 8, __VA_ARGS__ a, b, c, d, e, f, g, h) BIND(n + 9, __VA_ARGS__ a, b, c, d, e, f, g, h, i) \
    BIND(n + 10, __VA_ARGS__ a, b, c, d, e, f, g, h, i, j)
    BIND_TEN(0)
    BIND_TEN(10, TEN(k),)
    BIND_TEN(20, TEN(k), TEN(l),)
    BIND_TEN(30, TEN(k), TEN(l), TEN(m),)
    BIND_TEN(40, TEN(k), TEN(l), TEN(m), TEN(n),)
    BIND_TEN(50, TEN(k), TEN(l), TEN(m), TEN(n), TEN(o),)
#undef BIND_TEN
#undef BIND
#undef TEN
    static_assert(count <= 60, "bind more members");
}
// clang-format on

}  // namespace ServerNet::Protocol
