#include "data/formula.h"

#include <charconv>
#include <cmath>
#include <unordered_map>

namespace {
// Thrown for an invalid formula.
struct InvalidFormula {};

double literalValue(std::string_view text) {
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    double number = 0;
    const auto end = text.data() + text.size();
    const bool digit = text[0] == '.' || (text[0] >= '0' && text[0] <= '9');
    const auto result = std::from_chars(text.data(), end, number);
    if (!digit || result.ec != std::errc() || result.ptr != end) throw InvalidFormula();
    return number;
}
}

Formula::Formula(std::string_view text) {
    try {
        parse(text);
    } catch (const InvalidFormula&) {
        result_ = -1;
    }
}

void Formula::parse(std::string_view text) {
    std::vector<Token> tokens;
    constexpr std::string_view symbols = "()*/+-";
    for (std::size_t at = 0; at < text.size();) {
        const char c = text[at];
        if (c == ' ') {
            ++at;
        } else if (symbols.find(c) != symbols.npos) {
            tokens.push_back({c, -1});
            ++at;
        } else {
            tokens.push_back({0, static_cast<int>(numbers_.size())});
            if (c >= 'a' && c <= 'k') {
                letters_.emplace_back(numbers_.size(), c - 'a');
                numbers_.push_back(0);
                ++at;
            } else {
                const auto end = std::min(text.find_first_of(symbols, at), text.size());
                numbers_.push_back(literalValue(text.substr(at, end - at)));
                at = end;
            }
        }
    }
    constexpr int maxBrackets = 1000;  // limits the recursion of parseGroup()
    if (tokens.empty() || std::ranges::count(text, '(') > maxBrackets) throw InvalidFormula();
    result_ = parseGroup(tokens, 0);
}

// Adds the steps that evaluate the group starting at `start`, and returns the index of its result. Evaluated tokens are
// emptied, and an operator takes the nearest value that is left on each side.
int Formula::parseGroup(std::vector<Token>& tokens, std::size_t start) {
    std::vector<std::size_t> products, sums;
    for (auto at = start; at < tokens.size(); ++at) {
        const char symbol = tokens[at].symbol;
        if (symbol == ')') {
            tokens[at] = {};
            break;
        }
        if (symbol == '(') tokens[at] = {0, at + 1 < tokens.size() ? parseGroup(tokens, at + 1) : -1};
        if (symbol == '*' || symbol == '/') products.push_back(at);
        if (symbol == '+' || symbol == '-') sums.push_back(at);
    }
    const auto empty = [&](std::size_t at) { return !tokens[at].symbol && tokens[at].value < 0; };
    auto last = start;
    for (auto* queue : {&products, &sums})
        for (auto at : *queue) {
            auto left = at, right = at;
            while (left > 0 && empty(--left)) {
            }
            while (right + 1 < tokens.size() && empty(++right)) {
            }
            if (left == at || right == at || tokens[left].value < 0 || tokens[right].value < 0) throw InvalidFormula();
            steps_.push_back({tokens[at].symbol, tokens[left].value, tokens[right].value});
            tokens[at] = tokens[right] = {};
            last = left;
        }
    return std::exchange(tokens[last], {}).value;
}

std::optional<double> Formula::operator()(std::span<const double> values) const {
    if (result_ < 0) return {};
    double fixedBuffer[32];
    std::vector<double> largeBuffer;
    double* numbers = fixedBuffer;
    if (numbers_.size() > std::size(fixedBuffer)) {
        largeBuffer.resize(numbers_.size());
        numbers = largeBuffer.data();
    }
    std::copy(numbers_.begin(), numbers_.end(), numbers);
    for (auto [slot, letter] : letters_) {
        if (letter >= std::ssize(values)) return {};
        numbers[slot] = roundTo15Digits(values[letter]);
    }
    for (auto& step : steps_) {
        auto& left = numbers[step.left];
        const double right = numbers[step.right];
        switch (step.symbol) {
            case '*': left *= right; break;
            case '/': left /= right; break;
            case '+': left += right; break;
            default: left -= right;
        }
        left = roundTo15Digits(left);
    }
    return roundTo15Digits(numbers[result_]);
}

std::optional<double> CAurelFunction::FunctionA(const std::string& formula, std::initializer_list<double> values) {
    static thread_local std::unordered_map<std::string, Formula> cache;
    return cache.try_emplace(formula, formula).first->second({values.begin(), values.size()});
}

double roundTo15Digits(double value) {
    // Fast path: nearly always, the 15 digits are an integer divided by a power of ten, both of which are exact.
    static constexpr double powers[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                        1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};
    const double size = std::abs(value);
    if (size < 1e15 && size == std::trunc(size)) return value + 0.0;
    if (size >= 1e-7 && size < 1e14) {
        int power = 14 - static_cast<int>(std::floor(std::ilogb(size) * 0.30102999566398120));
        if (size * powers[power] >= 1e15) --power;
        const double digits = size * powers[power], whole = std::floor(digits);
        // fma() returns the rounding error of the product.
        const double rest = digits - whole + std::fma(size, powers[power], -digits);
        if (digits >= 1e14 && std::abs(rest - 0.5) > 1e-6) {
            const double exact = (rest > 0.5 ? whole + 1 : whole) / powers[power];
            return value < 0 ? -exact : exact;
        }
    }
    if (!std::isfinite(value)) return value;
    char text[32];
    const auto end = std::to_chars(text, std::end(text), value, std::chars_format::general, 15).ptr;
    std::from_chars(text, end, value);
    return value;
}
