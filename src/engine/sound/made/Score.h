#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Engine {

// All that is to be played of a tune.
struct Score {
    struct Note {
        double at, length;  // in beats
        int key, velocity;  // as in MIDI
    };
    struct Start {
        double at;         // in beats
        double level = 0;  // in decibels beside the usual one
    };
    struct Part {
        int program = 0;  // of General MIDI
        bool isDrums = false;
        double level = 0;  // in decibels beside the tune
        std::vector<Note> notes;
        std::vector<Start> starts;  // each time it plays all of its notes
    };

    // The frame of the output at which a beat falls.
    int64_t FrameAt(double beat) const;

    std::vector<Part> parts;
    double beats = 0;  // all of it
    double tempo = 100, swing = 0;
    bool loops = true;
};

}
