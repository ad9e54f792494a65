/*
 * Replays recorded steps with OpenGL ES. Begin clears the frame, and Paint uploads all corners and
 * indices and runs the steps in order, changing the framebuffer when a step paints into another
 * mask or back into the frame. Finish paints what is left, and Blur paints early so that it can
 * soften what came before it. Rows are stored from the top of the picture down, so clips and
 * reading need no turning, and only Show turns the frame over.
 */
#include "engine/draw/gl/GlPainter.h"

#include <epoxy/gl.h>

#include <cmath>

namespace Engine {

namespace {

// Turns pixels into the range from -1 to 1: 50 in a width of 200 becomes -0.5. The tint is
// multiplied by alpha at the corners, before it is spread over the triangle.
constexpr const char* SHAPE_VERTICES = R"(#version 300 es
uniform vec2 size;
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec2 place;
out vec4 tint;
void main() {
    gl_Position = vec4(at / size * 2.0 - 1.0, 0.0, 1.0);
    place = uv;
    tint = vec4(color.rgb * color.a, color.a);
})";

constexpr const char* SHAPE_PIXELS = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform sampler2D mask;
uniform bool isMasked, isFiltered;
uniform mat4 colors;
uniform vec2 solid;
in vec2 place;
in vec4 tint;
out vec4 color;
void main() {
    vec2 texels = place * vec2(textureSize(picture, 0));
    vec2 right = dFdx(texels), down = dFdy(texels);
    float density = sqrt(max(dot(right, right), dot(down, down)));
    color = textureLod(picture, place, density > 1.0 ? floor(log2(density) + 0.4) : 0.0);
    if (isFiltered) {
        float alpha = clamp(color.a * solid.x + solid.y, 0.0, 1.0);
        vec3 filtered = (color * colors).rgb;
        color = vec4(color.a > 0.0 ? clamp(filtered * alpha / color.a, 0.0, alpha) : vec3(0), alpha);
    }
    color *= clamp(tint, 0.0, 1.0);
    if (isMasked) color *= texelFetch(mask, ivec2(gl_FragCoord.xy), 0).a;
})";

// One triangle that covers everything.
constexpr const char* MEAN_VERTICES = R"(#version 300 es
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0); })";

// With scale 2 and steps of one to the right and down, pixel (3, 5) is the mean of columns 6 and 7
// in rows 10 and 11. Places beyond the picture repeat its edge.
constexpr const char* MEAN_PIXELS = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform int scale;
uniform ivec2 first, right, down;
out vec4 color;
vec4 get(ivec2 at) { return texelFetch(picture, clamp(at, ivec2(0), textureSize(picture, 0) - 1), 0); }
void main() {
    ivec2 at = ivec2(gl_FragCoord.xy) * scale + first;
    color = (get(at) + get(at + right) + get(at + down) + get(at + right + down)) / 4.0;
})";

constexpr GLenum PICTURE_UNIT = GL_TEXTURE0, MASK_UNIT = GL_TEXTURE1;

// Colours come multiplied by alpha, so the source's factor is one and not its alpha.
void UseBlend(Blend blend) {
    switch (blend) {
    case Blend::Normal: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::Additive: return glBlendFunc(GL_ONE, GL_ONE);
    case Blend::Multiply: return glBlendFunc(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA);
    }
}

// Red is in the lowest byte. The scissor limits the clearing if it is on: Begin turns it off for
// the whole frame, while ClearMask needs it to stay within its clip.
void ClearTo(Pixel pixel) {
    const auto channel = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / 255; };
    glClearColor(channel(0), channel(8), channel(16), channel(24));
    glClear(GL_COLOR_BUFFER_BIT);
}

}

GlPainter::ShapeProgram::ShapeProgram() : GlProgram(SHAPE_VERTICES, SHAPE_PIXELS) {
    // glUniform calls go to the program in use. A sampler wants the unit's number, not its
    // GL_TEXTURE constant.
    Use();
    glUniform1i(Find("picture"), PICTURE_UNIT - GL_TEXTURE0);
    glUniform1i(Find("mask"), MASK_UNIT - GL_TEXTURE0);
}

