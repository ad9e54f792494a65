#pragma once

#include "local/Feature.h"

// Pictures that the client fetches like any other of the web: those that it has sent, and the server's own, which are
// drawings in "pictures.json" and have the address of their name below "house".
namespace Korvane::Local {

// Makes a drawing into a PNG file, on any thread. Without it the server has no pictures of its own.
inline std::function<std::string(std::string_view drawing)> paintDrawing;

inline constexpr std::string_view SERVER_URL = "http://player.localhost/api", PICTURE_PATH = "/picture/";

// In place of the one that had the name before. Returns its address, which is a new one each time.
std::string KeepPicture(Call& call, const std::string& name, const std::string& picture);
// By the path of its address. Empty for one that isn't there.
std::string GetPicture(Call& call, std::string_view path);

}
