#pragma once

#include "local/Feature.h"

// Pictures that the client has sent, and fetches like any other of the web.
namespace Korvane::Local {

inline constexpr std::string_view SERVER_URL = "http://player.localhost/api", PICTURE_PATH = "/picture/";

// In place of the one that had the name before. Returns its address, which is a new one each time.
std::string KeepPicture(Call& call, const std::string& name, const std::string& picture);
// By the path of its address. Empty for one that isn't there.
std::string GetPicture(Call& call, std::string_view path);

}