// Its picture is left at the sampler's default of 0, which is PICTURE_UNIT.
GlPainter::MeanProgram::MeanProgram() : GlProgram(MEAN_VERTICES, MEAN_PIXELS) {}

// The vertex array and both buffers stay bound, and Paint uploads into them without binding again.
// The array buffer must be bound before glVertexAttribPointer, which notes the buffer of that
// moment.
GlPainter::GlPainter() {
    glGenVertexArrays(1, &state);
    glBindVertexArray(state);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto member = [](GLuint place, GLint numbers, size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, numbers, GL_FLOAT, GL_FALSE, sizeof(Corner),
                              reinterpret_cast<const void*>(offset));
    };
    member(0, 2, offsetof(Corner, at));
    member(1, 2, offsetof(Corner, uv));
    member(2, 4, offsetof(Corner, color));
    // Bound where a step has no texture, so one program serves both cases.
    white.EditPixels()[0] = ToPixel({});
}

GlPainter::~GlPainter() {
    glDeleteVertexArrays(1, &state);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void GlPainter::Begin(int width, int height, Pixel ground) {
    BeginSteps({static_cast<float>(width), static_cast<float>(height)});
    frame.Resize(width, height);
    frame.Use();
    glDisable(GL_SCISSOR_TEST);
    ClearTo(ground);
}

void GlPainter::Finish() {
    // Comes before EndFrame, because the steps bind their textures only now.
    Paint();
    textures.EndFrame();
}

void GlPainter::Paint() {
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)), corners.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size() * sizeof(int)), triangles.data(),
                 GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    shapes.Use();
    glUniform2f(shapes.size, GetSize().x, GetSize().y);
    // No step has this number, so the first one always binds its target, whatever was bound
    // before.
    int into = -1;
    for (const Step& step : steps) {
        if (step.clip.IsEmpty()) continue;
        if (into != step.masks.into) {
            into = step.masks.into;
            while (masks.size() < static_cast<size_t>(into)) masks.emplace_back();
            // Mask n is at n - 1, since 0 stands for the frame. A deque can grow without moving
            // its canvases, which can be neither copied nor moved.
            GlCanvas& canvas = into == 0 ? frame : masks[into - 1];
            canvas.Resize(frame.GetWidth(), frame.GetHeight());
            canvas.Use();
        }
        const PixelArea& clip = step.clip;
        glScissor(clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top);
        switch (step.kind) {
        case Step::Kind::Fill: Fill(step); break;
        case Step::Kind::ClearMask: ClearTo(0); break;
        case Step::Kind::JoinMask: JoinMask(step); break;
        }
    }
    ForgetSteps();
}

void GlPainter::Fill(const Step& step) {
    // Needed at each step, as JoinMask switches to the other program.
    shapes.Use();
    glUniform1i(shapes.isMasked, step.masks.under > 0);
    glUniform1i(shapes.isFiltered, step.filter >= 0);
    if (step.masks.under > 0) {
        glActiveTexture(MASK_UNIT);
        glBindTexture(GL_TEXTURE_2D, masks[step.masks.under - 1].GetTexture());
        // Later bindings of pictures expect this unit to be the active one.
        glActiveTexture(PICTURE_UNIT);
    }
    if (step.filter >= 0) {
        const Filter& filter = filters[step.filter];
        // Each row is uploaded as a column of the matrix. The shader puts the colour on the left,
        // which takes its dot product with each column, so red comes from filter.red.
        const Vector4 rows[] = {filter.red, filter.green, filter.blue, {}};
        glUniformMatrix4fv(shapes.colors, 1, GL_FALSE, &rows[0].x);
        glUniform2f(shapes.solid, filter.solidGain, filter.solidOffset);
    }
    // A mask gets as strong as what is painted into it is solid.
    UseBlend(step.masks.into > 0 ? Blend::Normal : step.blend);
    textures.Bind(step.texture ? *step.texture : white);
    // first and count are in indices here, but the offset is in bytes.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(step.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(step.first * sizeof(int)));
}

