#pragma once

#include <cstdint>
#include <vector>

union SDL_Event;
struct SDL_Window;

namespace Engine {

// What is held while the window goes confuses SDL: it misses the release, then the next press of the button too, and
// takes a key that is still down for a new press. This sets its events right.
class HeldInput {
public:
    // Before the events of each frame: adds the press that SDL has missed.
    void Follow(SDL_Window* window);
    // Each event, as it comes.
    void Correct(SDL_Event& event);

private:
    void CorrectKey(SDL_Event& event);

    // Of the left button since the window went: held, let go elsewhere unless an event tells of it, and surely so.
    enum class Button { Known, Held, LetGo, Missed } button = Button::Known;
    std::vector<int> ended;  // the keys whose ends came last, all at once
    uint32_t lastEnd = 0;
    std::vector<int> held;  // the keys that were down when the window went
    uint32_t returned = 0;
};

}
