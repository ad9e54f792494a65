/*
 * Builds a sound out of layers, each of which becomes one or more strokes with their own time,
 * pitch, gain and place between left and right. Prepare works out the strokes at once, since the
 * length and the faults depend on them, and puts them into a recipe that renders them later
 * without the clip. Strike adds one stroke to the shared frames, either as a sum of sines from
 * Ring or as filtered noise from Rush. All random numbers have fixed seeds, so the same fields
 * give the same sound.
 */
#include "engine/sound/made/SoundEffect.h"

#include <cmath>
#include <numbers>
#include <random>

#include "engine/sound/SoundOutput.h"

namespace Engine {

namespace {

constexpr double TURN = 2 * std::numbers::pi, RATE = SoundOutput::RATE;
constexpr float LOUDNESS = -20;
constexpr int MOST_STROKES = 500;
constexpr float LONGEST = 30;  // seconds

struct Overtone {
    double ratio, loudness, length;  // beside the first
};

// The rows are static, so the spans stay valid. Ring has room for eight overtones, which Reed
// fills; a longer row needs larger arrays there. Materials without a case of their own get the row
// of Gold.
std::span<const Overtone> OvertonesOf(SoundMaterial material) {
    static constexpr Overtone GOLD[] = {{1, 1, 1}, {2.76, 0.6, 0.7}, {5.4, 0.45, 0.5}, {8.93, 0.25, 0.3}},
                              GLASS[] = {{1, 1, 1}, {2.32, 0.3, 0.5}, {4.25, 0.2, 0.35}, {6.63, 0.1, 0.2}},
                              WOOD[] = {{1, 1, 0.3}, {2.57, 0.4, 0.15}, {4.9, 0.2, 0.08}},
                              STONE[] = {{1, 1, 0.4}, {1.41, 0.8, 0.3}, {2.09, 0.6, 0.2}, {3.3, 0.4, 0.1}},
                              SKIN[] = {{1, 1, 1}, {1.59, 0.6, 0.6}, {2.14, 0.4, 0.5}, {2.65, 0.25, 0.4}},
                              SOFT[] = {{1, 1, 1}, {2, 0.12, 0.6}},
                              REED[] = {{1, 1, 1},     {2, 0.7, 1},   {3, 0.55, 1},   {4, 0.4, 0.9},
                                        {5, 0.3, 0.8}, {6, 0.2, 0.7}, {7, 0.15, 0.6}, {9, 0.1, 0.5}},
                              HOLLOW[] = {{1, 1, 1}, {3, 0.4, 0.9}, {5, 0.2, 0.8}, {7, 0.1, 0.7}};
    switch (material) {
    case SoundMaterial::Glass: return GLASS;
    case SoundMaterial::Wood: return WOOD;
    case SoundMaterial::Stone: return STONE;
    case SoundMaterial::Skin: return SKIN;
    case SoundMaterial::Soft: return SOFT;
    case SoundMaterial::Reed: return REED;
    case SoundMaterial::Hollow: return HOLLOW;
    default: return GOLD;
    }
}

// Noise of which only what lies about a pitch comes through.
class Rush {
public:
    Rush(float width, float grain, uint32_t seed)
        : damping(std::clamp<double>(width, 0.05, 1.9)), grain(grain), random(seed) {}

    // Must be called once for each frame, as the filters and the spark carry their state from one
    // to the next. Two passes in a row make the band steeper than one would.
    double Next(double pitch) {
        double source = chance(random);
        if (grain > 0) {
            // Single sparks in place of an even noise.
            if (chance(random) * 0.5 + 0.5 < grain / RATE) spark = 1;
            // Grain is the average number of sparks in a second, as each frame lights one with a
            // chance of grain / RATE. A spark halves in about 173 frames.
            source *= spark;
            spark *= 0.996;
        }
        // The tangent is worked out only when the pitch changes, and the cap keeps it far from
        // where it would grow without bounds.
        if (pitch != tuned) cut = std::tan(std::numbers::pi * std::min(tuned = pitch, HIGHEST) / RATE);
        return second.Pass(first.Pass(source, cut, damping), cut, damping) * damping * 2;
    }

private:
    static constexpr double HIGHEST = 7000;

    // Solved without a delay in its loop, so that it stays stable however wide and high the noise is.
    struct BandPass {
        // Both outputs are solved from the old state, so inBand and inLow may change only after
        // band and low are known.
        double Pass(double value, double cut, double damping) {
            const double band = (inBand + cut * (value - inLow)) / (1 + cut * (cut + damping)),
                         low = inLow + cut * band;
            inBand = 2 * band - inBand;
            inLow = 2 * low - inLow;
            return band;
        }
        double inBand = 0, inLow = 0;
    };

