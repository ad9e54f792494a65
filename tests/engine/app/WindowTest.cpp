/*
 * Opens real windows on SDL's offscreen driver and checks which painter they choose, how they
 * recover, and what they make of keys. A window paints with OpenGL on a real card and with the
 * TexturePainter where the card is imitated by software, so one test swaps OpenGL functions to
 * pretend. Screen, Input and those function pointers are shared by the whole program, so tests put
 * them back when they are done.
 */
#include "engine/app/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "Leaks.h"
#include "engine/app/Input.h"
#include "engine/app/Screen.h"
#include "engine/draw/gl/GlPainter.h"
#include "engine/draw/paint/TexturePainter.h"

using namespace Engine;

namespace {

// On a display that nobody sees.
std::unique_ptr<Window> OpenUnseen() {
    ignoresLeaks = true;
    setenv("DISPLAY", ":0", 1);
    // SDL reads this when video is started, so it must be set before the window opens.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    return Window::Open("Test", Texture(16, 16));
}

// Shows one frame and checks the kind of painter it gets. The flag starts as false, so a window
// that never calls back fails too.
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
    // In libepoxy these functions are pointers that can be replaced. Just the renderer's name is
    // changed; other questions go to the real function.
    const auto ask = std::exchange(epoxy_glGetString, [](GLenum name) {
        // Looked up at the first call, when a context exists. The lambda must not capture, so it
        // can't use the pointer saved outside.
        static const auto card = reinterpret_cast<PFNGLGETSTRINGPROC>(SDL_GL_GetProcAddress("glGetString"));
        return name == GL_RENDERER ? reinterpret_cast<const GLubyte*>("Card") : card(name);
    });
    const std::unique_ptr<Window> window = OpenUnseen();
    ASSERT_TRUE(window);
    ExpectPainter<GlPainter>(*window);
    // Static because the lambda below can't capture. The first question reports a lost context,
    // later ones none.
    static int losses = 1;
    const auto before = std::exchange(epoxy_glGetGraphicsResetStatusKHR,
                                      []() -> GLenum { return losses-- > 0 ? GL_UNKNOWN_CONTEXT_RESET : GL_NO_ERROR; });
    ExpectPainter<GlPainter>(*window);
    // Shows that the window did ask, and so that the loss really happened.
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

TEST(WindowInputTest, ReadsKeysByWhatTheyMeanAndLetsGoWhenTheWindowGoes) {
    const std::unique_ptr<Window> window = OpenUnseen();
    ASSERT_TRUE(window);
    const auto hear = [&](std::initializer_list<SDL_Event> events) {
        Input::Clear();
        // SDL copies the event into its queue, so a local copy will do.
        for (SDL_Event event : events) SDL_PushEvent(&event);
        window->Poll();
        // A copy, because the next call clears the list.
        return std::vector(Input::GetEvents());
    };
    const auto press = [](SDL_Keycode code, SDL_Scancode place, int modifiers = 0) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym = {.scancode = place, .sym = code, .mod = static_cast<Uint16>(modifiers)};
        return event;
    };
    const auto change = [](SDL_WindowEventID what) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = static_cast<Uint8>(what);
        return event;
    };
    // Takes away what opening the window left in the queue, so it doesn't mix with the first
    // events heard.
    window->Poll();

    constexpr SDL_Keycode CYRILLIC_ES = 0x441;
    SDL_Event typed{.type = SDL_TEXTINPUT};
    SDL_strlcpy(typed.text.text, "\u0441", sizeof typed.text.text);
    // On a Russian layout this letter lies on the C key. With Ctrl held the place of the key
    // counts, so it is heard as c, and the text typed along with it is dropped.
    auto heard = hear({press(CYRILLIC_ES, SDL_SCANCODE_C, KMOD_LCTRL), typed});
    ASSERT_EQ(heard.size(), 1) << "a shortcut types nothing";
    EXPECT_EQ(heard[0].text, "c");
    EXPECT_EQ(hear({press(CYRILLIC_ES, SDL_SCANCODE_C), typed}).size(), 2);
    // Without Num Lock the 7 on the keypad means Home, with it a character.
    EXPECT_EQ(hear({press(SDLK_KP_7, SDL_SCANCODE_KP_7)})[0].key, Key::Home);
    EXPECT_EQ(hear({press(SDLK_KP_7, SDL_SCANCODE_KP_7, KMOD_NUM)})[0].key, Key::Letter);

    const SDL_Event space = press(SDLK_SPACE, SDL_SCANCODE_SPACE);
    SDL_Event end = space, button{.type = SDL_MOUSEBUTTONDOWN};
    end.type = SDL_KEYUP;
    button.button.button = SDL_BUTTON_LEFT;
    // The mouse button is still down when the window loses focus, so the pointer is cancelled.
    heard = hear({space, button, end, change(SDL_WINDOWEVENT_FOCUS_LOST)});
    EXPECT_EQ(heard.back().kind, InputEvent::Kind::PointerCancel);
    heard = hear({change(SDL_WINDOWEVENT_FOCUS_GAINED), space, end, space});
    // A release just before the loss counts as part of it and not as the player letting go, so the
    // next press goes on as a repeat.
    EXPECT_TRUE(heard.front().repeated) << "it was held all the time";
    EXPECT_FALSE(heard.back().repeated);
    hear({end});
    // Long enough for the release not to be taken for a consequence of the loss that follows.
    SDL_Delay(50);
    heard = hear({change(SDL_WINDOWEVENT_FOCUS_LOST), change(SDL_WINDOWEVENT_FOCUS_GAINED), space});
    EXPECT_FALSE(heard.back().repeated) << "it was let go long before";
    Input::Clear();
}
