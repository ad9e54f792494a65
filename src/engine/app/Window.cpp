/*
 * Opens the window, for the graphics card if possible and otherwise for the processor, and ties it
 * to the shared Screen, Input and World. Poll drains SDL's queue, lets HeldInput correct each
 * event before it becomes an InputEvent, and then applies the game's wishes; Show draws a frame
 * and presents it. Sizes travel both ways: FollowWindow brings the window's into Screen,
 * FollowScreen takes the game's to the window. Handles owns the SDL objects and remembers in
 * applied the state last dealt with, so that FollowScreen acts on differences alone.
 */
#include "engine/app/Window.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>

#include "engine/app/Input.h"
#include "engine/app/Screen.h"
#include "engine/app/Surface.h"
#include "engine/draw/Texture.h"
#include "engine/draw/gl/GlContext.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

// Larger windows show frames of half the size: no eye misses the rest, and any processor keeps up.
constexpr int MOST_PIXELS = 2560 * 1600;

// What the keypad does while it types no digits.
SDL_Keycode WithoutNumLock(SDL_Keycode code) {
    switch (code) {
    case SDLK_KP_PERIOD: return SDLK_DELETE;
    case SDLK_KP_1: return SDLK_END;
    case SDLK_KP_2: return SDLK_DOWN;
    case SDLK_KP_3: return SDLK_PAGEDOWN;
    case SDLK_KP_4: return SDLK_LEFT;
    case SDLK_KP_6: return SDLK_RIGHT;
    case SDLK_KP_7: return SDLK_HOME;
    case SDLK_KP_8: return SDLK_UP;
    case SDLK_KP_9: return SDLK_PAGEUP;
    default: return code;
    }
}

// The keypad's digits and period go through WithoutNumLock first when Num Lock is off, so keypad 7
// is Home then and a Letter with the sign of its code otherwise.
Key KeyOf(const SDL_Keysym& key) {
    switch (key.mod & KMOD_NUM ? key.sym : WithoutNumLock(key.sym)) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Enter;
    case SDLK_TAB: return Key::Tab;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_PAGEUP: return Key::PageUp;
    case SDLK_PAGEDOWN: return Key::PageDown;
    case SDLK_SPACE: return Key::Space;
    default: return Key::Letter;
    }
}

// The sign by which shortcuts know a key: where the layout writes no Latin letters, the one that is usual in its place.
std::string SignOf(const SDL_Keysym& key) {
    // Printable ASCII codes are their own characters: SDL gives the C key the code 'c', with or
    // without Shift.
    if (key.sym > ' ' && key.sym < 127) return {static_cast<char>(key.sym)};
    // Scancodes name places on the keyboard, and those from A to Z follow each other. On a
    // Cyrillic layout the key in the place of C so still yields "c"; keys outside that range have
    // no sign.
    if (key.scancode < SDL_SCANCODE_A || key.scancode > SDL_SCANCODE_Z) return "";
    return {static_cast<char>('a' + key.scancode - SDL_SCANCODE_A)};
}

InputEvent ToInput(const SDL_KeyboardEvent& event) {
    const SDL_Keysym& pressed = event.keysym;
    const Key key = KeyOf(pressed);
    // Only a Letter carries text. Poll depends on that: Ctrl with a named key such as Enter is no
    // shortcut there, as its text is empty.
    return {.kind = event.type == SDL_KEYDOWN ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp,
            .key = key,
            .shift = (pressed.mod & KMOD_SHIFT) != 0,
            .control = (pressed.mod & KMOD_CTRL) != 0,
            .repeated = event.repeat != 0,
            .text = key == Key::Letter ? SignOf(pressed) : ""};
}

