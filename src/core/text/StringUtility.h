#pragma once

#include <string>
#include <string_view>

#include "core/Namespaces.h"

// Cleans and checks what players type.
namespace Korvane {

namespace StringUtility {

bool IsNullOrWhiteSpace(std::string_view text);
// Without white space around it, and without tabs and line breaks within.
std::string RemoveTrimAndNewline(std::string_view text);
std::string UnFormatColorTags(std::string_view text);
// Returns whether there was any.
bool ReplaceAll(std::string& text, std::string_view from, std::string_view to);

}

namespace RegexUtilities {

// Its domain may be in any script.
bool IsValidEmail(std::string_view text);
// Codes do without I, L, O, 0 and 1, which are taken for each other.
bool IsValidCode(std::string_view text);

}

}
