#pragma once

#include "engine/draw/DrawPass.h"

// Paints all of each frame with the processor, as if nothing were there from the one before: what others are measured
// by.
class WholeFrame {
public:
    void Paint() {
        frame.EditPixels();
        pass.DrawFrame(frame);
    }

private:
    Engine::Texture frame{1280, 720};
    Engine::DrawPass pass;
};
