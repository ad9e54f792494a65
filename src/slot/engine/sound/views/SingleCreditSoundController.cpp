/*
 * Chooses a sound by how the win so far compares with the bet, and swaps it for an end sound when
 * the turn credit shows. Play takes both amounts from the blackboard and notes the grade it found;
 * Stop uses that grade up. Once a sound was found, further calls of Play do nothing until Stop has
 * run.
 */
#include "slot/engine/sound/views/SingleCreditSoundController.h"

#include "blackboard/BlackboardUtils.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

namespace {

constexpr std::string_view BET_CREDIT_PATH = "./turn/totalBetCredit", SINGLE_CREDIT_PATH = "./current/singleCredit";

}

SingleCreditSoundController::SingleCreditSoundController()
    : ChannelBehaviour("OnCreditEvent", WhenTurnCreditShows([this] { Stop(); })) {}

void SingleCreditSoundController::Play() {
    if (isPlaying) return;
    const auto bet = BlackboardUtils::FindValue<int64_t>(BET_CREDIT_PATH);
    const auto credit = BlackboardUtils::FindValue<int64_t>(SINGLE_CREDIT_PATH);
    // The first limit above the win decides, so the order of the list matters: with limits 1 and 5
    // and a bet of 100, a win of 100 gets the second sound and one of 500 gets none.
    const auto found = std::find_if(creditSounds.begin(), creditSounds.end(),
                                    [&](const CreditSound& each) { return credit < bet * each.maximumCreditRate; });
    // A win beyond all limits leaves this false, so a later call tries again.
    isPlaying = found != creditSounds.end();
    grade = isPlaying ? static_cast<int>(found - creditSounds.begin()) : -1;
    if (isPlaying) GSManager::Play(found->creditSound);
}

void SingleCreditSoundController::Stop() {
    isPlaying = false;
    // The grade is taken out at once, so a second Stop without a Play between them ends nothing.
    const int ended = std::exchange(grade, -1);
    if (ended < 0 || creditSounds.at(ended).creditEndSound.empty()) return;
    GSManager::Stop(creditSounds[ended].creditSound);
    GSManager::Play(creditSounds[ended].creditEndSound);
}

DESCRIBE_RECORD(CreditSound, FIELDS(creditSound, creditEndSound, maximumCreditRate))
DESCRIBE(SingleCreditSoundController, ChannelBehaviour, FIELDS(creditSounds), OPERATIONS(Play, Stop))

}
