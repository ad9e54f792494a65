#pragma once

#include "engine/content/Owned.h"
#include "slot/engine/sound/GSClip.h"

namespace RedoDoror {

class GSSource;

enum class GSMixerGroup { Music, Default, Voice, Compressor, Event, Meta };
ENUM_NAMES(GSMixerGroup, Music, Default, Voice, Compressor, Event, Meta)

// What a request does while the sound plays already.
enum class GSPlayingType {
    Independent,  // plays beside it
    FirstOnly,    // is ignored
    LastOnly,     // stops it
    CountLimit,   // is ignored once there are too many
};
ENUM_NAMES(GSPlayingType, Independent, FirstOnly, LastOnly, CountLimit)

enum class GSEaseType { None, Linear, EaseInQuad };
ENUM_NAMES(GSEaseType, None, Linear, EaseInQuad)

struct GSFadeInOut {
    RECORD(GSFadeInOut)

    GSEaseType easeType = GSEaseType::None;
    float time = 0;  // seconds; for 0 and less there is no fade
};

// A sound of the game, as everyone plays it: all at once, however many sources play it.
class IGSHandler {
public:
    virtual int GetUseCount() const = 0;
    // From 0 to 1, of the loudness that content gives it.
    virtual void SetVolume(float volume) = 0;
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool muted) = 0;
    // The beats that have passed in its latest play, and how many a minute has: 0 for what has none.
    virtual float GetTempo() const = 0;
    virtual float GetBeat() const = 0;

    // A new source for this sound, and one of another pool. Null when there is no sound or no manager.
    virtual GSSource* GetSource() = 0;
    virtual GSSource* RegisterSource(GSSource& source) = 0;

    virtual void Play() = 0;
    virtual void Play(float after) = 0;  // seconds
    virtual void Pause() = 0;
    virtual void UnPause() = 0;
    virtual void Stop() = 0;
    // Ends it at once and gives its sources back.
    virtual void Clear() = 0;

protected:
    ~IGSHandler() = default;
};

// A sound as content describes it.
class GSHandler : public Object, public IGSHandler {
    OBJECT(GSHandler)

    std::string handlerId;
    GSClip clip;
    std::vector<Ref<SoundClip>> variants;  // each time one of these or the clip is heard, by chance
    GSMixerGroup output = GSMixerGroup::Default;
    bool loop = false;
    float volume = 1;
    float intervalTime = 0;  // seconds that a play must have lasted before the next one
    float delay = 0;
    GSPlayingType playingType = GSPlayingType::Independent;
    int countLimit = 0;
    GSFadeInOut fadeIn, fadeOut;
    bool autoRelease = true;  // else a source stays with it until it is cleared

    std::string Path() const override { return handlerId; }

    int GetUseCount() const override { return static_cast<int>(sources.size()); }
    void SetVolume(float share) override;
    bool IsMuted() const override { return mute; }
    void SetMuted(bool muted) override;
    float GetTempo() const override;
    float GetBeat() const override;

    GSSource* GetSource() override;
    GSSource* RegisterSource(GSSource& source) override;
    SoundClip* LoadClip();

    void Play() override { Play(delay); }
    void Play(float after) override;
    void Pause() override;
    void UnPause() override;
    void Stop() override;
    void Clear() override;

    // A source leaves it.
    void OnDestroySource(GSSource& source);

private:
    template <class... A>
    void TellSources(void (GSSource::*operation)(A...), A... arguments);

    bool mute = false;
    std::vector<Ref<GSSource>> sources;
    Ref<GSSource> lastSource;  // of the latest play
};

// Stands for a sound that there isn't.
class GSNullHandler : public IGSHandler {
public:
    int GetUseCount() const override { return 0; }
    void SetVolume(float) override {}
    bool IsMuted() const override { return false; }
    void SetMuted(bool) override {}
    float GetTempo() const override { return 0; }
    float GetBeat() const override { return 0; }
    GSSource* GetSource() override { return nullptr; }
    GSSource* RegisterSource(GSSource&) override { return nullptr; }
    void Play() override {}
    void Play(float) override {}
    void Pause() override {}
    void UnPause() override {}
    void Stop() override {}
    void Clear() override {}
};

}
