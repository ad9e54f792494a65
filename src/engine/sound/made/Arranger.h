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

    Score::Part PartOf(const Songbook::Instrument& instrument, double level) const {
        return {instrument.program, false, level, {}};
    }
    double InBar(double share) const { return share * choice.tune.beats; }
    void AddDrums(Score::Part& part, const Dictionary<std::string, std::string>& rows, double begin) const;
    void AddChords(Score::Part& part, int root, double begin) const;
    void AddBass(Score::Part& part, int root, double begin, bool isFast) const;
    Score Play(Mood mood) const;
    Score Suspend() const;

    const Choice choice;
};

}
