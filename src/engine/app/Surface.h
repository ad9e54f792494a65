#pragma once

#include <memory>

struct SDL_Window;

namespace Engine {

class Painter;

// What a window shows its frames on.
class Surface {
public:
    // By the graphics card, for a window that was opened for it. None where there is none, or one that the processor
    // only imitates.
    static std::unique_ptr<Surface> OfCard(SDL_Window* window);
    // By the processor, for any other window. None where the system takes no pictures.
    static std::unique_ptr<Surface> OfProcessor(SDL_Window* window);

    virtual ~Surface() = default;

    // The painter of a frame of that size, until Show.
    virtual Painter& Begin(int width, int height) = 0;
    // Stretches it over the window.
    virtual void Show() = 0;
    virtual bool KeepsPace() const { return false; }
    // The window no longer shows what it did.
    virtual void ShowAllAgain() {}
    // Replaces what the driver has lost. False when that can't be.
    virtual bool Restore() { return true; }
};

}
