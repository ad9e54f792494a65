#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

// A sound for what a single spin has won so far.
struct CreditSound {
    RECORD(CreditSound)

    std::string creditSound;
    std::string creditEndSound;     // may be empty: then the first plays to its end
    int64_t maximumCreditRate = 0;  // for wins below that many bets
};

// Plays a sound for the win of the current spin, until the credits have counted up.
class SingleCreditSoundController : public ChannelBehaviour {
    OBJECT(SingleCreditSoundController)

    static constexpr std::string_view BET_CREDIT_PATH = "./turn/totalBetCredit";
    static constexpr std::string_view SINGLE_CREDIT_PATH = "./current/singleCredit";

    std::vector<CreditSound> creditSounds;  // the lowest rate comes first
    int grade = -1;
    bool isPlaying = false;

    SingleCreditSoundController() : ChannelBehaviour("OnCreditEvent", WhenTurnCreditShows([this] { Stop(); })) {}

    void Play() {
        if (isPlaying) return;
        const auto bet = BlackboardUtils::FindValue<int64_t>(BET_CREDIT_PATH);
        const auto credit = BlackboardUtils::FindValue<int64_t>(SINGLE_CREDIT_PATH);
        const auto found = std::find_if(creditSounds.begin(), creditSounds.end(),
                                        [&](const CreditSound& each) { return credit < bet * each.maximumCreditRate; });
        isPlaying = found != creditSounds.end();
        grade = isPlaying ? static_cast<int>(found - creditSounds.begin()) : -1;
        if (isPlaying) GSManager::Play(found->creditSound);
    }

    void Stop() {
        isPlaying = false;
        const int ended = std::exchange(grade, -1);
        if (ended < 0 || creditSounds.at(ended).creditEndSound.empty()) return;
        GSManager::Stop(creditSounds[ended].creditSound);
        GSManager::Play(creditSounds[ended].creditEndSound);
    }
};

DESCRIBE_RECORD(CreditSound, FIELDS(creditSound, creditEndSound, maximumCreditRate))
DESCRIBE(SingleCreditSoundController, ChannelBehaviour, FIELDS(creditSounds), OPERATIONS(Play, Stop))

}
