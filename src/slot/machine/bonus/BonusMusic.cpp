/*
 * Switches or mutes the music of the MachineFlow beside it as events arrive. The constructor binds
 * them all, and the one state kept between them is the name of the muted music. EndTurn both
 * brings back the main music and unmutes.
 */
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
        // Takes a pointer because the fields hold only their defaults while the constructor runs;
        // the name is read when the event comes.
        const auto play = [this](const std::string* music) {
            return [=, this](const EventData&) { Ref(Get<MachineFlow>())->ChangeMusic(*music); };
        };
        const auto mute = [this](const EventData&) {
            // Comes first, or a second mute would overwrite the name and leave the earlier music
            // silent.
            Unmute();
            muted = Ref(Get<MachineFlow>())->music;
            GSManager::Find(muted).SetMuted(true);
        };
        const auto unmute = [this](const EventData&) { Unmute(); };
        using namespace MachineEvents;
        Listen(SendContentUIEvent.name, {{"PlayBonusBGM", play(&bonusMusic)}, {"StopBonusBGM", play(&mainMusic)}});
        Listen(SendSoundEvent.name, {{"StartBonusBGM", play(&bonusMusic)}, {"StopBgm", play(&mainMusic)}});
        Listen(SendContentEvent.name, {{"OnBGMSoundMute", mute}, {"OnBGMSoundUnMute", unmute}});
        Listen(SendContentEvent.name, {{"EndTurn", play(&mainMusic)}});
        Listen(SendContentEvent.name, {{"EndTurn", unmute}, {"LeaveGame", unmute}});
    }

private:
    // Goes by the stored name, so it reaches the right music even after the flow has changed to
    // another.
    void Unmute() { GSManager::Find(std::exchange(muted, {})).SetMuted(false); }

    std::string muted;  // the music that played then, whichever it was
};
DESCRIBE(BonusMusic, ChannelBehaviour, FIELDS(mainMusic, bonusMusic))

}

}
