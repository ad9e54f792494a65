#include "engine/app/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "Leaks.h"
#include "engine/app/Screen.h"
#include "engine/draw/gl/GlPainter.h"
#include "engine/draw/paint/TexturePainter.h"

using namespace Engine;

namespace {

// On a display that nobody sees.
std::unique_ptr<Window> OpenUnseen() {
    ignoresLeaks = true;
    setenv("DISPLAY", ":0", 1);
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    return Window::Open("Test", Texture(16, 16));
}

template <class Wanted>
void ExpectPainter(Window& window) {
    bool isWanted = false;
    window.Show([&](Painter& painter) {
        isWanted = dynamic_cast<Wanted*>(&painter);
        EXPECT_EQ(painter.GetSize(), Screen::Current().GetSize());
    });
    EXPECT_TRUE(isWanted);
}

}

// Here the renderer in software passes for a card.
TEST(CardWindowTest, GoesOnAfterALossAndInAnotherSize) {
    const auto ask = std::exchange(epoxy_glGetString, [](GLenum name) {
        static const auto card = reinterpret_cast<PFNGLGETSTRINGPROC>(SDL_GL_GetProcAddress("glGetString"));
        return name == GL_RENDERER ? reinterpret_cast<const GLubyte*>("Card") : card(name);
    });
    const std::unique_ptr<Window> window = OpenUnseen();
    ASSERT_TRUE(window);
    ExpectPainter<GlPainter>(*window);
    static int losses = 1;
    const auto before = std::exchange(epoxy_glGetGraphicsResetStatusKHR,
                                      []() -> GLenum { return losses-- > 0 ? GL_UNKNOWN_CONTEXT_RESET : GL_NO_ERROR; });
    ExpectPainter<GlPainter>(*window);
    EXPECT_LE(losses, 0);
    epoxy_glGetGraphicsResetStatusKHR = before;
    Screen::Current().width = 700;
    ExpectPainter<GlPainter>(*window);
    Screen::Current() = {};
    epoxy_glGetString = ask;
}

TEST(ProcessorWindowTest, StandsInForACardThatIsOnlyImitated) {
    const std::unique_ptr<Window> window = OpenUnseen();
    ASSERT_TRUE(window);
    ExpectPainter<TexturePainter>(*window);
    Screen::Current().width = 700;  // stretched over the window
    ExpectPainter<TexturePainter>(*window);
    Screen::Current() = {};
}
