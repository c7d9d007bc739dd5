#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The result of a request: the field Result of its response.
enum ERR_CODE : std::int32_t {
#define ERROR(name, code) name = code,
#include "errors.inc"
};

// Returns the name of a code, or its digits if it has none.
std::string nameOf(ERR_CODE);
std::optional<ERR_CODE> errorNamed(std::string_view name);
