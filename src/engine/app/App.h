#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/DrawPass.h"
#include "engine/object/World.h"

namespace Engine {

class Bundle;
class Window;

// The running program: a world, the window that it is seen in where there is a display, and one frame after the other.
class App {
public:
    struct Options {
        std::string scene = "machines/golden";  // the folder of a bundle with a scene of its name
        int frames = 0;    // ends after so many, each a sixtieth of a second long; 0 runs until the player leaves
        std::string save;  // a PNG of the last frame
        std::optional<uint64_t> seed;  // of all chance
    };
    // Throws std::invalid_argument with what to tell the user.
    static Options ReadOptions(int count, const char* const* arguments);

    explicit App(Options options);
    ~App();
    void Run();

    World world;

private:
    void Draw();

    const Options options;
    DrawPass drawPass;
    Texture frame;
    std::unique_ptr<Window> window;
    std::unique_ptr<Bundle> content;
};

}
