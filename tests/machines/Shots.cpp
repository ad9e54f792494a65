/*
 * Drives the golden machine through a spin, a win and free spins, and writes a picture of seven or
 * eight moments to look at. Nothing is compared here; the log is printed at the end.
 */
#include "machines/GoldenMachine.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/ImageFile.h"
#include "engine/app/Screen.h"
using namespace Engine;
TEST_F(GoldenMachine, Shots) {
    Screen::Current().width = 1280; Screen::Current().height = 720;
    DrawPass pass; Texture frame(1280, 720);
    // Draws at every frame into the same texture, so save writes whatever the last frame has left
    // there.
    world.AddSystem(Stage::Draw, [&] { pass.DrawFrame(frame); });
    const auto save = [&](const char* name) { std::ofstream(std::string("/tmp/s_")+name+".png", std::ios::binary) << EncodePng(frame); };
    const auto frames=[&](int n){ for(int i=0;i<n;++i) world.Frame(1/60.0); };
    host->results = {{2, 9, 4, 11, 27},{5, 26, 18, 26, 0},{2, 9, 4, 11, 27}};
    // At 60 frames a second the second picture is taken after 30 frames, half a second, and the
    // third after 75.
    Click("Spin"); frames(4); save("1start"); frames(26); save("2spin"); frames(45); save("3stopping");
    Run("Win"); frames(40); save("4win"); frames(60); save("5win");
    Run("Ready"); frames(3); save("6ready");
    Click("Spin"); Run("Free Spins"); frames(60); save("7free");
    Run("Win"); frames(30); save("8freewin");
    for (const LogLine& line : log.lines) std::puts(line.text.c_str());
}
