#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Shared.h"
#include "engine/object/Ref.h"

namespace RedoDoror {

class GSSource;

// One play of a sound, for whoever stops it again or fades it out. It keeps its source for as long as that belongs to
// the sound.
struct GameSound {
    RECORD(GameSound)

    GameSound() = default;
    explicit GameSound(std::string id) : id(std::move(id)) {}

    std::string id;

    bool IsPlaying() const;
    bool IsFading() const;

    void Play();
    void Play(float delay);
    // Leaves it alone when it plays already, unless it fades out.
    void KeepPlaying();
    void Pause() const;
    void UnPause() const;
    void Stop() const;
    void Clear() const;

    // Of a source, which is taken where there is none yet.
    float GetVolume();
    void SetVolume(float volume);
    bool IsMuted();
    void SetMuted(bool muted);

    // Null when there is no such sound.
    GSSource* GetSource();

private:
    // The source that it has, or null.
    GSSource* Current() const;

    Ref<GSSource> source;
};

}
