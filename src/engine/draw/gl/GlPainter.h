#pragma once

#include <deque>

#include "engine/draw/gl/GlCanvas.h"
#include "engine/draw/gl/GlProgram.h"
#include "engine/draw/gl/GlTextures.h"
#include "engine/draw/paint/SteppedPainter.h"

namespace Engine {

// Paints with the graphics card, by OpenGL ES 3.0, what the processor's painter would paint. One context is current as
// long as it lives.
class GlPainter final : public SteppedPainter {
public:
    GlPainter();
    ~GlPainter();

    // Draws go over the ground until Finish, which carries them out. The textures they use last until then.
    void Begin(int width, int height, Pixel ground);
    void Finish();
    void Blur(float radius) override;

    // Onto the window, stretched to its size.
    void Show(int width, int height) const { frame.CopyTo(0, width, height, true); }
    void Read(Texture& to) const;

private:
    // The places in its program of what changes from step to step.
    struct ShapeProgram : GlProgram {
        ShapeProgram();
        int size = Find("size"), isMasked = Find("isMasked"), isFiltered = Find("isFiltered"), colors = Find("colors"),
            solid = Find("solid");
    };
    // Gives each pixel the mean of four of another picture.
    struct MeanProgram : GlProgram {
        MeanProgram();
        int scale = Find("scale"), first = Find("first"), right = Find("right"), down = Find("down");
    };
    struct Offset {
        int x, y;
    };

    void Paint();
    void Fill(const Step& step);
    void JoinMask(const Step& step);
    // Of the picture that is bound.
    void DrawMean(int scale, Offset first, Offset right, Offset down) const;

    ShapeProgram shapes;
    MeanProgram mean;
    GlTextures textures;
    Texture white{1, 1};
    unsigned state = 0, vertexBuffer = 0, indexBuffer = 0;
    GlCanvas frame;
    std::deque<GlCanvas> masks;
    std::deque<GlCanvas> smaller;  // of a frame that is blurred
    GlCanvas softened;
};

}
