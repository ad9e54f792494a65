/*
 * Leads the player through the quests of the catalogue, one stage after the other. A turn rule
 * counts his spins, and an update checks that count and his level before it moves the stage and
 * grants the reward. The login tells where he stands.
 */
#include "local/features/Rewards.h"
#include "local/features/Turns.h"
#include "wire/messages/Account.h"
#include "wire/messages/Play.h"

// A new player's quests. The client says when one is done, and is believed as far as the server has seen it.
namespace Korvane::Local {

namespace {

TutorialInfo& GetTutorial(Call& call) { return call.player.Kept<TutorialInfo>("tutorial"); }

void TellTutorial(Call& call, LoginResponse& login) { login.tutorialInfo = GetTutorial(call); }

// Counts at stage 0 only, and only turns with a bet, so free spins don't help.
void CountTutorialSpin(Call& call) {
    if (TutorialInfo& tutorial = GetTutorial(call); tutorial.stage == 0 && call.turn.bet > 0) ++tutorial.count;
}

void UpdateTutorial(Call& call, const TutorialUpdateRequest& request, TutorialUpdateResponse& answer) {
    TutorialInfo& tutorial = GetTutorial(call);
    const Json::List& quests = call.catalogue["tutorial"]["quests"].Items();
    // A stage he has already reached, as in a repeated request, brings nothing. The second test
    // keeps the index below within the list once all quests are done.
    if (request.stage <= tutorial.stage || tutorial.stage >= std::ssize(quests)) return;
    const Json& quest = quests[tutorial.stage];
    if (tutorial.count < Whole(quest["spins"]) || call.player.me.level < Whole(quest["level"])) return;
    // One stage at a time, whatever was asked: from 0, a request for 3 leads to 1. The count
    // starts afresh.
    tutorial = {.stage = tutorial.stage + 1};
    answer.rewardResultList = Grant(call, quest["reward"]);
}

const Feature TUTORIAL{{"/v0/tutorial/update", UpdateTutorial}, {TellTutorial}};
const TurnRule TUTORIAL_SPINS{CountTutorialSpin};

}

}
