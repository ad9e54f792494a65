/*
 * Repairs what SDL tells of keys and the left mouse button when the window loses or regains the
 * player's attention. Follow compares the button's real state with what is known and may push a
 * press; Correct changes events before they are used. Both share the button's state, while the key
 * lists serve Correct alone.
 */
#include "engine/app/HeldInput.h"

#include <SDL.h>

#include <algorithm>

namespace Engine {

void HeldInput::Follow(SDL_Window* window) {
    if (button == Button::Known) return;
    if (!(SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)) {
        // LetGo lasts until the next call, so a release that still arrives for the old press isn't
        // taken for a new click.
        button = button == Button::Held ? Button::LetGo : Button::Missed;
        return;
    }
    constexpr Uint32 IN_FRONT = SDL_WINDOW_INPUT_FOCUS | SDL_WINDOW_MOUSE_FOCUS;
    // A button held since before must first be seen up. Only then is a press over the window in
    // front a new one.
    if (button != Button::Missed || (SDL_GetWindowFlags(window) & IN_FRONT) != IN_FRONT) return;
    button = Button::Known;
    SDL_Event press{.type = SDL_MOUSEBUTTONDOWN};
    press.button.button = SDL_BUTTON_LEFT;
    SDL_GetMouseState(&press.button.x, &press.button.y);
    SDL_PushEvent(&press);
}

void HeldInput::Correct(SDL_Event& event) {
    constexpr Uint32 AT_ONCE = 30;  // milliseconds: no player lets go and leaves so quickly
    if (event.common.timestamp - lastEnd > AT_ONCE) ended.clear();
    if (event.type == SDL_WINDOWEVENT) {
        const Uint8 what = event.window.event;
        if (what == SDL_WINDOWEVENT_FOCUS_GAINED) returned = event.window.timestamp;
        // SDL ends all keys just before.
        if (what == SDL_WINDOWEVENT_FOCUS_LOST) held = ended;
        if ((what == SDL_WINDOWEVENT_FOCUS_LOST || what == SDL_WINDOWEVENT_HIDDEN) && button == Button::Known &&
            SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)
            button = Button::Held;
    }
    if (event.type == SDL_MOUSEBUTTONUP && event.button.button == SDL_BUTTON_LEFT &&
        std::exchange(button, Button::Known) == Button::Missed) {
        // The whole click fell between two frames.
        SDL_PushEvent(&event);
        event.type = SDL_MOUSEBUTTONDOWN;
    }
    if (event.type == SDL_KEYDOWN) CorrectKey(event);
    if (event.type == SDL_KEYUP) {
        ended.push_back(event.key.keysym.scancode);
        lastEnd = event.key.timestamp;
    } else ended.clear();
}

void HeldInput::CorrectKey(SDL_Event& event) {
    constexpr Uint32 LONGEST_WAIT = 700;  // milliseconds until a key that is held repeats
    const bool wasHeld = std::erase(held, event.key.keysym.scancode) > 0;
    // Back at 5000, a held key that comes at 5400 is a repeat; at 5800 it is a new press. It is
    // off the list either way, so its next press counts as usual.
    if (wasHeld && event.key.timestamp - returned < LONGEST_WAIT) event.key.repeat = 1;
}

}
