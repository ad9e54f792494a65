/*
 * Paints frames in memory and copies the changed parts to the window's own surface. Begin fits the
 * frame to the wanted size and hands out its painter; Show finishes the painting, collects the
 * painted runs as rectangles, copies them, stretched where the sizes differ, and has SDL update
 * just those. A new frame size or ShowAllAgain makes the next Show copy everything once.
 */
#include <SDL.h>

#include "engine/app/Surface.h"
#include "engine/base/Log.h"
#include "engine/draw/paint/TexturePainter.h"

namespace Engine {

namespace {

// Hands the window only what has changed.
class ProcessorSurface final : public Surface {
public:
    explicit ProcessorSurface(SDL_Window* window) : window(window) {}

    Painter& Begin(int width, int height) override {
        if (frame.GetWidth() != width || frame.GetHeight() != height) {
            frame.Resize(width, height);
            // The surface borrows the frame's pixels instead of copying them, so it has to be made
            // anew whenever Resize may have moved them.
            picture.reset(SDL_CreateRGBSurfaceWithFormatFrom(frame.EditPixels().data(), width, height, 32,
                                                             width * static_cast<int>(sizeof(Pixel)),
                                                             SDL_PIXELFORMAT_RGBA32));
            SDL_SetSurfaceBlendMode(picture.get(), SDL_BLENDMODE_NONE);
            showsAll = true;
        }
        painter.Begin(frame, ToPixel({0, 0, 0, 1}));
        return painter;
    }

    void Show() override {
        painter.Finish();
        // Asked for at each frame, because SDL invalidates the surface when the window's size
        // changes.
        SDL_Surface* const screen = SDL_GetWindowSurface(window);
        if (!screen || !picture) return;
        changed.clear();
        for (const Tiles::Band& band : painter.GetPainted())
            for (const auto& [left, right] : band.runs)
                changed.push_back({left, band.top, right - left, band.bottom - band.top});
        if (changed.empty() && !showsAll) return;
        if (std::exchange(showsAll, false)) {
            SDL_BlitScaled(picture.get(), nullptr, screen, nullptr);
            SDL_UpdateWindowSurface(window);
            return;
        }
        const bool isStretched = screen->w != frame.GetWidth() || screen->h != frame.GetHeight();
        for (SDL_Rect& part : changed) {
            SDL_Rect place = isStretched ? Stretch(part, *screen) : part;
            SDL_BlitScaled(picture.get(), &part, screen, &place);
            // From here on the list holds places on the window, which is what the update below
            // needs.
            part = place;
        }
        SDL_UpdateWindowSurfaceRects(window, changed.data(), static_cast<int>(changed.size()));
    }

    void ShowAllAgain() override { showsAll = true; }

private:
    // Where a part of the frame lies on the window.
    SDL_Rect Stretch(const SDL_Rect& part, const SDL_Surface& screen) const {
        const auto across = [&](int x) { return x * screen.w / frame.GetWidth(); };
        const auto down = [&](int y) { return y * screen.h / frame.GetHeight(); };
        const int left = across(part.x), top = down(part.y);
        // Sizes come from scaled edges, so that neighbours meet without a gap. From 100 to 150
        // pixels, x = 1 with width 1 covers 1 to 3, and the next part starts at 3.
        return {left, top, across(part.x + part.w) - left, down(part.y + part.h) - top};
    }

    struct Free {
        void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
    };

    SDL_Window* const window;
    // Stands before picture, which is therefore freed first, while the pixels it borrows still
    // exist.
    Texture frame;
    TexturePainter painter;
    std::unique_ptr<SDL_Surface, Free> picture;  // the frame's pixels, as the window's library sees them
    std::vector<SDL_Rect> changed;
    bool showsAll = true;
};

}

std::unique_ptr<Surface> Surface::OfProcessor(SDL_Window* window) {
    if (SDL_GetWindowSurface(window)) return std::make_unique<ProcessorSurface>(window);
    Log::Info("The window can't show anything: {}.", SDL_GetError());
    return nullptr;
}

}
