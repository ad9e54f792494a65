#pragma once

#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

// A sound for what a single spin has won so far.
struct CreditSound {
    RECORD(CreditSound)

    std::string creditSound;
    std::string creditEndSound;     // may be empty: then the first plays to its end
    int64_t maximumCreditRate = 0;  // for wins below that many bets
};

// Plays a sound for the win of the current spin, until the credits have counted up.
class SingleCreditSoundController : public ChannelBehaviour {
    OBJECT(SingleCreditSoundController)

    SingleCreditSoundController();

    std::vector<CreditSound> creditSounds;  // the lowest rate comes first

    bool IsPlaying() const { return isPlaying; }
    void Play();
    void Stop();

private:
    int grade = -1;
    bool isPlaying = false;
};

}
