#pragma once

#include <string>
#include <string_view>

#include "core/Namespaces.h"
#include "engine/describe/Value.h"

// The formats that texts name in their places, besides the patterns for numbers: "You have {0:Plural; spin; spins}".
// Start-up sets it as StringTableUtils::customProvider.
namespace Korvane::KorvaneFormatProvider {

// The format is a name with its options behind it, all separated by ";". Throws FormatError for a value that it doesn't
// fit, and for a missing option.
std::string Format(const Value& value, std::string_view format);

}
