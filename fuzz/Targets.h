#pragma once

#include <string_view>

// What reads bytes that others may have made. Each takes any, and either refuses them as it says that it does or makes
// something sound of them; all else ends the program.
namespace Fuzz {

void Messages(std::string_view bytes);
void Pictures(std::string_view bytes);
void Sounds(std::string_view bytes);
void Saves(std::string_view bytes);

}
