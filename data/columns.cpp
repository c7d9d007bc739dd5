#include "data/columns.h"

#include <fmt/format.h>

#include <cstring>

#include "engine/number.h"

std::string_view trimmed(std::string_view text) {
    constexpr auto blanks = " \t\r\n";
    const auto first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

namespace {
// Calls visit(element) for each element of a comma-separated list, until it returns false.
template <class Visit>
void forEachElement(std::string_view text, Visit visit) {
    for (std::size_t at = 0; at <= text.size();) {
        const auto comma = std::min(text.find(',', at), text.size());
        if (!visit(text.substr(at, comma - at))) return;
        at = comma + 1;
    }
}
}

void parseList(std::string_view text, std::vector<std::uint32_t>& list) {
    forEachElement(text, [&](auto element) {
        const auto number = parseNumber<std::uint32_t>(trimmed(element));
        if (number) list.push_back(*number);
        return number.has_value();
    });
}

void parseList(std::string_view text, std::vector<std::int32_t>& list) {
    forEachElement(text, [&](auto element) {
        element = trimmed(element);
        if (const auto number = parseNumber<std::int32_t>(element); number && element != "0") list.push_back(*number);
        return true;
    });
}

void parseList(std::string_view text, std::vector<std::string_view>& list) {
    forEachElement(text, [&](auto element) {
        if (element != " ") list.push_back(element);
        return element != " ";
    });
}

void parseArray(std::string_view text, void* numbers, std::size_t maxCount) {
    forEachElement(text, [&, at = std::size_t{}](auto element) mutable {
        if (at == maxCount || element == " ") return false;
        if (const auto number = parseNumber<std::int64_t>(trimmed(element)))
            std::memcpy(static_cast<char*>(numbers) + at * 4, &*number, 4);
        return ++at < maxCount;
    });
}

Column& Columns::add(std::string_view name, Column::Kind kind, const void* field) {
    return all.emplace_back(std::string(name), kind, offset(field));
}

void Columns::group(std::string_view name, std::initializer_list<Member> members) {
    auto& column = add(name, Column::group, record_);
    for (auto& member : members) {
        column.members.push_back(offset(&member.list));
        column.memberNames.emplace_back(member.name);
    }
}
