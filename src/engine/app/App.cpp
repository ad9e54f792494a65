#include "engine/app/App.h"

#include <charconv>
#include <chrono>
#include <fstream>
#include <random>
#include <stdexcept>
#include <thread>

#include "engine/app/Input.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/BundleOpening.h"
#include "engine/device/CrashReport.h"
#include "engine/device/Device.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/text/TextLayout.h"
#include "engine/files/Files.h"
#include "engine/object/ObjectLayer.h"
#include "engine/sound/SoundOutput.h"
#include "engine/ui/Ui.h"

namespace Engine {

App::Options App::ReadOptions(int count, const char* const* arguments) {
    static constexpr std::string_view USAGE =
        "usage: play [--scene NAME] [--seed N] [--frames N] [--save FILE.png]\n"
        "  --frames ends after N frames, each a sixtieth of a second long whatever the clock says\n"
        "  --save   keeps the last frame as a picture";
    const auto number = [](std::string_view text) {
        uint64_t value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error != std::errc() || end != text.data() + text.size()) throw std::invalid_argument(std::string(USAGE));
        return value;
    };
    Options options;
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        if (i + 1 == count) throw std::invalid_argument(std::string(USAGE));
        const std::string_view value = arguments[i + 1];
        if (name == "--scene") options.scene = value;
        else if (name == "--frames") options.frames = static_cast<int>(number(value));
        else if (name == "--save") options.save = value;
        else if (name == "--seed") options.seed = number(value);
        else throw std::invalid_argument(std::string(USAGE));
    }
    return options;
}

App::App(Options chosen) : options(std::move(chosen)) {
    CrashReport::Install(Files::GetFolders().data / "crash.txt");
    Random::Seed(options.seed.value_or(std::random_device()()));
    window = Window::Open("Korvane");
    if (!window) Log::Info("There is no display: the game runs without a window.");
    if (window) SoundOutput::Current().OpenDevice();
    Ui::Join(world);
    world.AddSystem(Stage::Draw, [this] { Draw(); });
    SortingLayer::SetAll(Json::Parse(Files::Read("layers.json")));
    ObjectLayer::SetAll(Json::Parse(Files::Read("object-layers.json")));
    OpenBuiltIn();
    const std::filesystem::path bundle = Files::GetFolders().content / options.scene;
    content = OpenBundle(bundle);
    if (!content->BuildScene(bundle.filename().string()))
        throw std::runtime_error("there is no scene " + options.scene);
    TextSheet::current = static_cast<TextSheet*>(content->GetReferences().Load(TextSheet::StaticClass(), "Text Sheet"));
}

App::~App() = default;

void App::Draw() {
    const Screen& screen = Screen::Current();
    if (frame.GetWidth() != screen.width || frame.GetHeight() != screen.height)
        frame.Resize(screen.width, screen.height);
    // A frame that nobody sees needn't be painted. The last but one tells texts whether they are growing.
    const bool saved = !options.save.empty() && (options.frames == 0 || world.clock.frame + 1 >= options.frames);
    if (window || saved) drawPass.DrawFrame(frame);
    if (window) window->Show(frame);
}

void App::Run() {
    using Clock = std::chrono::steady_clock;
    constexpr double STEP = 1.0 / 60;
    Clock::time_point last = Clock::now();
    while (!Device::Current().IsQuitting() && (options.frames == 0 || world.clock.frame < options.frames)) {
        Screen::Current().Turn();
        if (window && !window->Poll()) break;
        double seconds = STEP;
        if (options.frames == 0) {
            // A little short of a frame: the display's own beat does the rest, where it has one.
            if (const int rate = Screen::Current().targetFrameRate; rate > 0 || !window)
                std::this_thread::sleep_until(last + std::chrono::microseconds(900000 / (rate > 0 ? rate : 60)));
            const Clock::time_point now = Clock::now();
            seconds = std::chrono::duration<double>(now - last).count();
            last = now;
        }
        world.Frame(seconds);
        Input::Clear();
    }
    world.Quit();
    if (options.save.empty()) return;
    std::ofstream file(options.save, std::ios::binary);
    file << EncodePng(frame);
    if (!file.flush()) throw std::runtime_error("can't write " + options.save);
}

}
