#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/app/HeldInput.h"
#include "engine/base/Math.h"

namespace Engine {

class Painter;
class Texture;

// The window on the player's display: shows frames, and turns what the player does into input.
class Window {
public:
    // As large as the screen asks for, or as the display has room for. None where there is no display. The icon is what
    // the desktop shows for it.
    static std::unique_ptr<Window> Open(const char* title, const Texture& icon);
    ~Window();

    // Passes on all that has happened. False when the player wants to leave.
    bool Poll();
    // Has a frame drawn in the size of the screen, and shows it. Nothing while nobody can see it.
    void Show(const std::function<void(Painter&)>& draw);
    // Showing waits for the display.
    bool KeepsPace() const;

private:
    struct Handles;
    explicit Window(std::unique_ptr<Handles> handles);

    void Minimize(bool minimized);
    void FollowScreen();
    void FollowWindow();
    Vector2 ToScreen(float x, float y) const;
    int PointerOf(int64_t finger);

    std::unique_ptr<Handles> handles;
    std::vector<int64_t> fingers;  // their place is the pointer's number
    HeldInput heldInput;
    bool isMinimized = false;
    bool isShortcut = false;  // the key that went down last: it types nothing
};

}
