#include "data/formula.h"

#include <charconv>
#include <cmath>
#include <unordered_map>

namespace {
// Thrown for an invalid formula.
struct Wrong {};

double literal(std::string_view text) {
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    double number = 0;
    const auto end = text.data() + text.size();
    const bool digit = text[0] == '.' || (text[0] >= '0' && text[0] <= '9');
    const auto result = std::from_chars(text.data(), end, number);
    if (!digit || result.ec != std::errc() || result.ptr != end) throw Wrong();
    return number;
}
}

Formula::Formula(std::string_view text) {
    try {
        read(text);
    } catch (const Wrong&) {
        result_ = -1;
    }
}

void Formula::read(std::string_view text) {
    std::vector<Token> tokens;
    constexpr std::string_view signs = "()*/+-";
    for (std::size_t at = 0; at < text.size();) {
        const char c = text[at];
        if (c == ' ') {
            ++at;
        } else if (signs.find(c) != signs.npos) {
            tokens.push_back({c, -1});
            ++at;
        } else {
            tokens.push_back({0, static_cast<int>(numbers_.size())});
            if (c >= 'a' && c <= 'k') {
                letters_.emplace_back(numbers_.size(), c - 'a');
                numbers_.push_back(0);
                ++at;
            } else {
                const auto end = std::min(text.find_first_of(signs, at), text.size());
                numbers_.push_back(literal(text.substr(at, end - at)));
                at = end;
            }
        }
    }
    constexpr int mostBrackets = 1000;  // limits the recursion of group()
    if (tokens.empty() || std::ranges::count(text, '(') > mostBrackets) throw Wrong();
    result_ = group(tokens, 0);
}

// Adds the steps that evaluate the group starting at `start`, and returns the index of its result. Evaluated tokens are
// emptied, and an operator takes the nearest value that is left on each side.
int Formula::group(std::vector<Token>& tokens, std::size_t start) {
    std::vector<std::size_t> products, sums;
    for (auto at = start; at < tokens.size(); ++at) {
        const char sign = tokens[at].sign;
        if (sign == ')') {
            tokens[at] = {};
            break;
        }
        if (sign == '(') tokens[at] = {0, at + 1 < tokens.size() ? group(tokens, at + 1) : -1};
        if (sign == '*' || sign == '/') products.push_back(at);
        if (sign == '+' || sign == '-') sums.push_back(at);
    }
    const auto empty = [&](std::size_t at) { return !tokens[at].sign && tokens[at].value < 0; };
    auto last = start;
    for (auto* queue : {&products, &sums})
        for (auto at : *queue) {
            auto left = at, right = at;
            while (left > 0 && empty(--left)) {
            }
            while (right + 1 < tokens.size() && empty(++right)) {
            }
            if (left == at || right == at || tokens[left].value < 0 || tokens[right].value < 0) throw Wrong();
            steps_.push_back({tokens[at].sign, tokens[left].value, tokens[right].value});
            tokens[at] = tokens[right] = {};
            last = left;
        }
    return std::exchange(tokens[last], {}).value;
}

std::optional<double> Formula::operator()(std::span<const double> values) const {
    if (result_ < 0) return {};
    double few[32];
    std::vector<double> many;
    double* numbers = few;
    if (numbers_.size() > std::size(few)) {
        many.resize(numbers_.size());
        numbers = many.data();
    }
    std::copy(numbers_.begin(), numbers_.end(), numbers);
    for (auto [place, letter] : letters_) {
        if (letter >= std::ssize(values)) return {};
        numbers[place] = rounded15(values[letter]);
    }
    for (auto& step : steps_) {
        auto& left = numbers[step.left];
        const double right = numbers[step.right];
        switch (step.sign) {
            case '*': left *= right; break;
            case '/': left /= right; break;
            case '+': left += right; break;
            default: left -= right;
        }
        left = rounded15(left);
    }
    return rounded15(numbers[result_]);
}

std::optional<double> CAurelFunction::FunctionA(const std::string& formula, std::initializer_list<double> values) {
    static thread_local std::unordered_map<std::string, Formula> known;
    return known.try_emplace(formula, formula).first->second({values.begin(), values.size()});
}

double rounded15(double value) {
    // Fast path: nearly always, the 15 digits are an integer divided by a power of ten, both of which are exact.
    static constexpr double powers[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                        1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};
    const double size = std::abs(value);
    if (size < 1e15 && size == std::trunc(size)) return value + 0.0;
    if (size >= 1e-7 && size < 1e14) {
        int power = 14 - static_cast<int>(std::floor(std::ilogb(size) * 0.30102999566398120));
        if (size * powers[power] >= 1e15) --power;
        const double digits = size * powers[power], whole = std::floor(digits);
        const double rest = digits - whole + std::fma(size, powers[power], -digits);  // with the product's error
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
