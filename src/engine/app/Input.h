#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {

enum class Key {
    None,
    Back,  // the phone's; Escape on a keyboard
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Space,
    Letter,  // any other: see the event's text
};

struct InputEvent {
    enum class Kind { PointerDown, PointerMove, PointerUp, PointerCancel, Scroll, KeyDown, KeyUp, Text, Draft };

    Kind kind = Kind::PointerMove;
    // Of a pointer: 0 is the mouse or the first finger. Places are in the screen's pixels from its lower left corner, y
    // upwards.
    int pointer = 0;
    Vector2 place;
    Vector2 scroll;  // in notches, y upwards
    Key key = Key::None;
    bool shift = false;
    bool control = false;
    bool repeated = false;  // the key is held: only what is typed into counts that again
    // What was typed, the letter of a key ("c"), or as a draft all that an input method has composed so far.
    std::string text;
};

// What the player did since the last frame. The app fills it before the frame, a test by itself.
namespace Input {

void Push(InputEvent event);
const std::vector<InputEvent>& GetEvents();
bool WentDown(Key key);  // not while it is held
// Forgets the events. Called at the end of the frame.
void Clear();

// Lets go of all that is held, as nobody tells any more when the player does: that is no click.
void CancelPointers();

// Where the mouse or the first finger is, and how many fingers or buttons are down.
Vector2 GetPointer();
int GetPointersDown();

// Asks for text events, with the keyboard of a phone beside the rectangle of the screen that is typed into.
void StartText(const Rect& place);
void StopText();
bool IsTextWanted();

std::string GetClipboard();
void SetClipboard(const std::string& text);

}

}
