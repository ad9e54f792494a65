#pragma once

#include <functional>

#include "engine/draw/Texture.h"

namespace Engine {

// What a picture shows. Drawings and emoji are painted once: whoever shows one again, even after all others have let go
// of it, gets the same.
struct Painting {
    Texture texture;
    float density = 1;  // pixels for each of its units: small drawings get more, to stay sharp in large windows
    Vector4 border;     // left, bottom, right and top

    // The one that this text describes, or a new one that the function fills; null when that returns false. May be
    // called beside the frames.
    static std::shared_ptr<Painting> Of(const std::string& description, const std::function<bool(Painting&)>& paint);
    // Frees those that nobody shows, the longest unused first, until the others take little room.
    static void Tidy();
};

}
