#pragma once

#include <functional>

#include "engine/sound/made/Score.h"
#include "engine/sound/made/SoundFrames.h"

struct _fluid_hashtable_t;
struct _fluid_synth_t;

namespace Engine {

// Plays scores with the instruments of the system's packages. Belongs to one thread.
class Orchestra {
public:
    // Calls that every few milliseconds while it plays.
    explicit Orchestra(std::function<void()> onPause = [] {});
    ~Orchestra();
    Orchestra(const Orchestra&) = delete;
    Orchestra& operator=(const Orchestra&) = delete;

    // All parts, each as loud as it should be beside the others.
    SoundFrames Play(const Score& score);
    // The notes of one part, once, and what rings on after them.
    SoundFrames Play(const Score& score, const Score::Part& part);

    // The frames of a score. What is played once rings on for a while.
    static int64_t LengthOf(const Score& score);
    // Without them everything is silent.
    static bool HasInstruments();

private:
    void Keep(int program);

    const std::function<void()> onPause;
    _fluid_hashtable_t* settings;
    _fluid_synth_t* player;
    // Has the latest instruments, so that they stay in memory for the next tune.
    _fluid_synth_t* keeper;
    int nextKept = 0;
};

}
