#include "engine/sound/made/SoundWorkshop.h"

#include <algorithm>
#include <cmath>

#include "engine/sound/SoundOutput.h"
#include "engine/time/Background.h"

namespace Engine {

namespace {

constexpr int64_t MOST_UNUSED_FRAMES = 8 << 20;  // 32 MB: two machines with their music

void Write(const SoundFrames& frames, Samples& to) {
    const size_t count = std::min<size_t>(frames.size(), 2 * to.length);
    for (size_t i = 0; i < count; ++i) to.data[i] = static_cast<int16_t>(std::lround(frames[i] * 32767));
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
        const auto job = std::ranges::find(jobs, samples, &Job::samples);
        if (job != jobs.end()) std::rotate(jobs.begin(), job, job + 1);
    }
    return samples;
}

SoundWorkshop::Made& SoundWorkshop::Find(const std::string& text, const MadeClip::Recipe& recipe) {
    const auto [found, isNew] = made.try_emplace(text);
    Made& clip = found->second;
    clip.lastAsked = ++asked;
    if (isNew) {
        clip.samples = std::make_shared<Samples>(SoundOutput::RATE, 2, recipe.length);
        {
            const std::lock_guard lock(mutex);
            jobs.push_back({clip.samples, recipe});
        }
        RunAside([this] { MakeNext(); });
        Tidy();
    }
    return clip;
}

void SoundWorkshop::MakeNext() {
    Job job;
    {
        const std::lock_guard lock(mutex);
        job = std::move(jobs.front());
        jobs.pop_front();
    }
    SoundFrames frames = job.recipe.make();
    Write(frames, *job.samples);
}

void SoundWorkshop::Tidy() {
    std::vector<std::pair<int64_t, const std::string*>> unused;
    int64_t frames = 0;
    for (const auto& [text, clip] : made) {
        if (clip.samples.use_count() > 1) continue;
        unused.emplace_back(clip.lastAsked, &text);
        frames += clip.samples->length;
    }
    if (frames <= MOST_UNUSED_FRAMES) return;
    std::ranges::sort(unused);
    for (const auto& [lastAsked, text] : unused) {
        if (frames <= MOST_UNUSED_FRAMES) return;
        const auto oldest = made.find(*text);
        frames -= oldest->second.samples->length;
        made.erase(oldest);
    }
}

}
