/*
 * Keeps the input of the current frame in one queue that the whole program shares. Push appends to
 * it, GetEvents and WentDown read it, and Clear empties it. The pointer's place, the pointers that
 * are down and the wish for text outlive Clear, since they describe a state and not a happening.
 */
#include "engine/app/Input.h"

#include <SDL_clipboard.h>
#include <SDL_keyboard.h>
#include <SDL_video.h>

#include <algorithm>

#include "engine/app/Screen.h"

namespace Engine {

namespace {

std::vector<InputEvent> events;
Vector2 pointer;
std::vector<InputEvent> held;  // the last event of each pointer that is down
bool textWanted = false;

}

void Input::Push(InputEvent event) {
    using Kind = InputEvent::Kind;
    // Relies on the order of Kind: the four pointer kinds come first, then Scroll, then keys and
    // text.
    if (event.kind <= Kind::Scroll && event.pointer == 0) pointer = event.place;
    if (event.kind < Kind::Scroll) {
        // Taking the old entry out first leaves at most one for each pointer. A move is kept only
        // if the pointer was down, so a hovering mouse never counts as held.
        const bool wasHeld = std::erase_if(held, [&](const InputEvent& each) { return each.pointer == event.pointer; });
        if (event.kind == Kind::PointerDown || (wasHeld && event.kind == Kind::PointerMove)) held.push_back(event);
    }
    events.push_back(std::move(event));
}

const std::vector<InputEvent>& Input::GetEvents() { return events; }
bool Input::WentDown(Key key) {
    return std::ranges::any_of(events, [key](const InputEvent& event) {
        return event.kind == InputEvent::Kind::KeyDown && event.key == key && !event.repeated;
    });
}
void Input::Clear() { events.clear(); }
void Input::CancelPointers() {
    // Emptying held first means that a second call adds nothing. Each cancel carries the pointer's
    // last place.
    for (InputEvent& event : std::exchange(held, {})) {
        event.kind = InputEvent::Kind::PointerCancel;
        events.push_back(std::move(event));
    }
}
Vector2 Input::GetPointer() { return pointer; }
int Input::GetPointersDown() { return static_cast<int>(held.size()); }

void Input::StartText(const Rect& place) {
    textWanted = true;
    // A window may count in other units than the screen's pixels.
    const Vector2 screen = Screen::Current().GetSize();
    int width = Screen::Current().width, height = Screen::Current().height;
    if (SDL_Window* const window = SDL_GetKeyboardFocus()) SDL_GetWindowSize(window, &width, &height);
    const float across = static_cast<float>(width) / screen.x, down = static_cast<float>(height) / screen.y;
    // SDL counts y downwards, so the upper edge becomes its y. With 2560 pixels across a window of
    // 1280 units, x = 600 becomes 300.
    const SDL_Rect rect{static_cast<int>(place.x * across), static_cast<int>((screen.y - place.Top()) * down),
                        static_cast<int>(place.width * across), static_cast<int>(place.height * down)};
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}

void Input::StopText() {
    textWanted = false;
    SDL_StopTextInput();
}

bool Input::IsTextWanted() { return textWanted; }

std::string Input::GetClipboard() {
    char* const text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Input::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

}
