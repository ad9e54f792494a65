#pragma once

#include "engine/sound/made/MadeClip.h"
#include "engine/sound/made/MusicalKey.h"

namespace Engine {

// What is struck.
enum class SoundMaterial { Own, Noise, Gold, Glass, Wood, Stone, Skin, Soft, Reed, Hollow };
ENUM_NAMES(SoundMaterial, Own, Noise, Gold, Glass, Wood, Stone, Skin, Soft, Reed, Hollow)

// A value that a sound passes through; in content one number or several.
struct Glide {
    Glide(float value = 0) : stops{value} {}
    float operator()(double share) const;
    bool operator==(const Glide&) const = default;

    std::vector<float> stops;
};

template <>
struct Kind<Glide> {
    static std::string Name() { return "Glide"; }
    static void Read(Glide& to, const Json& json, Content& content);
    static Json Write(const Glide& value) { return Json::List(value.stops.begin(), value.stops.end()); }
};

// A sound of noise and of things that ring, in layers. What derives from one may turn it: higher, longer, brighter.
//
//     {"type": "Engine.SoundEffect", "layers": [{"tone": "Gold", "pitch": 2300, "length": 0.12}]}
class SoundEffect : public MadeClip {
    OBJECT(SoundEffect)

private:
    struct Layer {
        RECORD(Layer)
        SoundMaterial tone = SoundMaterial::Own;  // that of the effect
        Glide pitch = 440;                        // in hertz
        std::vector<int> steps;                   // in place of a pitch: strokes on these steps of the key
        float octave = 2;                         // by which these are multiplied
        float at = 0, length = 0.3f;              // in seconds
        float attack = 0.002f;                    // until it is loudest
        float level = 0;                          // in decibels
        float width = 1;                          // of noise, from a whistle to a rush

        int times = 1;        // strokes
        Glide every = 0.08f;  // seconds from one to the next
        float loose = 0;      // the share by which that differs
        float spread = 0;     // semitones by which their pitches differ
        float climb = 0;      // semitones from one to the next
        float swell = 0;      // decibels from the first to the last

        float grain = 0;                 // sparks or flutters in a second
        float wobble = 0, depth = 0.5f;  // times in a second, and semitones
        bool operator==(const Layer&) const = default;
    };
    struct Stroke {
        Layer layer;  // as this stroke has it
        double at = 0, length = 0, factor = 1, gain = 1, pan = 0;
    };

    Recipe Prepare(Content& content) override;
    std::vector<Stroke> GetStrokes() const;
    static void Strike(const Stroke& stroke, float bright, uint32_t chance, SoundFrames& frames);

    std::vector<Layer> layers;
    SoundMaterial material = SoundMaterial::Gold;
    Tonic tonic = Tonic::C;
    MusicalScale scale = MusicalScale::Major;
    float pitch = 0;              // in semitones
    float length = 1;             // by which all times are multiplied
    float bright = 1, times = 1;  // by which overtones and strokes are
    float loop = 0;               // seconds after which it begins anew, where it goes round
};

}
