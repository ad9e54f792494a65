#pragma once

#include <string>

struct SDL_Window;

namespace Engine {

// A window's way to the graphics card. It is current from its beginning to its end.
class GlContext {
public:
    // Says what the next window will need for it.
    static void Request();

    // Throws std::runtime_error where there is no OpenGL ES 3.0.
    explicit GlContext(SDL_Window* window);
    ~GlContext();
    GlContext(const GlContext&) = delete;
    GlContext& operator=(const GlContext&) = delete;

    // Of the card that draws now; empty where the processor does.
    struct Card {
        std::string vendor, version;
    };
    static Card GetCard();

    // The processor stands in for the card, and our own painter does that better.
    bool IsSoftware() const;
    // The driver has given up all that was on the card. Only a new context helps.
    bool IsLost() const;

private:
    void* context;
    bool tellsOfLoss = false;
};

}
