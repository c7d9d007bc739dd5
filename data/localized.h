#pragma once
#include <array>
#include <cstddef>

namespace Common {
// The languages, in the order in which all tables store them. With Max, text ids are displayed instead of texts.
enum class eStringType { None = -1, ko, en, fr, de, es, pt, it, ja, In, Th, VN, Max };
}

// The language that the player has chosen.
inline Common::eStringType currentLanguage = Common::eStringType::ko;

// A value for each language.
template <class T>
struct Localized : std::array<T, 11> {
    using std::array<T, 11>::operator[];
    T& operator[](Common::eStringType language) { return (*this)[static_cast<std::size_t>(language)]; }
    const T& operator[](Common::eStringType language) const { return (*this)[static_cast<std::size_t>(language)]; }

    // Returns the value in the current language; an empty one if no language is chosen, or if text ids are displayed.
    const T& localized() const {
        const auto language = static_cast<std::size_t>(currentLanguage);
        static const T nothing{};
        return language < this->size() ? (*this)[language] : nothing;
    }
};
