#include "engine/app/Input.h"

#include <SDL_clipboard.h>
#include <SDL_keyboard.h>

#include <algorithm>

#include "engine/app/Screen.h"

namespace Engine {

namespace {

std::vector<InputEvent> events;
Vector2 pointer;
int pointersDown = 0;
bool textWanted = false;

}

void Input::Push(InputEvent event) {
    using Kind = InputEvent::Kind;
    if (event.kind == Kind::PointerDown) ++pointersDown;
    if (event.kind == Kind::PointerUp || event.kind == Kind::PointerCancel)
        pointersDown = std::max(0, pointersDown - 1);
    if (event.kind <= Kind::Scroll && event.pointer == 0) pointer = event.place;
    events.push_back(std::move(event));
}

const std::vector<InputEvent>& Input::GetEvents() { return events; }
bool Input::WentDown(Key key) {
    return std::ranges::any_of(
        events, [key](const InputEvent& event) { return event.kind == InputEvent::Kind::KeyDown && event.key == key; });
}
void Input::Clear() { events.clear(); }
Vector2 Input::GetPointer() { return pointer; }
int Input::GetPointersDown() { return pointersDown; }

void Input::StartText(const Rect& place) {
    textWanted = true;
    const SDL_Rect rect{static_cast<int>(place.x),
                        static_cast<int>(static_cast<float>(Screen::Current().height) - place.Top()),
                        static_cast<int>(place.width), static_cast<int>(place.height)};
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
