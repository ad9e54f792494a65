#pragma once

#include <string>
#include <string_view>

namespace Engine {

struct Painting;

// Pictures that are kept as SVG. Only content brings them: what comes from the web is PNG or JPEG.
namespace Drawing {

bool Is(std::string_view data);
// Throws std::runtime_error when it is broken or doesn't tell its size. Its root may tell the borders that it keeps
// when it is stretched: data-border="left bottom right top".
void Paint(std::string_view text, Painting& to);
// As a file that anybody can read.
std::string ToPng(std::string_view text);

}

}
