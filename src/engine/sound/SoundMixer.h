#pragma once

#include <optional>

#include "engine/content/Asset.h"
#include "engine/sound/Voice.h"
#include "engine/time/Routine.h"

namespace Engine {

class SoundMixer;

// Sounds that are made louder and softer together. A part of a mixer: "Mixer#Music".
class SoundGroup : public Asset {
    OBJECT(SoundGroup)

    const std::shared_ptr<Gain> gain = std::make_shared<Gain>();

private:
    friend class SoundMixer;
    void Update();

    // In decibels.
    float level = 0;  // by the snapshots
    float trim = 0;   // by the parameter
};

// A state of all groups of a mixer, by name. A part of the mixer: "Mixer#Popup".
class SoundSnapshot : public Asset {
    OBJECT(SoundSnapshot)

    void Reach(float seconds) const;

private:
    friend class SoundMixer;
    SoundMixer* mixer = nullptr;
    std::vector<float> levels;  // one for each group
};

// Groups of sounds, parameters to set their loudness, and snapshots to move them all at once. Loudness is in decibels:
// 0 leaves a sound as it is, -80 silences it.
//
//     {"type": "Engine.SoundMixer",
//      "groups": [{"name": "All"}, {"name": "Music", "above": "All", "level": -3, "parameter": "musicVolume"}],
//      "snapshots": [{"name": "Popup", "levels": {"Music": -12}}]}
class SoundMixer : public Asset {
    OBJECT(SoundMixer)

    void Load(std::string_view data, Content& content) override;

    // What a parameter adds to the level of its group. None, and false, where there is no such parameter.
    std::optional<float> GetParameter(std::string_view name) const;
    bool SetParameter(std::string_view name, float decibels);

    // Moves all groups to the mean of the snapshots, by their weights.
    void Reach(std::span<const SoundSnapshot* const> snapshots, std::span<const float> weights, float seconds);

private:
    struct GroupEntry {
        RECORD(GroupEntry)
        std::string name;
        std::string above;  // in this mixer; none for one that goes to the output
        float level = 0;
        std::string parameter;
        float besideFanfares = 0;  // what is added to its level while one sounds
        bool operator==(const GroupEntry&) const = default;
    };
    struct SnapshotEntry {
        RECORD(SnapshotEntry)
        std::string name;
        Dictionary<std::string, float> levels;  // other groups have their own
        bool operator==(const SnapshotEntry&) const = default;
    };

    SoundGroup* FindGroup(std::string_view name) const;
    SoundGroup* FindControlled(std::string_view parameter) const;
    static Routine Move(Ref<SoundMixer> mixer, std::vector<float> to, float seconds);

    std::vector<GroupEntry> groups;
    std::vector<SnapshotEntry> snapshots;
    Ref<SoundGroup> output;  // of another mixer
    SoleRoutine moving;
};

}
