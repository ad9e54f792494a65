/*
 * Wraps the sound calls as tasks for graphs, in two kinds. Those built on GameSoundTask share a
 * GameSound, so one task can pause or stop what another has started. The Simple ones go to
 * GSManager by id and keep nothing, and the transitions move the mixer towards one snapshot or a
 * mix of several.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "engine/base/Random.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/GameSound.h"

// Tasks that play sounds and mix them. What is missing stays silent, and fails no graph.
namespace RedoDoror::Tasks::Actions {

namespace {

// Works on a sound of the graph, which keeps its source from one task to the next.
class GameSoundTask : public InstantTask {
    OBJECT(GameSoundTask)

    Parameter<Shared<GameSound>> gameSound;

    std::string info() const override { return fmt::format("{} {}", verb, gameSound.Text()); }

protected:
    explicit GameSoundTask(std::string_view verb) : verb(verb) {}

    virtual void Run(GameSound& sound) = 0;
    // An unset sound is skipped here, so that Run can count on having one.
    void Perform() override {
        if (const auto sound = gameSound.Get()) Run(*sound);
    }

private:
    // Only a view: the text must outlive the task, as the literals passed by the constructors do.
    const std::string_view verb;
};
DESCRIBE(GameSoundTask, InstantTask, FIELDS(gameSound))

class PlayGameSound : public GameSoundTask {
    OBJECT(PlayGameSound)

    Parameter<bool> excludePlaying;

    PlayGameSound() : GameSoundTask("Play") {}

protected:
    void Run(GameSound& sound) override {
        // KeepPlaying leaves a steady sound alone, while Play starts it again on the same source.
        if (excludePlaying) sound.KeepPlaying();
        else sound.Play();
    }
};
DESCRIBE(PlayGameSound, GameSoundTask, FIELDS(excludePlaying))

class PauseGameSound : public GameSoundTask {
    OBJECT(PauseGameSound)
    PauseGameSound() : GameSoundTask("Pause") {}

protected:
    // Takes no source: if the sound has none, or its source has gone to another sound, nothing
    // happens. The same holds for UnPause and Stop.
    void Run(GameSound& sound) override { sound.Pause(); }
};
DESCRIBE(PauseGameSound, GameSoundTask)

class UnPauseGameSound : public GameSoundTask {
    OBJECT(UnPauseGameSound)
    UnPauseGameSound() : GameSoundTask("UnPause") {}

protected:
    void Run(GameSound& sound) override { sound.UnPause(); }
};
DESCRIBE(UnPauseGameSound, GameSoundTask)

class StopGameSound : public GameSoundTask {
    OBJECT(StopGameSound)
    StopGameSound() : GameSoundTask("Stop") {}

protected:
    // With a fadeOut time above 0 the sound is still heard for that long after the task has run.
    void Run(GameSound& sound) override { sound.Stop(); }
};
DESCRIBE(StopGameSound, GameSoundTask)

class SetGameSound : public InstantTask {
    OBJECT(SetGameSound)

    Parameter<Shared<GameSound>> valueA, valueB;

    std::string info() const override { return fmt::format("{0} = {1}", valueA.Text(), valueB.Text()); }

protected:
    // Passes on whatever valueB holds without a test; an empty one is caught later by
    // GameSoundTask.
    void Perform() override { valueA = valueB.Get(); }
};
DESCRIBE(SetGameSound, InstantTask, FIELDS(valueA, valueB))

class SimplePlayGameSound : public InstantTask {
    OBJECT(SimplePlayGameSound)

    Parameter<std::string> id;

    std::string info() const override { return "Play " + id.Text(); }

protected:
    // Asks the handler itself, so there is no source to hold on to: a later stop by id is meant
    // for the sound as a whole and not for this one play.
    void Perform() override { GSManager::Play(id); }
};
DESCRIBE(SimplePlayGameSound, InstantTask, FIELDS(id))

class SimpleStopGameSound : public InstantTask {
    OBJECT(SimpleStopGameSound)

    Parameter<std::string> id;

    std::string info() const override { return "Stop " + id.Text(); }

protected:
    // Reaches the sound whoever started it, including plays begun through a GameSound.
    void Perform() override { GSManager::Stop(id); }
};
DESCRIBE(SimpleStopGameSound, InstantTask, FIELDS(id))

class SimplePlayGameSoundRandom : public InstantTask {
    OBJECT(SimplePlayGameSoundRandom)

    Parameter<List<std::string>> idList;

    std::string info() const override { return "Play " + idList.Text() + " in random (RedoDoror Action)"; }

protected:
    void Perform() override {
        // Read once, so that the test, the size and the index all refer to the same list.
        const List<std::string> ids = idList;
        // An empty list has no index to draw, so the task then plays nothing.
        if (!ids.empty()) GSManager::Play(ids[Random::Range(0, static_cast<int>(ids.size()))]);
    }
};
DESCRIBE(SimplePlayGameSoundRandom, InstantTask, FIELDS(idList))

class SimplePlayIfIntGameSound : public InstantTask {
    OBJECT(SimplePlayIfIntGameSound)

    Parameter<std::string> id;
    Parameter<int> valueA, valueB;
    // By default the sound plays when both numbers are equal, such as 3 and 3.
    CompareMethod checkType = CompareMethod::EqualTo;

    std::string info() const override {
        return fmt::format("IF {}{}{} THEN Play {}", valueA.Text(), OperationUtils::GetCompareString(checkType),
                           valueB.Text(), id.Text());
    }

protected:
    void Perform() override {
        // When the comparison fails the task does nothing; it does not stop a sound that plays
        // already.
        if (OperationUtils::Compare(valueA.Get(), valueB.Get(), checkType)) GSManager::Play(id);
    }
};
DESCRIBE(SimplePlayIfIntGameSound, InstantTask, FIELDS(id, valueA, checkType, valueB))

class TransitionToAudioMixerSnapshot : public InstantTask {
    OBJECT(TransitionToAudioMixerSnapshot)

    Parameter<std::string> snapshotName;
    Parameter<float> timeToReach;

    std::string info() const override {
        return fmt::format("Transition {} for {}", snapshotName.Text(), timeToReach.Text());
    }

protected:
    // The time is in seconds. An unknown name leaves the mixer as it is and logs a warning.
    void Perform() override { GSManager::TransitionTo(snapshotName.Get(), timeToReach); }
};
DESCRIBE(TransitionToAudioMixerSnapshot, InstantTask, FIELDS(snapshotName, timeToReach))

// To the mean of several.
class TransitionToAudioMixerSnapshots : public InstantTask {
    OBJECT(TransitionToAudioMixerSnapshots)

    Parameter<List<std::string>> snapshotNames;
    // Matched to snapshotNames by position.
    Parameter<List<float>> weights;
    Parameter<float> timeToReach;

protected:
    void Perform() override {
        const auto& manager = GSManager::Instance();
        // The mix is made by the master mixer, so without it, or without a manager, nothing
        // changes.
        if (manager && manager->masterMixer) {
            std::vector<const SoundSnapshot*> snapshots;
            // An unknown name still adds its null, without a warning. Leaving it out would shift
            // the later snapshots: with the second of three names unknown, the third would meet
            // the second weight.
            for (const std::string& name : snapshotNames.Get())
                snapshots.push_back(manager->GetAudioMixerSnapshot(name));
            manager->masterMixer->Reach(snapshots, *weights.Get(), timeToReach);
        }
    }
};
DESCRIBE(TransitionToAudioMixerSnapshots, InstantTask, FIELDS(snapshotNames, weights, timeToReach))

}

}
