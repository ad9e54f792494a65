#include <cmath>

#include "blackboard/BlackboardUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/Metronome.h"
#include "slot/machine/GameFlow.h"

namespace ZaruDovido::Slot {

namespace {

// Takes its tempo from the music that the machine plays, and begins with the next beat of that.
class MusicMetronome : public RedoDoror::Metronome {
    OBJECT(MusicMetronome)

    void StartPlayableObject() override {
        const auto flow = BlackboardUtils::FindValue<Ref<SceneObject>>("./contentFSM");
        const IGSHandler& music = GSManager::Find(flow->Get<GameFlow>()->music);
        const float beat = music.GetBeat();
        if (const float tempo = music.GetTempo(); tempo > 0) beatsPerMinute = tempo;
        Metronome::StartPlayableObject();
        nextBeatSample += (std::ceil(beat) - beat) * 60 / beatsPerMinute * static_cast<float>(audioFrequncy);
    }
};
DESCRIBE(MusicMetronome, RedoDoror::Metronome)

}

}
