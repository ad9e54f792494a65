#include "core/events/ChannelBehaviour.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

namespace {

// Changes the music of the flow beside it as features ask. No change outlasts its turn.
class BonusMusic : public ChannelBehaviour {
    OBJECT(BonusMusic)

    std::string mainMusic = "Music", bonusMusic = "Bonus_Music";

    BonusMusic() {
        const auto play = [this](const std::string* music) {
            return [=, this](const EventData&) { Ref(Get<MachineFlow>())->ChangeMusic(*music); };
        };
        const auto mute = [this](bool isMuted) {
            return [=, this](const EventData&) {
                for (const std::string& music : {mainMusic, bonusMusic}) GSManager::Find(music).SetMuted(isMuted);
            };
        };
        using namespace MachineEvents;
        Listen(SendContentUIEvent.name, {{"PlayBonusBGM", play(&bonusMusic)}, {"StopBonusBGM", play(&mainMusic)}});
        Listen(SendSoundEvent.name, {{"StartBonusBGM", play(&bonusMusic)}, {"StopBgm", play(&mainMusic)}});
        Listen(SendContentEvent.name, {{"OnBGMSoundMute", mute(true)}, {"OnBGMSoundUnMute", mute(false)}});
        Listen(SendContentEvent.name, {{"EndTurn", play(&mainMusic)}});
        Listen(SendContentEvent.name, {{"EndTurn", mute(false)}, {"LeaveGame", mute(false)}});
    }
};
DESCRIBE(BonusMusic, ChannelBehaviour, FIELDS(mainMusic, bonusMusic))

}

}
