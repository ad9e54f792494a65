#pragma once

#include <functional>

#include "engine/sound/SoundClip.h"
#include "engine/sound/made/SoundFrames.h"

namespace Engine {

// A clip that content describes by its fields. It is made beside the frames, and only where somebody can hear it.
class MadeClip : public SoundClip {
    OBJECT(MadeClip)

    // How it is made. That needs nothing of the clip any more.
    struct Recipe {
        int64_t length = 0;  // in frames
        std::function<SoundFrames()> make;
        int channels = 2;      // that are kept: instruments sound nearly alike on both sides
        bool isMusic = false;  // which takes long, and lets others be made meanwhile
    };

    void Decode(std::string_view) final {}
    void Load(std::string_view data, Content& content) final;

    float GetLength() const final;
    std::shared_ptr<const Samples> GetSamples() const final;
    const Recipe& GetRecipe() const { return recipe; }

protected:
    MadeClip() = default;

    // Called once its fields are read.
    virtual Recipe Prepare(Content& content) = 0;
    // Whether it is made before somebody plays it.
    virtual bool IsMadeAhead() const { return true; }

private:
    std::string text;  // by which others know it
    Recipe recipe;
    std::shared_ptr<const Samples> ahead;  // stays for as long as this does, so that it is there in time
};

}