// In the middle of what the desktop's panels leave of the display, and no larger, with room for the window's own frame.
SDL_Rect Fit(int width, int height) {
    constexpr int SIDES = 10, TITLE = 40;
    SDL_Rect room;
    // Without usable bounds, or with none left after the frame's share, the wanted size stands and
    // SDL centres it. Below this check room has a positive width and height.
    if (SDL_GetDisplayUsableBounds(0, &room) != 0 || room.w <= SIDES || room.h <= TITLE)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    room = {room.x, room.y, room.w - SIDES, room.h - TITLE};
    // The 1.0 keeps a small window from being enlarged. For 1280 by 720 in usable bounds of 1000
    // by 800, room is 990 by 760, the scale 990 / 1280, and the window becomes 990 by 556.
    const double scale = std::min({1.0, double(room.w) / width, double(room.h) / height});
    const int fittedWidth = static_cast<int>(width * scale), fittedHeight = static_cast<int>(height * scale);
    return {room.x + (room.w - fittedWidth) / 2, room.y + (room.h - fittedHeight) / 2, fittedWidth, fittedHeight};
}

SDL_Surface* Copy(const Texture& texture) {
    const int width = texture.GetWidth(), height = texture.GetHeight();
    SDL_Surface* const copy = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    // Goes row by row because a surface may pad its rows, so that pitch exceeds the width of the
    // pixels. If SDL gives no surface, the loop is skipped and null returned; Open then sets no
    // icon.
    for (int row = 0; copy && row < height; ++row)
        std::ranges::copy(texture.GetPixels().subspan(size_t(row) * width, width),
                          reinterpret_cast<Pixel*>(static_cast<char*>(copy->pixels) + row * copy->pitch));
    return copy;
}

}

struct Window::Handles {
    const char* title;
    SDL_Surface* const icon;
    SDL_Window* window = nullptr;
    std::unique_ptr<Surface> surface;
    Screen applied;  // what the window has heard of

    Handles(const char* title, const Texture& icon) : title(title), icon(Copy(icon)) {}
    // The window has to go before the video system does. Quitting that here balances the
    // SDL_InitSubSystem of Window::Open, also when that gives up after making the Handles.
    ~Handles() {
        Close();
        SDL_FreeSurface(icon);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    void Close() {
        // The surface draws on the window and so must go first. Harmless when nothing is open,
        // which lets the destructor and Open call it at any time.
        surface.reset();
        if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    }
    bool Open(bool forCard);
};

// A window is for the graphics card from its beginning, or never.
bool Window::Handles::Open(bool forCard) {
    SDL_Rect place = Fit(Screen::Current().width, Screen::Current().height);
    // A window that replaces another takes over its present size, which must be read before Close
    // destroys it.
    if (window) SDL_GetWindowSize(window, &place.w, &place.h);
    Close();
    applied.fullScreen = false;
    // OpenGL attributes count only for windows created after they are set.
    if (forCard) GlContext::Request();
    const Uint32 kind = forCard ? SDL_WINDOW_OPENGL : 0;
    // Created hidden and shown only once it has a surface, so a failed try with the card never
    // flashes up on the display.
    window = SDL_CreateWindow(title, place.x, place.y, place.w, place.h,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN | kind);
    if (window) surface = forCard ? Surface::OfCard(window) : Surface::OfProcessor(window);
    if (window && icon) SDL_SetWindowIcon(window, icon);
    if (surface) SDL_ShowWindow(window);
    return surface != nullptr;
}

std::unique_ptr<Window> Window::Open(const char* title, const Texture& icon) {
    // Asked for by name, so that a machine without any is no error.
    const auto isSet = [](const char* variable) { return SDL_getenv(variable) && *SDL_getenv(variable); };
    if (SDL_strcmp(SDL_GetPlatform(), "Linux") == 0 && !isSet("DISPLAY") && !isSet("WAYLAND_DISPLAY")) return nullptr;
    // Otherwise SDL would report a finger a second time as a mouse, and both would be pointer 0.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front counts
    // Long drafts then arrive whole as SDL_TEXTEDITING_EXT, whose text Poll has to free.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // The 0 keeps a value that the user has already set in the environment.
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", title, 0);
    SDL_setenv("SDL_VIDEO_WAYLAND_WMCLASS", title, 0);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;
    // It would take a detour through the card; Wayland knows no other way.
    const bool isWayland = SDL_strcmp(SDL_GetCurrentVideoDriver(), "wayland") == 0;
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, isWayland ? "1" : "0");
    auto handles = std::make_unique<Handles>(title, icon);
    // What stands in for a display that can't be reached shows nothing to anybody.
    if (!isSet("SDL_VIDEODRIVER") && SDL_strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0) return nullptr;
    // The second try closes the window of the first, since a window can't change its kind.
    if (!handles->Open(true) && !handles->Open(false)) return nullptr;
    // SDL turns text input on by itself where there is no screen keyboard. Text should come only
    // after Input::StartText.
    SDL_StopTextInput();
    return std::unique_ptr<Window>(new Window(std::move(handles)));
}