    const double damping, grain;
    std::mt19937 random;
    std::uniform_real_distribution<double> chance{-1, 1};
    BandPass first, second;
    double tuned = 0, cut = 0, spark = 0;
};

// Something that rings after a stroke.
class Ring {
public:
    Ring(SoundMaterial material, float bright, float grain, double seconds)
        : overtones(OvertonesOf(material)), grain(grain) {
        for (size_t i = 0; i < overtones.size(); ++i) {
            levels[i] = 0.5 * overtones[i].loudness * (i ? std::min(bright, 2.5f) : 1);
            // This is only what an overtone loses beyond the fall that Strike gives to the whole
            // stroke. A length of 1 loses nothing more, while 0.5 ends at exp(-3), about 0.05 of
            // its level.
            falls[i] = std::exp(-3 * (1 / overtones[i].length - 1) / (seconds * RATE));
        }
    }

    double Next(double pitch, double time) {
        double value = 0;
        for (size_t i = 0; i < overtones.size(); ++i) {
            // Phases are summed up rather than computed from the time, so that a gliding pitch
            // makes no jumps. They and the levels also run on while an overtone is too high to be
            // heard, so it comes back where it should be.
            phases[i] += TURN * pitch * overtones[i].ratio / RATE;
            if (pitch * overtones[i].ratio <= HIGHEST) value += std::sin(phases[i]) * levels[i];
            levels[i] *= falls[i];
        }
        // Here grain is a tremolo, which swings the volume between 0 and 1 that many times a
        // second.
        return value * (grain > 0 ? 0.5 + 0.5 * std::sin(TURN * grain * time) : 1);
    }

private:
    static constexpr double HIGHEST = 18000;

