/*
 * Turns steps of a scale into MIDI notes: the constructor fixes the tonic and its row of
 * semitones, and chord members are steps counted from a root and passed through Note.
 */
#include "engine/sound/made/MusicalKey.h"

#include <cmath>

namespace Engine {

namespace {

constexpr int MIDDLE_C = 60, HIGHEST_TONIC = MIDDLE_C + 7;

constexpr std::array<int, 7> SCALES[] = {{0, 2, 4, 5, 7, 9, 11},
                                         {0, 2, 3, 5, 7, 8, 10},
                                         {0, 2, 3, 5, 7, 9, 10},
                                         {0, 2, 4, 5, 7, 9, 10},
                                         {0, 1, 4, 5, 7, 8, 10}};

}

MusicalKey::MusicalKey(Tonic name, MusicalScale scale)
    : tonic(MIDDLE_C + static_cast<int>(name)), steps(SCALES[static_cast<int>(scale)]) {
    // Tonics above G drop an octave, so that all lie from 56 to 67: Ab is 68 - 12 = 56.
    if (tonic > HIGHEST_TONIC) tonic -= 12;
}

// The division rounds down below the tonic too: step 0 has index -1, so octave -1 and the seventh
// entry of the scale.
int MusicalKey::Note(int step) const {
    const int index = step - 1, octave = index >= 0 ? index / 7 : (index - 6) / 7;
    return tonic + 12 * octave + steps[index - 7 * octave];
}

// Member 10 has octaves 1 and within 2, so it is the third, 2 + 7 steps above the root.
int MusicalKey::Member(int root, int member) const {
    const int octaves = (member - 1) / 7, within = (member - 1) % 7;
    const int above = within < 2 ? 0 : within < 4 ? 2 : HasPureFifth(root) ? 4 : 7;
    return Note(root + above + 7 * octaves);
}

MusicalKey MusicalKey::Darkened() const {
    MusicalKey dark = *this;
    dark.steps = {0, steps[1], 3, 5, 7, 8, 10};
    return dark;
}

int StepsIn(float semitones) { return static_cast<int>(std::lround(semitones * 7 / 12)); }

}
