#pragma once
#include <array>
#include <string_view>
#include <utility>

// The name of an enumeration's value as the code writes it; "" when it has none. The compiler spells it out:
// "... [with auto Value = Common::eEffectState::Att; ...]", and a number without a name as "(Common::eEffectState)99".
template <auto Value>
constexpr std::string_view enumName() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("Value = ") + 8);
    name = name.substr(0, name.find_first_of(";]"));
    return name.starts_with('(') ? "" : name.substr(name.rfind(':') + 1);
}

// Those of the values 0 to 31, by value.
template <class Enum>
inline constexpr auto enumNames = []<int... i>(std::integer_sequence<int, i...>) {
    return std::array{enumName<static_cast<Enum>(i)>()...};
}
(std::make_integer_sequence<int, 32>());
