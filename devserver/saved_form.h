#pragma once
#include <map>
#include <optional>
#include <set>

#include "protocol/fields.h"
#include "protocol/wire.h"

// Converts saved values to bytes and back: numbers, floats, strings, times, optionals, vectors, sets, maps, and plain
// structs of those. Members of a struct are identified by their position. A member that is missing in the bytes keeps
// its default value, so add new ones at the end.
namespace Server::SavedForm {
using namespace ServerNet::Protocol;

template <class T, template <class...> class Family>
constexpr bool is = false;
template <template <class...> class Family, class... Parts>
constexpr bool is<Family<Parts...>, Family> = true;
template <class T>
constexpr bool isContainer = is<T, std::vector> || is<T, std::set> || is<T, std::map>;

template <class T, class Visit>
void eachPart(T& whole, Visit visit) {
    if constexpr (is<std::remove_const_t<T>, std::pair>) {
        visit(1, whole.first);
        visit(2, whole.second);
    } else if constexpr (requires { whole.begin(); }) {  // an array
        for (std::uint32_t number = 0; auto& part : whole) visit(++number, part);
    } else {
        eachField(whole, visit);
    }
}

template <class T>
void write(Writer& out, std::uint32_t number, const T& value) {
    if constexpr (Number<T>) {
        out.number(number, static_cast<std::uint64_t>(value));
    } else if constexpr (std::same_as<T, float>) {
        out.float32(number, value);
    } else if constexpr (std::same_as<T, std::string>) {
        out.text(number, value);
    } else if constexpr (std::same_as<T, DateTime>) {
        out.time(number, value);
    } else if constexpr (is<T, std::optional>) {
        if (value) write(out, number, *value);
    } else if constexpr (isContainer<T>) {
        static_assert(!isContainer<typename T::value_type>, "put the inner list into a struct");
        for (const auto& element : value) write(out, number, element);
    } else {
        out.record(number, [&] { eachPart(value, [&](std::uint32_t at, auto& part) { write(out, at, part); }); });
    }
}

template <class T>
void read(Reader& in, T& value) {
    if constexpr (Number<T>) {
        value = static_cast<T>(in.int64());
    } else if constexpr (std::same_as<T, float>) {
        value = in.float32();
    } else if constexpr (std::same_as<T, std::string>) {
        value = in.bytes();
    } else if constexpr (std::same_as<T, DateTime>) {
        value = in.time();
    } else if constexpr (is<T, std::optional>) {
        read(in, value.emplace());
    } else if constexpr (is<T, std::map>) {
        std::pair<typename T::key_type, typename T::mapped_type> entry;
        read(in, entry);
        value.insert(std::move(entry));
    } else if constexpr (isContainer<T>) {
        typename T::value_type element{};
        read(in, element);
        value.insert(value.end(), std::move(element));
    } else {
        for (Reader inside(in.bytes()); inside.next();) {
            bool found = false;
            eachPart(value, [&](std::uint32_t at, auto& part) {
                if (at == inside.number) read(inside, part), found = true;
            });
            if (!found) inside.skip();
        }
    }
}

template <class T>
std::string bytesOf(const T& value) {
    Writer out;
    write(out, 1, value);
    return out.take();
}

template <class T>
T from(std::string_view bytes) {
    T value{};
    for (Reader in(bytes); in.next();) read(in, value);
    return value;
}

}
