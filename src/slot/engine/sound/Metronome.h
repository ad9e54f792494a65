#pragma once

#include "core/playable/IPlayableObject.h"
#include "engine/object/Callback.h"

namespace RedoDoror {

// The length of a note.
enum class BeatValue {
    None,
    SixteenthBeat,
    SixteenthDottedBeat,
    EighthBeat,
    EighthDottedBeat,
    QuarterBeat,
    QuarterDottedBeat,
    HalfBeat,
    HalfDottedBeat,
    WholeBeat,
    WholeDottedBeat,
};
ENUM_NAMES(BeatValue, None, SixteenthBeat, SixteenthDottedBeat, EighthBeat, EighthDottedBeat, QuarterBeat,
           QuarterDottedBeat, HalfBeat, HalfDottedBeat, WholeBeat, WholeDottedBeat)

// What a beat means to those who move with it.
enum class BeatType { None, OffBeat, OnBeat, UpBeat = 4, DownBeat = 8 };
ENUM_NAMES(BeatType, None, OffBeat, OnBeat, UpBeat, DownBeat)

struct BeatDefine {
    RECORD(BeatDefine)

    BeatValue beatValue = BeatValue::QuarterBeat;  // until the next beat
    BeatValue beatOffset = BeatValue::None;        // how much later it is heard
    bool negativeBeatOffset = false;               // how much before the next beat, instead
    BeatType beatType = BeatType::OnBeat;
};

// Beats that follow each other again and again, in time with the music: a PlayableObjectRunner plays it.
class Metronome : public IPlayableObject {
    OBJECT(Metronome)

    float beatsPerMinute = 120;
    int audioFrequncy = 44100;  // the clock's samples in a second
    float beatScaler = 1;
    std::vector<BeatDefine> beats;
    Callbacks<int> onTrigger;  // with the BeatType

    void Trigger(BeatType beatType = BeatType::OnBeat) { onTrigger(static_cast<int>(beatType)); }
    void ResetMetronome();

    void StartPlayableObject() override;
    void StopPlayableObject() override {}
    // At most one beat: after a hold-up the others follow one by one.
    void UpdatePlayableObject() override;

protected:
    double nextBeatSample = 0;  // where the period of the current beat began

private:
    // In samples of the clock.
    struct BeatSample {
        float period;
        float offset;
    };
    BeatSample Measure(const BeatDefine& beat) const;
    double Now() const;

    std::vector<BeatSample> samples;  // by beat
    int sequenceIndex = 0;
};

}
