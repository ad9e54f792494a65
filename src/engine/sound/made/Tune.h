#pragma once

#include "engine/sound/made/Arranger.h"
#include "engine/sound/made/MadeClip.h"

namespace Engine {

// Music or a fanfare: a tune and a beat of the songbook, in a key, played by some instruments.
//
//     {"type": "Engine.Tune", "book": "Songbook", "tune": "Tides", "beat": "Waltz", "lead": "Accordion", "harmony":
//     "Harp"}
class Tune : public MadeClip {
    OBJECT(Tune)

    // None where the content is wrong.
    std::optional<Score> Arrange(Content& content) const;
    float GetTempo() const override { return tempo; }
    bool IsFanfare() const override { return isFanfare; }

private:
    Recipe Prepare(Content& content) override;
    bool IsMadeAhead() const override { return mood == Mood::Win; }

    Ref<Songbook> book;
    std::string tune, beat, lead, harmony;
    Tonic tonic = Tonic::C;
    MusicalScale scale = MusicalScale::Major;
    Mood mood = Mood::Base;
    float pitch = 0;       // in semitones; it stays in its key
    float loudness = -24;  // in decibels: of all of a loop, or of the loudest part of a fanfare
    bool isFanfare = false;
    float tempo = 0;  // of its score
};

}
