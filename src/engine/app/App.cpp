/*
 * Sets up the world and drives it frame by frame, by the clock or in fixed steps. Before a frame
 * the window is polled; then the world runs, and its draw stage paints if there is a window. Input
 * is cleared only after that. Pictures can also be painted into a texture of the app's own, which
 * needs no window.
 */
#include "engine/app/App.h"

#include <chrono>
#include <fstream>
#include <stdexcept>
#include <thread>

#include "engine/app/Input.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/BundleOpening.h"
#include "engine/device/Device.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Painting.h"
#include "engine/draw/text/TextLayout.h"
#include "engine/files/Files.h"
#include "engine/object/ObjectLayer.h"
#include "engine/sound/SoundOutput.h"
#include "engine/time/Background.h"
#include "engine/ui/Ui.h"
#include "engine/web/WebTransfer.h"

namespace Engine {

App::App(uint64_t seed) {
    Random::Seed(seed);
    Ui::Join(world);
    // The system holds a pointer to this app, so the app must stay where it is as long as the
    // world runs. The window is looked up in each frame because it may be opened later or not at
    // all.
    world.AddSystem(Stage::Draw, [this] {
        if (window) window->Show([this](Painter& painter) { drawPass.DrawFrame(painter); });
    });
    SortingLayer::SetAll(Json::Parse(Files::Read("layers.json")));
    ObjectLayer::SetAll(Json::Parse(Files::Read("object-layers.json")));
    OpenBuiltIn();
}

App::~App() {
    // The world quits while the window and the sound device are still there for its objects.
    world.Quit();
    window.reset();
    SoundOutput::Current().CloseDevice();
}

bool App::OpenWindow() {
    Painting icon;
    Drawing::Paint(Files::Read("icon.svg"), icon);
    window = Window::Open("Korvane", icon.texture);
    if (window) SoundOutput::Current().OpenDevice();
    return window != nullptr;
}

void App::OpenScene(const std::filesystem::path& folder) {
    const auto missing = std::runtime_error("There is no scene " + folder.string());
    if (!Files::IsFolder(folder)) throw missing;
    content = OpenBundle(folder);
    // Set before the scene is built, so that its texts find the sheet of their own bundle.
    TextSheet::current = static_cast<TextSheet*>(content->GetReferences().Load(TextSheet::StaticClass(), "Text Sheet"));
    if (!content->BuildScene(folder.filename().string())) throw missing;
}

// Without a window only the device can end the program.
bool App::GoesOn() { return !Device::Current().IsQuitting() && (!window || window->Poll()); }

void App::Run() {
    using Clock = std::chrono::steady_clock;
    Clock::time_point last = Clock::now();
    while (GoesOn()) {
        // A little short of a frame where the display's own beat does the rest.
        const bool keepsPace = window && window->KeepsPace();
        // At a rate of 60 this waits until 15000 microseconds after the last frame began if the
        // display keeps pace, otherwise 16666. Without a rate, the display alone sets the pace, or
        // 60 is assumed. A frame that took longer doesn't wait.
        if (const int rate = Screen::Current().targetFrameRate; rate > 0 || !keepsPace)
            std::this_thread::sleep_until(
                last + std::chrono::microseconds((keepsPace ? 900000 : 1000000) / (rate > 0 ? rate : 60)));
        const Clock::time_point now = Clock::now();
        Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    }
}

void App::RunFrames(int frames, bool waitsForTransfers) {
    while (frames-- > 0 && GoesOn()) {
        Frame(1.0 / 60);
        // Finished here, so that the next frame finds the results however fast the machine is.
        FinishBackgroundJobs();
        if (waitsForTransfers) FinishTransfers();
    }
}

void App::Frame(double seconds) {
    world.Frame(seconds);
    // After the world, or its systems would miss what was pressed for this frame.
    Input::Clear();
    Screen::Current().Turn();
}

const Texture& App::Paint() {
    const Screen& screen = Screen::Current();
    if (frame.GetWidth() != screen.width || frame.GetHeight() != screen.height)
        frame.Resize(screen.width, screen.height);
    drawPass.DrawFrame(frame);
    return frame;
}

void App::SavePicture(const std::filesystem::path& path) {
    Paint();  // the picture before tells texts whether they are growing
    std::ofstream file(path, std::ios::binary);
    file << EncodePng(Paint());
    if (!file.flush()) throw std::runtime_error("can't write " + path.string());
}

}
