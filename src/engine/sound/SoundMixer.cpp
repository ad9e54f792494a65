/*
 * Builds groups and snapshots from their entries and moves the groups' levels from one state to
 * another. Load adds a part for each group, in the order of the entries and before the snapshots,
 * so one index means the same group in the entries, the parts and a snapshot's levels; Reach and
 * Move rely on that. A level set by snapshots and a trim set by a parameter add up to the factor
 * in the group's Gain, which the voices read.
 */
#include "engine/sound/SoundMixer.h"

#include <cmath>

#include "engine/object/World.h"

namespace Engine {

namespace {

constexpr float SILENCE = -80;

// Twenty decibels are a factor of ten, so -20 gives 0.1. The lowest level gives exactly 0, not
// 0.0001.
float ToGain(float decibels) { return decibels <= SILENCE ? 0 : std::pow(10.0f, decibels / 20); }

}

void SoundGroup::Update() { gain->value = ToGain(level + trim); }

void SoundSnapshot::Reach(float seconds) const {
    const SoundSnapshot* const self[] = {this};
    const float weight[] = {1};
    mixer->Reach(self, weight, seconds);
}

void SoundMixer::Load(std::string_view data, Content& content) {
    Asset::Load(data, content);
    for (const GroupEntry& entry : groups) {
        auto group = std::make_unique<SoundGroup>();
        group->name = entry.name;
        group->level = entry.level;
        group->Update();
        // Only groups that are parts already are found, so the one above must come earlier in the
        // list. That also keeps the chain of gains free of circles, which Voice::TargetGain would
        // never leave.
        const SoundGroup* const above = entry.above.empty() ? output.Get() : FindGroup(entry.above);
        if (above) group->gain->above = above->gain;
        else if (!entry.above.empty()) content.Fault("there is no group " + entry.above + " before " + entry.name);
        group->gain->besideFanfares = ToGain(entry.besideFanfares);
        parts.push_back(std::move(group));
    }
    for (const SnapshotEntry& entry : snapshots) {
        auto snapshot = std::make_unique<SoundSnapshot>();
        snapshot->name = entry.name;
        snapshot->mixer = this;
        for (const GroupEntry& group : groups) {
            const float* const level = entry.levels.Find(group.name);
            // A group that the snapshot doesn't name gets the level of its own entry, so that
            // there is a value at each index.
            snapshot->levels.push_back(level ? *level : group.level);
        }
        // The loop above asks only for groups that exist and would pass over a misspelt name.
        for (const auto& [group, level] : entry.levels)
            if (!FindGroup(group)) content.Fault("there is no group " + group + " for the snapshot " + entry.name);
        parts.push_back(std::move(snapshot));
    }
}

SoundGroup* SoundMixer::FindGroup(std::string_view group) const {
    Asset* const part = FindPart(group);
    return part ? part->Cast<SoundGroup>() : nullptr;
}

SoundGroup* SoundMixer::FindControlled(std::string_view parameter) const {
    for (const GroupEntry& entry : groups)
        if (entry.parameter == parameter) return FindGroup(entry.name);
    return nullptr;
}

std::optional<float> SoundMixer::GetParameter(std::string_view parameter) const {
    const SoundGroup* const group = FindControlled(parameter);
    return group ? std::optional(group->trim) : std::nullopt;
}

bool SoundMixer::SetParameter(std::string_view parameter, float decibels) {
    SoundGroup* const group = FindControlled(parameter);
    if (!group) return false;
    // Kept apart from the level, so that a snapshot doesn't undo it: a level of -3 and a trim of
    // -6 make -9 decibels.
    group->trim = decibels;
    group->Update();
    return true;
}

void SoundMixer::Reach(std::span<const SoundSnapshot* const> wanted, std::span<const float> weights, float seconds) {
    std::vector<float> levels(groups.size());
    float total = 0;
    for (size_t i = 0; i < std::min(wanted.size(), weights.size()); ++i) {
        // What is skipped doesn't count in the total either. Levels of -12 with weight 1 and 0
        // with weight 3 give -3.
        if (!wanted[i] || wanted[i]->mixer != this) continue;
        total += weights[i];
        for (size_t group = 0; group < levels.size(); ++group) levels[group] += weights[i] * wanted[i]->levels[group];
    }
    // Without any weight there is no mean, and the groups stay as they are.
    if (total <= 0) return;
    for (float& level : levels) level /= total;
    moving = Move(this, std::move(levels), seconds).Start();
}

Routine SoundMixer::Move(Ref<SoundMixer> mixer, std::vector<float> to, float seconds) {
    const double begin = World::Current().clock.realTime;
    std::vector<float> from;
    // Starts from the present levels, so a move that replaces another half way doesn't jump.
    for (size_t i = 0; i < to.size(); ++i) from.push_back(static_cast<SoundGroup&>(*mixer->parts[i]).level);
    for (;;) {
        const auto passed = static_cast<float>(World::Current().clock.realTime - begin);
        // No time, or less than none, reaches the goal in the first pass.
        const float share = seconds > 0 ? std::min(passed / seconds, 1.0f) : 1;
        for (size_t i = 0; i < to.size(); ++i) {
            auto& group = static_cast<SoundGroup&>(*mixer->parts[i]);
            group.level = from[i] + (to[i] - from[i]) * share;
            group.Update();
        }
        if (share >= 1) co_return;
        co_await NextFrame();
        // The mixer may have gone during the frame, so it is tested before its parts are touched
        // again.
        if (!mixer) co_return;
    }
}

DESCRIBE(SoundGroup, Asset)
DESCRIBE(SoundSnapshot, Asset)
DESCRIBE_RECORD(SoundMixer::GroupEntry, FIELDS(name, above, level, parameter, besideFanfares))
DESCRIBE_RECORD(SoundMixer::SnapshotEntry, FIELDS(name, levels))
DESCRIBE(SoundMixer, Asset, FIELDS(groups, snapshots, output))

}
