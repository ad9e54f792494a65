#pragma once

namespace Engine {

// A picture on the graphics card that is painted there.
class GlCanvas {
public:
    GlCanvas() = default;
    ~GlCanvas();
    GlCanvas(const GlCanvas&) = delete;
    GlCanvas& operator=(const GlCanvas&) = delete;

    void Resize(int width, int height);
    int GetWidth() const { return width; }
    int GetHeight() const { return height; }
    unsigned GetTexture() const { return texture; }
    // What is drawn from now on goes there.
    void Use() const;
    // Copies it over all of the canvas or window that is in use, stretched to that size, and upside down if wanted.
    void CopyTo(unsigned framebuffer, int width, int height, bool turned) const;
    unsigned GetFramebuffer() const { return framebuffer; }

private:
    void Delete();

    unsigned texture = 0, framebuffer = 0;
    int width = 0, height = 0;
};

}
