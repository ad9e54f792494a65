#pragma once

#include <gtest/gtest.h>

#include <SDL.h>

#include <optional>

#include "Leaks.h"
#include "engine/draw/gl/GlContext.h"
#include "engine/draw/gl/GlPainter.h"

namespace Test {

using namespace Engine;

// A graphics card that the processor imitates, so that every machine has one.
class TestCard {
public:
    TestCard() {
        ignoresLeaks = true;
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // a test that hangs can be ended
        if (SDL_VideoInit("offscreen") != 0) throw std::runtime_error(SDL_GetError());
        GlContext::Request();
        window = SDL_CreateWindow("Test", 0, 0, 64, 64, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        Renew();
    }
    ~TestCard() {
        painter.reset();
        context.reset();
        SDL_DestroyWindow(window);
        SDL_VideoQuit();
    }
    TestCard(const TestCard&) = delete;
    TestCard& operator=(const TestCard&) = delete;

    // All that was on it is gone.
    void Renew() {
        painter.reset();
        context.reset();
        context.emplace(window);
        painter.emplace();
    }

    SDL_Window* window;
    std::optional<GlContext> context;
    std::optional<GlPainter> painter;
};

// Both round in their own way, and put the pixels whose middle an edge goes through on one or the other side of it.
constexpr int LARGEST_DIFFERENCE = 4;          // of 255, in any channel
constexpr double MOST_PIXELS_AT_EDGES = 0.01;  // of all

inline void ExpectAlike(const Texture& one, const Texture& other, const std::string& what) {
    ASSERT_EQ(one.GetSize(), other.GetSize());
    size_t differing = 0;
    for (size_t i = 0; i < one.GetPixels().size(); ++i)
        for (int shift = 0; shift < 32; shift += 8) {
            const auto channel = [&](const Texture& of) { return static_cast<int>(of.GetPixels()[i] >> shift & 255); };
            if (std::abs(channel(one) - channel(other)) <= LARGEST_DIFFERENCE) continue;
            ++differing;
            break;
        }
    EXPECT_LE(static_cast<double>(differing), MOST_PIXELS_AT_EDGES * static_cast<double>(one.GetPixels().size()))
        << what;
}

}
