// What a frame costs: for those who do nothing in it, for those who do, and to draw it.
#include "Allocations.h"
#include "Figures.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/draw/text/SceneText.h"
#include "engine/object/World.h"
#include "engine/ui/Ui.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

using namespace Engine;

namespace Bench {

// Overrides nothing that a frame calls, so a world full of these shows what objects cost merely by
// being there.
class Idle : public Component {
    OBJECT(Idle)
};
class Busy : public Component {
    OBJECT(Busy)
    int64_t updates = 0;
    // Does next to nothing on purpose: MeasureUpdates sets the frame's way of calling it against a
    // bare loop, and any real work here would hide the difference.
    void OnUpdate() override { ++updates; }
    // Ends as soon as it is resumed, so one call and one frame make up its whole life.
    Routine Wait() { co_await NextFrame(); }
};
DESCRIBE(Idle, Component)
DESCRIBE(Busy, Component)

constexpr int MANY = 10000;

void MeasureIdle(Figures& figures) {
    // Create is given no world, and the comparison counts on the objects landing in the one
    // constructed last. Keep this order, or the two lambdas below measure the wrong worlds.
    World empty, full;
    for (int i = 0; i < MANY; ++i) SceneObject::Create("Idle").Add<Idle>();
    const auto frames = [](World& world) {
        for (int i = 0; i < 1000; ++i) world.Frame(0.001);
    };
    const auto [with, without] = QuickestOfTwo(1000, [&] { frames(full); }, [&] { frames(empty); });
    figures.AtMost("a frame with 10,000 idle objects, times one without", with / without, 1.1);
}

void MeasureUpdates(Figures& figures) {
    World world;
    std::vector<Component*> bare;
    // Pointers to the base class, so that the loop below pays for a virtual call each time, as a
    // caller that doesn't know Busy has to.
    for (int i = 0; i < MANY; ++i) bare.push_back(&SceneObject::Create("Busy").Add<Busy>());
    const auto [frame, loop] = QuickestOfTwo(
        2000, [&] { world.Frame(0.001); },
        [&] {
            for (Component* const component : bare) component->OnUpdate();
        });
    figures.AtMost("a frame with 10,000 updates, times a loop of as many virtual calls", frame / loop, 3);
}

void MeasureRoutine(Figures& figures) {
    World world;
    Busy& busy = SceneObject::Create("Busy").Add<Busy>();
    // The routine has to be waiting before the frame comes, or the frame would have nothing to
    // resume and end.
    const auto run = [&] {
        busy.Wait();
        world.Frame(0.001);
    };
    for (int i = 0; i < 10; ++i) run();  // what is kept for the next time is made now
    // A running count for the whole program, so only the difference between two readings means
    // something.
    const size_t before = allocations;
    for (int i = 0; i < 100; ++i) run();
    figures.AtMost("heap allocations to start and end a routine", static_cast<double>(allocations - before) / 100, 3);
}

void MeasureDrawing(Figures& figures) {
    World world;
    Texture disc(96, 96);
    auto pixels = disc.EditPixels();
    // The centre is 47.5, the middle of pixels 0 to 95. The last component is 47 less the
    // distance, clamped: 1 up to 46 away, 0.5 at 46.5 and 0 from 47 on, which gives the rim one
    // soft pixel.
    for (int y = 0; y < 96; ++y)
        for (int x = 0; x < 96; ++x)
            pixels[y * 96 + x] = ToPixel({1, 0.8f, 0.3f, Clamp01(47 - Length(Vector2{x - 47.5f, y - 47.5f}))});
    Picture picture(disc);
    SceneObject::Create("Camera").Add<Camera>([](Camera& camera) { camera.orthographicSize = 3.6f; });
    for (int i = 0; i < 500; ++i) {
        SceneObject& object = SceneObject::Create("Sprite");
        // 25 columns by 20 rows: the last sprite, 499, is in column 24 and row 19, at (6, 3.25).
        object.transform.position = {static_cast<float>(i % 25) * 0.5f - 6, static_cast<float>(i / 25) * 0.35f - 3.4f};
        // They share one picture by its address, so it must live through every DrawFrame below.
        object.Add<SpriteRenderer>([&](SpriteRenderer& sprite) { sprite.sprite = &picture; });
    }
    for (int i = 0; i < 100; ++i) {
        SceneObject& object = SceneObject::Create("Text");
        object.transform.position = {static_cast<float>(i % 5) * 2.4f - 4.8f, static_cast<float>(i / 5) * 0.35f - 3.3f};
        object.Add<SceneText>([&](SceneText& text) {
            text.SetStyle({.size = 0.22f});
            // The number makes each string different, so no text can borrow the layout of another.
            text.SetText("Credit 1,234,567 <b>Bet</b> " + std::to_string(i));
        });
    }
    DrawPass pass;
    Texture frame(1280, 720);
    const double seconds = Quickest(300, [&] { pass.DrawFrame(frame); });
    figures.AtLeast("frames a second with 500 sprites and 100 texts, painted at 1280 x 720", 1 / seconds, 60);
    // Read after the pass has drawn the very same scene many times. The bound of 0 holds only if
    // everything it needs is kept from then.
    const size_t before = allocations;
    pass.DrawFrame(frame);
    figures.AtMost("heap allocations to draw such a frame again", static_cast<double>(allocations - before), 0);
}

void MeasureCanvas(Figures& figures) {
    World world;
    Ui::Join(world);
    DrawPass pass;
    Texture frame(1280, 720);
    // As a system of the world, drawing becomes part of world.Frame, so the time below covers both
    // the canvas and its painting.
    world.AddSystem(Stage::Draw, [&] { pass.DrawFrame(frame); });
    SceneObject& canvas = SceneObject::Create("Canvas");
    canvas.Add<Canvas>();
    canvas.Add<GridLayout>().cellSize = {40, 20};
    for (int i = 0; i < 1000; ++i) {
        SceneObject& cell = SceneObject::Create("Cell", &canvas);
        cell.Add<Image>().color = {0.3f, 0.2f, 0.6f, 1};
        SceneObject::Create("Text", &cell).Add<Label>().SetText(std::to_string(i));
    }
    for (int i = 0; i < 10; ++i) world.Frame(0.001);
    // Taken before the timing, so that every frame timed below is counted; a single allocation in
    // any of them breaks the bound of 0.
    const size_t before = allocations;
    const double seconds = Quickest(300, [&] { world.Frame(0.001); });
    figures.AtLeast("frames a second with a canvas of 1,000 images and 1,000 texts", 1 / seconds, 60);
    figures.AtMost("heap allocations in 300 such frames", static_cast<double>(allocations - before), 0);
}

}

int main() {
    Figures figures;
    Bench::MeasureIdle(figures);
    Bench::MeasureUpdates(figures);
    Bench::MeasureRoutine(figures);
    Bench::MeasureDrawing(figures);
    Bench::MeasureCanvas(figures);
    return figures.GetExitCode();
}