void GlPainter::JoinMask(const Step& step) {
    // A source of 1 times one minus the mask's alpha turns 0.25 into 0.75. This has to come before
    // the joining, or what the mask below hides would become visible. With all offsets zero,
    // DrawMean reads the same pixel four times and so copies it.
    if (step.outside) {
        textures.Bind(white);
        glBlendFunc(GL_ONE_MINUS_DST_ALPHA, GL_ZERO);
        DrawMean(1, {0, 0}, {0, 0}, {0, 0});
    }
    if (step.masks.under > 0) {
        glBindTexture(GL_TEXTURE_2D, masks[step.masks.under - 1].GetTexture());
        // Drops the source's colour and multiplies the mask by the source's alpha.
        glBlendFunc(GL_ZERO, GL_SRC_ALPHA);
        DrawMean(1, {0, 0}, {0, 0}, {0, 0});
    }
}

void GlPainter::DrawMean(int scale, Offset first, Offset right, Offset down) const {
    mean.Use();
    glUniform1i(mean.scale, scale);
    glUniform2i(mean.first, first.x, first.y);
    glUniform2i(mean.right, right.x, right.y);
    glUniform2i(mean.down, down.x, down.y);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

// Halved until the pixels are as large as the blur, softened twice, and stretched over the frame.
void GlPainter::Blur(float radius) {
    // The steps so far must be in the frame to be blurred; later ones are painted sharp on top.
    Paint();
    glDisable(GL_BLEND);
    glDisable(GL_SCISSOR_TEST);
    // A radius of 12 gives log2(8) = 3 halvings, so a pixel covers 8 of the frame's. Below 3 there
    // are none, and the softening runs at full size with smaller[0] as its second canvas.
    const auto halvings = static_cast<size_t>(std::log2(std::max(radius / 1.5f, 1.0f)));
    while (smaller.size() < std::max<size_t>(halvings, 1)) smaller.emplace_back();
    const GlCanvas* from = &frame;
    const auto draw = [&](GlCanvas& to, int scale, Offset first, Offset right, Offset down) {
        // Resize may bind a new texture, so the source is bound only after it. Each result becomes
        // the next source; source and target must differ, which is why softened and last take
        // turns.
        to.Resize(std::max(1, from->GetWidth() / scale), std::max(1, from->GetHeight() / scale));
        to.Use();
        glBindTexture(GL_TEXTURE_2D, from->GetTexture());
        DrawMean(scale, first, right, down);
        from = &to;
    };
    for (size_t i = 0; i < halvings; ++i) draw(smaller[i], 2, {0, 0}, {1, 0}, {0, 1});
    GlCanvas& last = smaller[std::max<size_t>(halvings, 1) - 1];
    for (int pass = 0; pass < 2; ++pass) {
        // These offsets read the pixels at -1, 0, 0 and 1, which weighs them 1, 2, 1. The next
        // pass does the same from top to bottom.
        draw(softened, 1, {-1, 0}, {1, 0}, {1, 0});
        draw(last, 1, {0, -1}, {0, 1}, {0, 1});
    }
    last.CopyTo(frame.GetFramebuffer(), frame.GetWidth(), frame.GetHeight(), false);
}

void GlPainter::Read(Texture& to) const {
    to.Resize(frame.GetWidth(), frame.GetHeight());
    frame.Use();
    // Waits until the card has carried out the drawing. Steps not yet painted are missing, so
    // Finish comes first.
    glReadPixels(0, 0, frame.GetWidth(), frame.GetHeight(), GL_RGBA, GL_UNSIGNED_BYTE, to.EditPixels().data());
}

}
