#include "data/formula.h"

#include <gtest/gtest.h>

#include <charconv>
#include <random>

#include "tests/fuzz.h"

namespace {
// With at most 15 digits: 2.5, 1E+15
std::string numberText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    char text[32];
    const auto end = std::to_chars(text, std::end(text), value == 0 ? 0 : value, std::chars_format::general, 15).ptr;
    std::replace(text, end, 'e', 'E');
    return {text, end};
}
}

TEST(Formula, GivesTheExpectedResultOrNothing) {
    struct Case {
        const char* formula;
        std::initializer_list<double> values;
        const char* result;  // empty if the formula is invalid
    };
    for (auto& [formula, values, result] : std::initializer_list<Case>{
             {"2+3*4", {}, "14"},
             {"(2+3)*4", {}, "20"},
             {"a*1.5+b", {10, 2}, "17"},
             {"10/4", {}, "2.5"},
             {"1/3*3", {}, "0.999999999999999"},
             {"8-4-2", {}, "2"},
             {"7.50", {}, "7.5"},
             {"(a)*2", {3}, "6"},
             {"((1+2)*(3+4))", {}, "21"},
             {" 2 + 3 ", {}, "5"},
             {"2+3)*4", {}, "5"},
             {"2*(3+4", {}, "14"},
             {"1000000*1000000000", {}, "1E+15"},
             {"1/100000", {}, "1E-05"},
             {"1/0", {}, "Infinity"},
             {"(0-1)/0", {}, "-Infinity"},
             {"0/0", {}, "NaN"},
             {"k", {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, "10"},
             {"a+b", {-0.1, 0.3}, "0.2"},
             {"-5+3", {}, ""},
             {"2*-3", {}, ""},
             {"1 2", {}, ""},
             {"2a", {1}, ""},
             {"a+l", {1}, ""},
             {"A", {1}, ""},
             {"a+b", {1}, ""},
             {"nan", {}, ""},
             {"(", {}, ""},
             {"()", {}, ""},
             {"+", {}, ""},
             {"", {}, ""},
         }) {
        const auto value = CAurelFunction::FunctionA(formula, values);
        EXPECT_EQ(value ? numberText(*value) : "", result) << formula;
    }
}

// The fast path must give the same number as printing and parsing the value.
TEST(Formula, RoundsToFifteenDigits) {
    std::mt19937_64 random(1);
    for (int i = 0; i < 300000; ++i) {
        const double unit = static_cast<double>(random() >> 11) / 9007199254740992.0;
        const double value = (unit - 0.5) * std::pow(10, static_cast<int>(random() % 40) - 15);
        double expected = 0;
        const auto text = numberText(value);
        std::from_chars(text.data(), text.data() + text.size(), expected);
        ASSERT_EQ(roundTo15Digits(value), expected) << text;
    }
}

TEST(Fuzz, FormulasSurviveAnyText) {
    const std::array<double, 11> values{580, 1.2, 1, 10000, 240, 15000, -1, 0, 1e300, 1e-300, 1};
    fuzz(
        {"a*b*c*d/10000*f/10000*g/10000*h*k", "e*i*j/(e*i*j+1000)", "((1+2.5)*(3e2-a))/ (b)"},
        [&](auto& text) { Formula{text}(values); }, 20000);
    EXPECT_FALSE(Formula(std::string(1000000, '('))({}));
}
