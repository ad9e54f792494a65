#pragma once

#include "engine/content/Asset.h"

namespace Engine {

// The tunes that everyone chooses from, the beats that carry them, and the instruments that play both.
//
// The words of a bar share it evenly. A number sounds, "-" goes on with the one before, "." is silent.
class Songbook : public Asset {
    OBJECT(Songbook)

    void Load(std::string_view data, Content& content) override;

    struct Phrase {
        RECORD(Phrase)
        std::string chords;  // a step of the scale for each bar
        std::string melody;  // steps, in bars parted by "|": "8" is the octave, "5," lies an octave lower
        bool operator==(const Phrase&) const = default;
        void OnRead(Content& content) const;
    };
    struct Tune {
        RECORD(Tune)
        int beats = 4;  // in a bar
        std::string form;
        Dictionary<std::string, Phrase> phrases;
        bool operator==(const Tune&) const = default;
    };
    struct Beat {
        RECORD(Beat)
        int beats = 4;
        float tempo = 100;  // beats in a minute
        float swing = 0;    // how far the second half of a beat is late, in halves
        std::string bassist;
        std::string bass, harmony;                   // members of the chord: 1 3 5 8 10 12, or "c" for all of it
        Dictionary<std::string, std::string> drums;  // "X", "x" or "o": how hard each is hit
        Dictionary<std::string, std::string> more;   // for what is faster
        bool operator==(const Beat&) const = default;
        void OnRead(Content& content) const;
    };
    struct Instrument {
        RECORD(Instrument)
        int program = 0;  // of General MIDI
        int octave = 0;   // in which it plays a tune
        bool operator==(const Instrument&) const = default;
    };

    Dictionary<std::string, Tune> tunes;
    Dictionary<std::string, Beat> beats;
    Dictionary<std::string, Instrument> instruments;
    Dictionary<std::string, int> drums;  // their keys
};

// A word of a bar that sounds, from where and how long.
struct BarNote {
    std::string_view word;
    double at, length;  // shares of the bar
};
std::vector<BarNote> NotesOf(std::string_view bar);
std::vector<std::string_view> SplitWords(std::string_view text, char by = ' ');
// None for what is no step.
std::optional<int> StepOf(std::string_view word);

}
