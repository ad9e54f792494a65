#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>

#include "engine/draw/DrawPass.h"
#include "engine/object/World.h"

namespace Engine {

class Bundle;
class Window;

// The running program: a world with the built-in assets, and one frame after the other. Only frames that somebody sees
// are painted.
class App {
public:
    // Of all chance.
    explicit App(uint64_t seed);
    ~App();

    // And the sound device. False where there is no display.
    bool OpenWindow();
    // The folder of a bundle with a scene of its name. Throws std::runtime_error where there is none.
    void OpenScene(const std::filesystem::path& folder);

    // Until the player leaves.
    void Run();
    // Only so many, each a sixtieth of a second whatever the clock says. Files take no time, nor do transfers if it
    // waits for them: so each run is the same.
    void RunFrames(int frames, bool waitsForTransfers);
    void Frame(double seconds);
    // What the screen shows now, as a PNG. Throws std::runtime_error when it can't be written.
    void SavePicture(const std::filesystem::path& file);
    const Texture& Paint();

    World world;

private:
    bool GoesOn();

    DrawPass drawPass;
    Texture frame;
    std::unique_ptr<Window> window;
    std::unique_ptr<Bundle> content;
};

}
