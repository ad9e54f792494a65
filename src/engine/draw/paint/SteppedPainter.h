#pragma once

#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace Engine {

// What painters share that begin once all is drawn: it is kept as a list of steps.
class SteppedPainter : public Painter {
public:
    Vector2 GetSize() const final { return size; }
    void Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int> triangles,
              Blend blend = Blend::Normal) final;
    void PushClip(const Rect& pixels) final;
    void PopClip() final { clips.pop_back(); }
    Rect GetClip() const final;
    void BeginMask() final;
    void UseMask(bool outside = false) final;
    void EndMask() final;
    void SetFilter(const Filter& filter) final;

protected:
    // Masks are numbered from 1, by how many are open.
    struct Masks {
        int into = 0;   // the one that is painted, 0 for the frame itself
        int under = 0;  // the one that cuts what is painted
        bool operator==(const Masks&) const = default;
    };
    struct Step {
        enum class Kind { Fill, ClearMask, JoinMask } kind;
        const Texture* texture = nullptr;
        uint64_t revision = 0;  // of the texture, once all is drawn
        Blend blend = Blend::Normal;
        PixelArea clip;
        Masks masks;
        bool outside = false;         // turns the joined mask round
        int filter = -1;              // the number of one that changes something
        size_t first = 0, count = 0;  // of the places in `triangles`
        bool operator==(const Step&) const = default;
    };

    void BeginSteps(Vector2 size);
    // The next ones go on with the same clips.
    void ForgetSteps();

    std::vector<Step> steps;
    std::vector<Filter> filters;
    std::vector<Corner> corners;
    std::vector<int> triangles;  // the numbers of their corners

private:
    Step& Add(Step step);

    Vector2 size;
    std::vector<PixelArea> clips;
    int filter = -1;
    Masks now;
    std::vector<Masks> openMasks;  // what held before each of them
};

}
