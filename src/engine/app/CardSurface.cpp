/*
 * Shows frames through OpenGL on the graphics card. Restore makes the context and its painter, or
 * makes them anew after a loss, and must have succeeded before Begin and Show are used. When it
 * fails, the caller gets no surface or false, and can paint with the processor instead.
 */
#include <SDL.h>

#include <stdexcept>

#include "engine/app/Surface.h"
#include "engine/base/Log.h"
#include "engine/draw/gl/GlContext.h"
#include "engine/draw/gl/GlPainter.h"

namespace Engine {

namespace {

struct Card {
    explicit Card(SDL_Window* window) : context(window) {
        // OpenGL in software counts as a failure too.
        if (context.IsSoftware()) throw std::runtime_error("there is only a renderer in software");
    }
    // Stands before the painter, so it is made first and destroyed last.
    GlContext context;
    GlPainter painter;
};

class CardSurface final : public Surface {
public:
    explicit CardSurface(SDL_Window* window) : window(window) {}

    bool Restore() override {
        if (card && !card->context.IsLost()) return true;
        // The lost context goes before a new one is made for the same window.
        card.reset();
        try {
            card = std::make_unique<Card>(window);
        } catch (const std::runtime_error& why) {
            Log::Info("The processor paints, as OpenGL can't: {}.", why.what());
            return false;
        }
        // The interval belongs to the current context, so it is set again for each new one. SDL
        // returns 0 if it was accepted.
        keepsPace = SDL_GL_SetSwapInterval(1) == 0;
        return true;
    }

    Painter& Begin(int width, int height) override {
        card->painter.Begin(width, height, ToPixel({0, 0, 0, 1}));
        return card->painter;
    }

    void Show() override {
        card->painter.Finish();
        int width = 0, height = 0;
        // In pixels, which can differ from the window's size and from the size that was painted.
        SDL_GL_GetDrawableSize(window, &width, &height);
        card->painter.Show(width, height);
        SDL_GL_SwapWindow(window);
    }

    bool KeepsPace() const override { return keepsPace; }

private:
    SDL_Window* const window;
    std::unique_ptr<Card> card;
    bool keepsPace = false;
};

}

std::unique_ptr<Surface> Surface::OfCard(SDL_Window* window) {
    auto surface = std::make_unique<CardSurface>(window);
    return surface->Restore() ? std::move(surface) : nullptr;
}

}
