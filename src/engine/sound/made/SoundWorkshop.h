#pragma once

#include <deque>
#include <mutex>
#include <unordered_map>

#include "engine/sound/made/MadeClip.h"

namespace Engine {

// Makes clips, one after the other and each once. Those that nobody plays stay while there is room.
class SoundWorkshop {
public:
    static SoundWorkshop& Current();

    // Makes it when nobody needs another one sooner.
    void Order(const std::string& text, const MadeClip::Recipe& recipe) { Find(text, recipe); }
    // For who plays it now. It may still be silent for a while.
    std::shared_ptr<const Samples> Take(const std::string& text, const MadeClip::Recipe& recipe);

private:
    struct Job {
        std::shared_ptr<Samples> samples;
        MadeClip::Recipe recipe;
    };
    struct Made {
        std::shared_ptr<Samples> samples;
        int64_t lastAsked = 0;
    };

    Made& Find(const std::string& text, const MadeClip::Recipe& recipe);
    void Tidy();
    void MakeNext();

    std::unordered_map<std::string, Made> made;
    int64_t asked = 0;
    std::mutex mutex;  // of the jobs alone
    std::deque<Job> jobs;
};

}