    const std::span<const Overtone> overtones;
    const double grain;
    std::array<double, 8> phases{}, levels{}, falls{};
};

}

// Takes one number or a list. Stops must be above 0 because the glide divides by them and raises
// their ratio to a power; anything else is a fault and leaves a constant 1.
void Kind<Glide>::Read(Glide& to, const Json& json, Content& content) {
    to.stops.clear();
    if (json.IsNumber()) to.stops = {static_cast<float>(json.Number())};
    for (const Json& item : json.Items()) to.stops.push_back(static_cast<float>(item.Number()));
    if (!to.stops.empty() && std::ranges::all_of(to.stops, [](float stop) { return stop > 0; })) return;
    Detail::Fault(content, "expected a number above 0, or several");
    to = 1;
}

// Glides by ratio, so that equal shares are equal intervals: halfway from 400 to 100 is 200, not
// 250.
float Glide::operator()(double share) const {
    if (stops.size() == 1) return stops[0];
    const double at = std::clamp(share, 0.0, 1.0) * static_cast<double>(stops.size() - 1);
    // At share 1 this stays on the last pair, whose fraction is then 1 and gives the last stop.
    const size_t first = std::min(static_cast<size_t>(at), stops.size() - 2);
    return stops[first] *
           std::pow(stops[first + 1] / stops[first], static_cast<float>(at - static_cast<double>(first)));
}

std::vector<SoundEffect::Stroke> SoundEffect::GetStrokes() const {
    std::mt19937 random(7);  // the same each time
    std::uniform_real_distribution<double> chance(-1, 1);
    const MusicalKey key(tonic, scale);
    std::vector<Stroke> strokes;
    for (const Layer& layer : layers) {
        const bool isKeyed = !layer.steps.empty();
        // A layer with steps has one stroke for each of them. Otherwise the count of the whole
        // effect multiplies that of the layer, but a layer that sounds once stays single.
        const int count = isKeyed ? static_cast<int>(layer.steps.size())
                          : layer.times > 1
                              ? std::clamp(static_cast<int>(static_cast<float>(layer.times) * times), 1, MOST_STROKES)
                              : 1;
        double at = layer.at * length;
        for (int i = 0; i < count; ++i) {
            Stroke& stroke = strokes.emplace_back(layer);
            if (stroke.layer.tone == SoundMaterial::Own) stroke.layer.tone = material;
            if (isKeyed) {
                // The pitch of the effect moves a melody by steps of its key, so it stays in tune
                // with it. That is why it is left out of the semitones in "higher" below, where it
                // would count twice.
                const int note = key.Note(layer.steps[i] + StepsIn(pitch));
                stroke.layer.pitch = layer.octave * 440 * std::pow(2.0f, static_cast<float>(note - 69) / 12);
            }
            const double share = count > 1 ? static_cast<double>(i) / (count - 1) : 0;
            // Both random numbers are drawn for every stroke, even where they have no effect, so
            // setting a spread to 0 leaves the timing and places of the strokes as they were.
            const double higher = (isKeyed ? 0 : pitch) + layer.spread * chance(random) + layer.climb * i;
            const double aside = chance(random);
            stroke.at = at;
            stroke.length = layer.length * length;
            // Strike divides by the attack, so it must not be 0.
            stroke.layer.attack = std::max(0.001f, layer.attack * length);
            stroke.factor = std::pow(2, higher / 12);
            // The last of several strokes has the level of the layer, and the first lies lower by
            // the swell: with a swell of 12, three strokes get -12, -6 and 0 dB beside it.
            stroke.gain = std::pow(10, (layer.level + layer.swell * (share - 1)) / 20);
            stroke.pan = count > 1 && !isKeyed ? 0.4 * aside : 0;
            // The gap follows its own glide over the strokes, so they can crowd together or thin
            // out.
            at += layer.every(share) * length * (1 + layer.loose * aside);
        }
    }
    return strokes;
}

void SoundEffect::Strike(const Stroke& stroke, float bright, uint32_t chance, SoundFrames& frames) {
    constexpr size_t STEP = 16;         // frames between two looks at the pitch
    constexpr double SILENT_END = 200;  // frames
    const Layer& layer = stroke.layer;
    const auto begin = static_cast<size_t>(stroke.at * RATE), count = static_cast<size_t>(stroke.length * RATE);
    // Strokes overlap and come in any order, so the frames only ever grow, and new ones start
    // silent.
    if (frames.size() < 2 * (begin + count)) frames.resize(2 * (begin + count));
    const bool isNoise = layer.tone == SoundMaterial::Noise;
    Rush rush(layer.width, layer.grain, chance);
    Ring ring(layer.tone, bright, layer.grain, stroke.length);
    // Falls by 50 dB from the end of the attack to the end of the stroke.
    const double fall = std::pow(10, -2.5 / ((stroke.length - layer.attack) * RATE));
    // The nearer side keeps its full gain and the other loses some: a pan of 0.4 gives 0.6 on the
    // left and 1 on the right.
    const double left = stroke.gain * std::min(1.0, 1 - stroke.pan),
                 right = stroke.gain * std::min(1.0, 1 + stroke.pan);
    double pitch = 0, level = 1;
    for (size_t i = 0; i < count; ++i) {
        const double time = static_cast<double>(i) / RATE;
        // The powers for glide and wobble are costly, and a new pitch makes Rush work out its
        // filter again, so both happen only every 16 frames.
        if (i % STEP == 0) {
            pitch = layer.pitch(time / stroke.length) * stroke.factor;
            if (layer.wobble > 0) pitch *= std::pow(2, std::sin(TURN * layer.wobble * time) * layer.depth / 12);
        }
        if (time > layer.attack) level *= fall;
        // Rises over the attack and sinks over the last 200 frames, so that a stroke neither
        // begins nor ends with a click.
        const double edges =
            std::min(1.0, time / layer.attack) * std::min(1.0, static_cast<double>(count - i) / SILENT_END);
        // Brightness moves the band of a noise, while Ring has already used it for the levels of
        // its overtones.
        const double value = (isNoise ? rush.Next(pitch * bright) : ring.Next(pitch, time)) * level * edges;
        frames[2 * (begin + i)] += static_cast<float>(value * left);
        frames[2 * (begin + i) + 1] += static_cast<float>(value * right);
    }
}

MadeClip::Recipe SoundEffect::Prepare(Content& content) {
    std::vector<Stroke> strokes = GetStrokes();
    double end = 0;
    for (const Stroke& stroke : strokes) end = std::max(end, stroke.at + stroke.length);
    // Without layers the end stays 0. The empty recipe returned then has nothing to make, so
    // GetSamples gives silence.
    if (!(end > 0 && end <= LONGEST)) {
        content.Fault("a sound must have layers, and be no longer than half a minute");
        return {};
    }
    // Must be known before the strokes are moved into the recipe. If none lies aside, both sides
    // are equal and one channel is enough.
    const bool isWide = std::ranges::any_of(strokes, [](const Stroke& stroke) { return stroke.pan != 0; });
    const auto frames = static_cast<int64_t>((loop > 0 ? loop * length : end) * RATE);
    // The strokes and the brightness are copied or moved in, so nothing here refers to the clip.
    // Each stroke's index is its seed: noises differ from one another but not from one time to the
    // next.
    return {frames,
            [strokes = std::move(strokes), bright = bright, loopAt = loop > 0 ? frames : 0] {
                SoundFrames made;
                for (size_t i = 0; i < strokes.size(); ++i) Strike(strokes[i], bright, static_cast<uint32_t>(i), made);
                if (loopAt > 0) CloseLoop(made, loopAt);
                SetLoudness(made, LOUDNESS, true);
                return made;
            },
            isWide ? 2 : 1};
}

DESCRIBE_RECORD(SoundEffect::Layer, FIELDS(tone, pitch, steps, octave, at, length, attack, level, width, times, every,
                                           loose, spread, climb, swell, grain, wobble, depth))
DESCRIBE(SoundEffect, MadeClip, FIELDS(layers, material, tonic, scale, pitch, length, bright, times, loop))

}
