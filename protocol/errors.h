#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// What came of a request: the field Result of its answer.
enum ERR_CODE : std::int32_t {
#define ERROR(name, code) name = code,
#include "errors.inc"
};

// The name as written, or the digits of a code that has none.
std::string nameOf(ERR_CODE);
std::optional<ERR_CODE> errorNamed(std::string_view name);
