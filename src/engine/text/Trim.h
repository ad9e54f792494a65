#pragma once

#include <string>
#include <string_view>

namespace Engine {

// Without the blanks of any kind around it, nor letters there that nobody sees: a text of nothing else is empty.
std::string Trim(std::string_view text);
// The same for a code that may have been copied with invisible letters in it.
std::string TrimCode(std::string_view text);

}
