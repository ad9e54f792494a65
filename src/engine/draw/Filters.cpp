/*
 * Builds colour filters as three rows, one for each channel that comes out, with weights for red,
 * green and blue and a fixed amount to add. Greyed goes through Shifted, Graded maps luminance
 * onto two colours, and CutOff works on solidity alone. GetNoise makes a texture of cloudy noise
 * that repeats without seams.
 */
#include "engine/draw/Filters.h"

#include "engine/draw/Texture.h"

namespace Engine {

namespace {

// Adds up to 1, so greys keep their brightness under a change of saturation.
constexpr Vector3 LUMINANCE{0.299f, 0.587f, 0.114f};

}

Filter Greyed(float amount) { return Shifted(0, -amount, 0); }

Filter Shifted(float hue, float saturation, float lightness) {
    // Hue turns around the axis of greys, saturation moves away from the grey of the same luminance, and lightness
    // mixes with white or black.
    const Quaternion turn = Quaternion::Axis({1, 1, 1}, hue);
    // From 0, where each row is the luminance and all is grey, over 1 for no change, to 2.
    const float colorful = 1 + std::clamp(saturation, -1.0f, 1.0f);
    // A lightness of 0.5 keeps half and adds half, so 0.2 becomes 0.6; one of -0.5 keeps half and
    // adds nothing, so 0.2 becomes 0.1.
    const float light = std::clamp(lightness, -1.0f, 1.0f), kept = 1 - std::abs(light), added = std::max(light, 0.0f);
    const auto row = [&](Vector3 axis) {
        // A row of a rotation's matrix is the axis turned backwards, hence the inverse.
        const Vector3 turned = turn.Inverse() * axis;
        const Vector3 mixed = (turned * colorful + LUMINANCE * (1 - colorful)) * kept;
        return Vector4{mixed.x, mixed.y, mixed.z, added};
    };
    return {row({1, 0, 0}), row({0, 1, 0}), row({0, 0, 1})};
}

Filter Graded(Color dark, Color light) {
    const auto row = [](float from, float to) {
        // Black gives from and white gives to: between 0.2 and 1, a grey of 0.5 gives 0.2 + 0.8 *
        // 0.5 = 0.6.
        const Vector3 mixed = LUMINANCE * (to - from);
        return Vector4{mixed.x, mixed.y, mixed.z, from};
    };
    return {row(dark.r, light.r), row(dark.g, light.g), row(dark.b, light.b)};
}

Filter CutOff(float cutoff, float sharpness) { return {.solidGain = sharpness, .solidOffset = -cutoff * sharpness}; }

const Texture& GetNoise() {
    // Made on the first call and kept, so the reference stays good.
    static const auto noise = [] {
        constexpr int SIDE = 128;
        const auto at = [](int x, int y, int cells) {
            uint32_t hash = static_cast<uint32_t>((x % cells) * 374761393 + (y % cells) * 668265263 + cells * 974711);
            hash = (hash ^ hash >> 13) * 1274126177;
            return static_cast<float>((hash ^ hash >> 16) & 0xFFFF) / 0xFFFF;
        };
        auto texture = std::make_unique<Texture>(SIDE, SIDE);
        Pixel* out = texture->EditPixels().data();
        for (int y = 0; y < SIDE; ++y)
            for (int x = 0; x < SIDE; ++x) {
                // The three layers weigh 0.5, 0.25 and 0.125, the finer the less. Dividing by
                // their sum, 0.875, brings the result back to 0 to 1.
                float sum = 0, weight = 0.5f;
                for (const int cells : {8, 16, 32}) {
                    // With 8 cells a cell is 16 pixels wide, so x = 20 gives 1.25: column 1, a
                    // quarter of the way to the next.
                    const float u = static_cast<float>(x * cells) / SIDE, v = static_cast<float>(y * cells) / SIDE;
                    const int column = static_cast<int>(u), row = static_cast<int>(v);
                    // The column after the last is folded back to 0, which makes the right edge
                    // run on into the left one; rows do the same.
                    const float upper = Lerp(at(column, row, cells), at(column + 1, row, cells), u - column);
                    const float lower = Lerp(at(column, row + 1, cells), at(column + 1, row + 1, cells), u - column);
                    sum += weight * Lerp(upper, lower, v - row);
                    weight /= 2;
                }
                *out++ = ToPixel({1, 1, 1, sum / 0.875f});
            }
        return texture;
    }();
    return *noise;
}

}
