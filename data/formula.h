#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A formula that is kept as a text, "a*(1-b)": letters a to k are values, and every step is rounded to 15 digits, so
// that the game and its server agree to the last of them.
class Formula {
public:
    explicit Formula(std::string_view text);

    // Nothing when the formula is wrong or lacks a value. Dividing by 0 gives an infinity.
    std::optional<double> operator()(std::span<const double> values) const;

private:
    struct Token {
        char sign = 0;   // of an operator or a bracket; 0 for a value or nothing
        int value = -1;  // which of the values; -1 is none
    };
    struct Step {
        char sign;
        int left, right;  // the result takes the place of the left one
    };
    void read(std::string_view text);
    int group(std::vector<Token>& tokens, std::size_t start);

    std::vector<double> numbers_;  // the formula's own, and places for the letters
    std::vector<std::pair<int, int>> letters_;
    std::vector<Step> steps_;
    int result_ = -1;  // -1: the formula is wrong
};

namespace CAurelFunction {
// Evaluates a formula, and remembers how it is to be read.
std::optional<double> FunctionA(const std::string& formula, std::initializer_list<double> values);
}

double rounded15(double value);  // to 15 digits