Window::Window(std::unique_ptr<Handles> opened) : handles(std::move(opened)) {
    Screen& screen = Screen::Current();
    SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(handles->window), &screen.dotsPerInch, nullptr, nullptr);
    // Takes the size the window really got, which Fit may have made smaller than the Screen asked
    // for.
    FollowWindow();
}

Window::~Window() = default;

// While minimized, Show returns at once and so can't wait for the display.
bool Window::KeepsPace() const { return !isMinimized && handles->surface->KeepsPace(); }

// It rests while nobody can see it, and the display may too.
void Window::Minimize(bool minimized) {
    // A repeated event changes nothing, so World hears of each change once.
    if (isMinimized == minimized) return;
    isMinimized = minimized;
    World::Current().Pause(minimized);
    if (minimized) SDL_EnableScreenSaver();
    else if (Screen::Current().sleepTimeout == Screen::NEVER) SDL_DisableScreenSaver();
}

// The window has another size now, by the player's hand.
void Window::FollowWindow() {
    Screen& screen = Screen::Current();
    SDL_GetWindowSizeInPixels(handles->window, &screen.width, &screen.height);
    // Halving both sides keeps the shape: 3840 by 2160 is over the limit of 4,096,000 pixels and
    // becomes 1920 by 1080, which the surface stretches over the window again.
    while (screen.width * screen.height > MOST_PIXELS) {
        screen.width /= 2;
        screen.height /= 2;
    }
    // Recorded as dealt with, or FollowScreen would take a window that the player made tall for a
    // wish of the game and turn it back.
    handles->applied = screen;
}

// The game has changed what it wants of the screen.
void Window::FollowScreen() {
    Screen& screen = Screen::Current();
    Screen& applied = handles->applied;
    if (screen.fullScreen != applied.fullScreen)
        SDL_SetWindowFullscreen(handles->window, screen.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (screen.sleepTimeout != applied.sleepTimeout) {
        if (screen.sleepTimeout == Screen::NEVER) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
    }
    // Has to be compared before applied is overwritten.
    const bool turned = screen.IsPortrait() != applied.IsPortrait();
    applied = screen;
    if (turned && !screen.fullScreen) {
        // The window's own size is swapped, not the Screen's, which may be halved or count in
        // other units: 1280 by 720 becomes 720 by 1280.
        int width = 0, height = 0;
        SDL_GetWindowSize(handles->window, &width, &height);
        SDL_SetWindowSize(handles->window, height, width);
    }
}

Vector2 Window::ToScreen(float x, float y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(handles->window, &width, &height);
    // Scales from window units to the Screen's pixels and turns y over. With a window of 1280 by
    // 720 and a screen of 2560 by 1440, the point (320, 180) becomes (640, 1080).
    const Vector2 size = Screen::Current().GetSize();
    return {x / static_cast<float>(width) * size.x, size.y - y / static_cast<float>(height) * size.y};
}

// The first finger is pointer 0, whatever number the system gives it.
int Window::PointerOf(int64_t finger) {
    // Looks for the finger itself, then for a place marked free by -1, and only then adds one.
    // With fingers 7 and 9 down as pointers 0 and 1, lifting 7 leaves [-1, 9], and a new finger 12
    // becomes pointer 0 while 9 keeps its number.
    auto place = std::find(fingers.begin(), fingers.end(), finger);
    if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), -1);
    if (place == fingers.end()) place = fingers.insert(place, -1);
    *place = finger;
    return static_cast<int>(place - fingers.begin());
}

