#pragma once
#include <array>
#include <string_view>
#include <utility>

// Returns the name of an enumeration value as written in the code, or "" if it has none. It is cut out of the
// compiler's text: "... [with auto Value = Common::eEffectState::Att; ...]", or "(Common::eEffectState)99" for a value
// without a name.
template <auto Value>
constexpr std::string_view enumName() {
    std::string_view name = __PRETTY_FUNCTION__;
    name.remove_prefix(name.find("Value = ") + 8);
    name = name.substr(0, name.find_first_of(";]"));
    return name.starts_with('(') ? "" : name.substr(name.rfind(':') + 1);
}

// The names of the values 0 to 31, indexed by value.
template <class Enum>
inline constexpr auto enumNames = []<int... i>(std::integer_sequence<int, i...>) {
    return std::array{enumName<static_cast<Enum>(i)>()...};
}
(std::make_integer_sequence<int, 32>());
