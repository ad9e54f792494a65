#pragma once

#include <memory>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {

class Texture;

// The window on the player's display: shows frames, and turns what the player does into input.
class Window {
public:
    // None where there is no display.
    static std::unique_ptr<Window> Open(const char* title);
    ~Window();

    // Passes on all that has happened. False when the player wants to leave.
    bool Poll();
    // Shows a frame, as large as fits.
    void Show(const Texture& frame);

private:
    struct Handles;
    explicit Window(std::unique_ptr<Handles> handles);

    void FollowScreen();
    void FollowWindow();
    Vector2 ToScreen(float x, float y) const;
    int PointerOf(int64_t finger);

    std::unique_ptr<Handles> handles;
    std::vector<int64_t> fingers;  // their place is the pointer's number
};

}
