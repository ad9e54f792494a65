#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

enum class Tonic { C, Db, D, Eb, E, F, Gb, G, Ab, A, Bb, B };
ENUM_NAMES(Tonic, C, Db, D, Eb, E, F, Gb, G, Ab, A, Bb, B)

enum class MusicalScale { Major, Minor, Dorian, Mixolydian, Hijaz };
ENUM_NAMES(MusicalScale, Major, Minor, Dorian, Mixolydian, Hijaz)

// The notes of a key. They are counted as in MIDI, its steps from 1, the tonic, over 8, its octave.
class MusicalKey {
public:
    MusicalKey(Tonic tonic, MusicalScale scale);

    int Note(int step) const;
    // Member 1, 3, 5, 8, 10 or 12 of the chord on a step. An octave stands for a fifth that would not be pure.
    int Member(int root, int member) const;
    bool HasPureFifth(int root) const { return Note(root + 4) - Note(root) == 7; }
    // The minor on the same tonic; what the second step was, it stays.
    MusicalKey Darkened() const;

private:
    int tonic;
    std::array<int, 7> steps;
};

// How many steps are nearest to so many semitones.
int StepsIn(float semitones);

}
