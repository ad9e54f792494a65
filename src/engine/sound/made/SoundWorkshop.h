#pragma once

#include <mutex>
#include <unordered_map>

#include "engine/sound/made/MadeClip.h"

namespace Engine {

// Makes clips, each once: first what is played already, and what is short before what is long. Those that nobody has
// any more stay while there is room.
class SoundWorkshop {
public:
    static SoundWorkshop& Current();

    // Makes it when nobody needs another one sooner.
    std::shared_ptr<const Samples> Order(const std::string& text, const MadeClip::Recipe& recipe) {
        return Find(text, recipe).samples;
    }
    // For who plays it now. It may still be silent for a while.
    std::shared_ptr<const Samples> Take(const std::string& text, const MadeClip::Recipe& recipe);
    // Called by music while it is being made, so that it holds up no sound that is played by now.
    void MakeAwaited();

private:
    struct Job {
        std::shared_ptr<Samples> samples;
        MadeClip::Recipe recipe;
        bool isAwaited = false;
    };
    struct Made {
        std::shared_ptr<Samples> samples;
        int64_t lastAsked = 0;
    };

    Made& Find(const std::string& text, const MadeClip::Recipe& recipe);
    void Tidy();
    void MakeNext(bool isAmidMusic);

    std::unordered_map<std::string, Made> made;
    int64_t asked = 0;
    std::mutex mutex;  // of the jobs alone
    std::vector<Job> jobs;
};

}
