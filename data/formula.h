#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A formula in text form, such as "a*(1-b)". The letters a to k stand for the values passed in. Each step is rounded to
// 15 digits, so that game and server get exactly the same results.
class Formula {
public:
    explicit Formula(std::string_view text);

    // Returns nothing if the formula is invalid or a value is missing. Dividing by 0 gives infinity.
    std::optional<double> operator()(std::span<const double> values) const;

private:
    struct Token {
        char symbol = 0;  // operator or bracket; 0 for a value or an empty token
        int value = -1;   // index in numbers_; -1 for none
    };
    struct Step {
        char symbol;
        int left, right;  // operands; the result replaces the left one
    };
    void parse(std::string_view text);
    int parseGroup(std::vector<Token>& tokens, std::size_t start);

    std::vector<double> numbers_;               // constants of the formula and slots for the letters
    std::vector<std::pair<int, int>> letters_;  // index of the slot, and of the value for it
    std::vector<Step> steps_;
    int result_ = -1;  // -1 if the formula is invalid
};

namespace CAurelFunction {
// Evaluates a formula. Parsed formulas are cached.
std::optional<double> FunctionA(const std::string& formula, std::initializer_list<double> values);
}

double roundTo15Digits(double value);  // to 15 significant digits
