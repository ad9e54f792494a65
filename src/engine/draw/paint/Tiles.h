#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <span>
#include <vector>

#include "engine/draw/Texture.h"

namespace Engine {

// Tells which parts of a texture differ from its last painting: a number for each tile sums up all that touches it.
class Tiles {
public:
    static constexpr int SIDE = 32;
    struct Run {
        int left, right;
    };
    // A row of tiles with the pixels in it that need painting.
    struct Band {
        int top, bottom;
        std::span<const Run> runs;
    };

    // Adds an object to a sum.
    template <class T>
    static uint64_t Sum(uint64_t sum, const T& object) {
        static_assert(std::has_unique_object_representations_v<T> || sizeof(T) % sizeof(float) == 0);
        std::array<uint64_t, (sizeof(T) + 7) / 8> words{};
        std::memcpy(words.data(), &object, sizeof(T));
        for (const uint64_t word : words) {
            sum = (sum ^ word) * 0x9E3779B97F4A7C15;
            sum ^= sum >> 32;
        }
        return sum;
    }

    void Begin(Vector2 size, uint64_t ground);
    void Add(const PixelArea& pixels, uint64_t what);
    // What is to be painted so that the texture shows all that was added.
    std::span<const Band> Compare(const Texture& texture);
    bool Differs(const PixelArea& pixels) const;
    // It shows that now.
    void Remember(const Texture& texture);

private:
    struct Painted {
        uint64_t revision = 0;
        std::vector<uint64_t> sums;
    };

    int width = 0, height = 0, columns = 0;
    std::vector<uint64_t> sums;
    std::vector<uint8_t> differs;
    std::vector<Run> runs;
    std::vector<Band> bands;
    std::array<Painted, 4> painted;
};

}
