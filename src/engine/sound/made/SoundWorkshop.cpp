/*
 * Keeps clips by their text and queues the making of each new one, while the asker already holds
 * the samples that will be filled. Find registers a clip and its job, MakeNext takes the most
 * urgent job and writes its sound, and Tidy drops old clips when too much is held. The mutex
 * guards the jobs alone, so calls that reach the map of clips must not overlap.
 */
#include "engine/sound/made/SoundWorkshop.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/SoundOutput.h"
#include "engine/time/Background.h"

namespace Engine {

namespace {

constexpr int64_t MOST_VALUES = 18 << 20;  // 36 MB: all of a machine and what is around it, with two pieces of music

void Write(const SoundFrames& frames, Samples& to) {
    const size_t count = std::min<size_t>(frames.size() / 2, to.length);
    const auto write = [](float value) { return static_cast<int16_t>(std::lround(value * 32767)); };
    for (size_t i = 0; i < count; ++i)
        if (to.channels == 1) {
            to.data[i] = write((frames[2 * i] + frames[2 * i + 1]) / 2);
        } else {
            to.data[2 * i] = write(frames[2 * i]);
            to.data[2 * i + 1] = write(frames[2 * i + 1]);
        }
    // Stored last and with release order, so that a thread which acquires this length also sees
    // the data.
    to.ready.store(to.length, std::memory_order_release);
}

}

SoundWorkshop& SoundWorkshop::Current() {
    static SoundWorkshop& current = *new SoundWorkshop;  // a job may still run at the very end
    return current;
}

std::shared_ptr<const Samples> SoundWorkshop::Take(const std::string& text, const MadeClip::Recipe& recipe) {
    const std::shared_ptr<Samples> samples = Find(text, recipe).samples;
    if (samples->ready == 0) {
        const std::lock_guard lock(mutex);
        // A job that is already being made is no longer listed and can't be hurried.
        const auto job = std::ranges::find(jobs, samples, &Job::samples);
        if (job != jobs.end()) job->isAwaited = true;
    }
    return samples;
}

SoundWorkshop::Made& SoundWorkshop::Find(const std::string& text, const MadeClip::Recipe& recipe) {
    const auto [found, isNew] = made.try_emplace(text);
    Made& clip = found->second;
    clip.lastAsked = ++asked;
    if (isNew) {
        clip.samples = std::make_shared<Samples>(SoundOutput::RATE, recipe.channels, recipe.length);
        {
            const std::lock_guard lock(mutex);
            jobs.push_back({clip.samples, recipe});
        }
        // The job is listed before this, since the task might otherwise find nothing to make.
        RunAside([this] { MakeNext(false); });
        Tidy();
    }
    return clip;
}

void SoundWorkshop::MakeAwaited() { MakeNext(true); }

void SoundWorkshop::MakeNext(bool isAmidMusic) {
    Job job;
    {
        const std::lock_guard lock(mutex);
        // False sorts before true, so awaited jobs come first, and among equals the shorter one.
        const auto next = std::ranges::min_element(
            jobs, {}, [](const Job& each) { return std::pair(!each.isAwaited, each.samples->length); });
        // MakeAwaited may have taken a job before its own task ran, so the list can be empty here.
        if (next == jobs.end() || (isAmidMusic && (!next->isAwaited || next->recipe.isMusic))) return;
        job = std::move(*next);
        jobs.erase(next);
    }
    // Made outside the lock, because music calls MakeAwaited on its way and that locks the same
    // mutex.
    SoundFrames frames = job.recipe.make();
    Write(frames, *job.samples);
}

void SoundWorkshop::Tidy() {
    std::vector<std::pair<int64_t, const std::string*>> unused;
    const auto valuesOf = [](const Made& clip) { return clip.samples->length * clip.samples->channels; };
    int64_t values = 0;
    for (const auto& [text, clip] : made) {
        values += valuesOf(clip);
        // A count of one means that the map alone holds the samples; a waiting job would hold them
        // too.
        if (clip.samples.use_count() == 1) unused.emplace_back(clip.lastAsked, &text);
    }
    std::ranges::sort(unused);
    for (const auto& [lastAsked, text] : unused) {
        if (values <= MOST_VALUES) return;
        const auto oldest = made.find(*text);
        values -= valuesOf(oldest->second);
        made.erase(oldest);
    }
}

}
