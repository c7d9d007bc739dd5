#pragma once
#include <any>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>

// A value of any type: the data with which a window is opened, a button's data, the argument of a clip's operation.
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

    // The value if it is exactly a T, else null. Windows use this to tell what kind of data they were opened with.
    template <class T>
    const T* as() const {
        return std::any_cast<T>(&held_);
    }

    // The value of any integer or enumeration type; empty for other types.
    std::optional<std::int64_t> number() const { return number_; }

    // The value as a T; numbers are converted. If it has another type, returns `otherwise`.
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
