#pragma once
#include <array>
#include <cstddef>

namespace Common {
// The languages in the order in which every table stores them. Max shows the numbers of texts instead of texts.
enum class eStringType { None = -1, ko, en, fr, de, es, pt, it, ja, In, Th, VN, Max };
}

// The language that the player reads now.
inline Common::eStringType currentLanguage = Common::eStringType::ko;

// A value in every language.
template <class T>
struct Localized : std::array<T, 11> {
    using std::array<T, 11>::operator[];
    T& operator[](Common::eStringType language) { return (*this)[static_cast<std::size_t>(language)]; }
    const T& operator[](Common::eStringType language) const { return (*this)[static_cast<std::size_t>(language)]; }

    // What the player sees now; nothing while no language is chosen, or numbers are shown.
    const T& now() const {
        const auto language = static_cast<std::size_t>(currentLanguage);
        static const T nothing{};
        return language < this->size() ? (*this)[language] : nothing;
    }
};
