#pragma once
#include <any>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>

// Data handed on without its type: the open data of a window, the data of a button, the argument of a clip operation.
class Value {
public:
    Value() = default;
    Value(const char* text) : held_(std::string(text)) {}
    template <class T>
    requires(!std::same_as<std::remove_cvref_t<T>, Value>) Value(T&& value) : held_(std::forward<T>(value)) {
        using Plain = std::remove_cvref_t<T>;
        if constexpr (std::is_integral_v<Plain> || std::is_enum_v<Plain>) number_ = static_cast<std::int64_t>(value);
    }

    bool empty() const { return !held_.has_value(); }

    // The value if it is exactly a T, else null: windows branch on the type of what they are given.
    template <class T>
    const T* as() const {
        return std::any_cast<T>(&held_);
    }

    // Any integer or enumeration, whatever its width.
    std::optional<std::int64_t> number() const { return number_; }

    // The value as a T, numbers converted; otherwise what is said here.
    template <class T>
    T get(T otherwise = {}) const {
        if (auto* exact = as<T>()) return *exact;
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            if (number_) return static_cast<T>(*number_);
        return otherwise;
    }

private:
    std::any held_;
    std::optional<std::int64_t> number_;
};