bool Window::Poll() {
    using Kind = InputEvent::Kind;
    SDL_Event event;
    heldInput.Follow(handles->window);
    while (SDL_PollEvent(&event)) {
        heldInput.Correct(event);
        switch (event.type) {
        // Leaves at once: later events stay in SDL's queue and FollowScreen isn't reached.
        case SDL_QUIT: return false;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FollowWindow();
            if (event.window.event == SDL_WINDOWEVENT_EXPOSED) handles->surface->ShowAllAgain();
            // The release may happen where this window never hears of it, so whatever is down is
            // cancelled now.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST || event.window.event == SDL_WINDOWEVENT_HIDDEN)
                Input::CancelPointers();
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Minimize(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) Minimize(false);
            break;
        case SDL_MOUSEMOTION:
            Input::Push({.kind = Kind::PointerMove,
                         .place = ToScreen(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y))});
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            Input::Push({.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp,
                         .place = ToScreen(static_cast<float>(event.button.x), static_cast<float>(event.button.y))});
            break;
        case SDL_MOUSEWHEEL:
            // Uses the place of the last pointer event, which Push keeps up to date within this
            // same loop.
            Input::Push({.kind = Kind::Scroll,
                         .place = Input::GetPointer(),
                         .scroll = {event.wheel.preciseX, event.wheel.preciseY}});
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const int pointer = PointerOf(event.tfinger.fingerId);
            // SDL gives fingers as fractions of the window from its upper left corner, so ToScreen
            // doesn't fit here.
            const Vector2 size = Screen::Current().GetSize();
            Input::Push({.kind = event.type == SDL_FINGERDOWN ? Kind::PointerDown
                                 : event.type == SDL_FINGERUP ? Kind::PointerUp
                                                              : Kind::PointerMove,
                         .pointer = pointer,
                         .place = {event.tfinger.x * size.x, (1 - event.tfinger.y) * size.y}});
            // Freed only after the event has its number, so the finger's up matches its down.
            if (event.type == SDL_FINGERUP) fingers[pointer] = -1;
            break;
        }
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const InputEvent key = ToInput(event.key);
            // With Alt it types what the third level of the layout has there.
            isShortcut =
                key.kind == Kind::KeyDown && key.control && !key.text.empty() && !(event.key.keysym.mod & KMOD_ALT);
            Input::Push(key);
            break;
        }
        case SDL_TEXTINPUT:
            // SDL sends a key's press before the text it types, so the flag from that press
            // decides here: Ctrl+V yields a KeyDown with "v" and no Text.
            if (!isShortcut) Input::Push({.kind = Kind::Text, .text = event.text.text});
            break;
        case SDL_TEXTEDITING: Input::Push({.kind = Kind::Draft, .text = event.edit.text}); break;
        case SDL_TEXTEDITING_EXT:
            Input::Push({.kind = Kind::Draft, .text = event.editExt.text});
            // SDL leaves this text to the receiver. The event above has its own copy by now.
            SDL_free(event.editExt.text);
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            Input::CancelPointers();
            World::Current().Pause(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND: World::Current().Pause(false); break;
        default: break;
        }
    }
    // Comes after all events, so that the game's wishes meet the newest size of the window.
    FollowScreen();
    return true;
}

void Window::Show(const std::function<void(Painter&)>& draw) {
    if (isMinimized) return;
    // If the card's surface can't be restored, the window is opened anew for the processor. This
    // must precede Begin, because Open replaces the surface.
    if (!handles->surface->Restore() && !handles->Open(false)) throw std::runtime_error("the window can't be shown");
    const Screen& screen = Screen::Current();
    draw(handles->surface->Begin(screen.width, screen.height));
    handles->surface->Show();
}

}
