#pragma once

#include "engine/sound/made/MusicalKey.h"
#include "engine/sound/made/Score.h"
#include "engine/sound/made/Songbook.h"

namespace Engine {

// What is made of a tune.
enum class Mood {
    Base,       // as it is written
    FreeSpins,  // faster and fuller
    Bonus,      // its head goes round and round, and nothing comes to rest
    Win,        // once, as a fanfare
};
ENUM_NAMES(Mood, Base, FreeSpins, Bonus, Win)

// Writes a tune out for its instruments.
class Arranger {
public:
    struct Choice {
        const Songbook& book;
        const Songbook::Tune& tune;
        const Songbook::Beat& beat;
        Songbook::Instrument lead, harmony;
        MusicalKey key;
        int shift;  // in steps of the key
    };
    explicit Arranger(const Choice& choice) : choice(choice) {}

    Score Arrange(Mood mood);

private:
    // How loud each part is beside the tune.
    static constexpr double CHORDS = -7, BASS = -5, DRUMS = -5, SECOND = -9;

    struct Bar {
        double begin;  // in beats
        int root;
        std::string_view melody;
    };
    std::vector<Bar> GetBars() const;
    double InBar(double share) const { return share * choice.tune.beats; }

    Score::Part PlayTune(const Songbook::Instrument& instrument, int octave, bool isOrnate) const;
    Score::Part PlayChords(const Songbook::Instrument& instrument) const;
    Score::Part PlayBass(bool isFast) const;
    // Of one bar, as all are alike.
    Score::Part PlayDrums(bool isFull) const;
    // Of one bar too, on the tonic.
    Score::Part PlayTick(const MusicalKey& key) const;
    // Of four bars, the last of which has a roll that grows.
    Score::Part PlayClock() const;
    Score Play(Mood mood, double tempo) const;
    Score Suspend(double tempo) const;

    const Choice choice;
};

}
