#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "engine/base/Random.h"
#include "graph/tasks/ActionTask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/GameSound.h"

// Tasks that play sounds and mix them. What is missing stays silent, and fails no graph.
namespace RedoDoror::Tasks::Actions {

namespace {

// Works on a sound of the graph, which keeps its source from one task to the next.
class GameSoundTask : public ActionTask {
    OBJECT(GameSoundTask)

    Parameter<Shared<GameSound>> gameSound;

    std::string info() const override { return fmt::format("{} {}", verb, gameSound.Text()); }

protected:
    explicit GameSoundTask(std::string_view verb) : verb(verb) {}

    virtual void Run(GameSound& sound) = 0;
    void OnExecute() override {
        if (const auto sound = gameSound.Get()) Run(*sound);
        EndAction();
    }

private:
    const std::string_view verb;
};
DESCRIBE(GameSoundTask, ActionTask, FIELDS(gameSound))

class PlayGameSound : public GameSoundTask {
    OBJECT(PlayGameSound)

    Parameter<bool> excludePlaying;

    PlayGameSound() : GameSoundTask("Play") {}

protected:
    void Run(GameSound& sound) override {
        if (excludePlaying) sound.KeepPlaying();
        else sound.Play();
    }
};
DESCRIBE(PlayGameSound, GameSoundTask, FIELDS(excludePlaying))

class PauseGameSound : public GameSoundTask {
    OBJECT(PauseGameSound)
    PauseGameSound() : GameSoundTask("Pause") {}

protected:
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
    void Run(GameSound& sound) override { sound.Stop(); }
};
DESCRIBE(StopGameSound, GameSoundTask)

class SetGameSound : public ActionTask {
    OBJECT(SetGameSound)

    Parameter<Shared<GameSound>> valueA, valueB;

    std::string info() const override { return fmt::format("{0} = {1}", valueA.Text(), valueB.Text()); }

protected:
    void OnExecute() override {
        valueA = valueB.Get();
        EndAction();
    }
};
DESCRIBE(SetGameSound, ActionTask, FIELDS(valueA, valueB))

class SimplePlayGameSound : public ActionTask {
    OBJECT(SimplePlayGameSound)

    Parameter<std::string> id;

    std::string info() const override { return "Play " + id.Text(); }

protected:
    void OnExecute() override {
        GSManager::Play(id);
        EndAction();
    }
};
DESCRIBE(SimplePlayGameSound, ActionTask, FIELDS(id))

class SimpleStopGameSound : public ActionTask {
    OBJECT(SimpleStopGameSound)

    Parameter<std::string> id;

    std::string info() const override { return "Stop " + id.Text(); }

protected:
    void OnExecute() override {
        GSManager::Stop(id);
        EndAction();
    }
};
DESCRIBE(SimpleStopGameSound, ActionTask, FIELDS(id))

class SimplePlayGameSoundRandom : public ActionTask {
    OBJECT(SimplePlayGameSoundRandom)

    Parameter<List<std::string>> idList;

    std::string info() const override { return "Play " + idList.Text() + " in random (RedoDoror Action)"; }

protected:
    void OnExecute() override {
        const List<std::string> ids = idList;
        if (!ids.empty()) GSManager::Play(ids[Random::Range(0, static_cast<int>(ids.size()))]);
        EndAction();
    }
};
DESCRIBE(SimplePlayGameSoundRandom, ActionTask, FIELDS(idList))

class SimplePlayIfIntGameSound : public ActionTask {
    OBJECT(SimplePlayIfIntGameSound)

    Parameter<std::string> id;
    Parameter<int> valueA, valueB;
    CompareMethod checkType = CompareMethod::EqualTo;

    std::string info() const override {
        return fmt::format("IF {}{}{} THEN Play {}", valueA.Text(), OperationUtils::GetCompareString(checkType),
                           valueB.Text(), id.Text());
    }

protected:
    void OnExecute() override {
        if (OperationUtils::Compare(valueA.Get(), valueB.Get(), checkType)) GSManager::Play(id);
        EndAction();
    }
};
DESCRIBE(SimplePlayIfIntGameSound, ActionTask, FIELDS(id, valueA, checkType, valueB))

class TransitionToAudioMixerSnapshot : public ActionTask {
    OBJECT(TransitionToAudioMixerSnapshot)

    Parameter<std::string> snapshotName;
    Parameter<float> timeToReach;

    std::string info() const override {
        return fmt::format("Transition {} for {}", snapshotName.Text(), timeToReach.Text());
    }

protected:
    void OnExecute() override {
        GSManager::TransitionTo(snapshotName.Get(), timeToReach);
        EndAction();
    }
};
DESCRIBE(TransitionToAudioMixerSnapshot, ActionTask, FIELDS(snapshotName, timeToReach))

// To the mean of several.
class TransitionToAudioMixerSnapshots : public ActionTask {
    OBJECT(TransitionToAudioMixerSnapshots)

    Parameter<List<std::string>> snapshotNames;
    Parameter<List<float>> weights;
    Parameter<float> timeToReach;

protected:
    void OnExecute() override {
        const auto& manager = GSManager::Instance();
        if (manager && manager->masterMixer) {
            std::vector<const SoundSnapshot*> snapshots;
            for (const std::string& name : snapshotNames.Get())
                snapshots.push_back(manager->GetAudioMixerSnapshot(name));
            manager->masterMixer->Reach(snapshots, *weights.Get(), timeToReach);
        }
        EndAction();
    }
};
DESCRIBE(TransitionToAudioMixerSnapshots, ActionTask, FIELDS(snapshotNames, weights, timeToReach))

}

}
