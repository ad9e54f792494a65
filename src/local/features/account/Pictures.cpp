/*
 * Keeps pictures in the player's store under a name and finds them again by the path of their
 * address. Below "house/" a drawing of the catalogue is painted instead, if there is a painter.
 */
#include "local/features/account/Pictures.h"

#include <fmt/core.h>

#include "wire/messages/Account.h"

namespace Korvane::Local {

namespace {

// In bytes: 1 << 20 is 1048576, and a picture of just that size still passes.
constexpr size_t LARGEST_PICTURE = 1 << 20;

std::string& Picture(Call& call, const std::string& name) {
    return call.player.Kept<UploadImageRequest>("picture/" + name).screenshot;
}

}

std::string KeepPicture(Call& call, const std::string& name, const std::string& picture) {
    if (picture.empty() || picture.size() > LARGEST_PICTURE) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    Picture(call, name) = picture;
    // The ordinal at the end makes the address new. GetPicture cuts it off: "/picture/face/12"
    // leads to "face".
    return fmt::format("{}{}{}/{}", SERVER_URL, PICTURE_PATH, name, call.ordinal);
}

std::string GetPicture(Call& call, std::string_view path) {
    if (!path.starts_with(PICTURE_PATH)) return "";
    path.remove_prefix(PICTURE_PATH.size());
    constexpr std::string_view HOUSE = "house/";
    if (path.starts_with(HOUSE)) {
        path.remove_prefix(HOUSE.size());
        const Json* const drawing = call.catalogue["pictures"].Find(path.substr(0, path.find('/')));
        return drawing && paintDrawing ? paintDrawing(drawing->Text()) : "";
    }
    return Picture(call, std::string(path.substr(0, path.find('/'))));
}

}
