/*
 * Filters the long-poll news down to finished missions and passes each on in a fixed order:
 * summary, analytics, the list for the machine, then the global event. The list lives on the main
 * blackboard, outside this view, and is emptied on SystemReset.
 */
#include "analytics/ChallengeEvents.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "state/Screens.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/challenges/ChallengeTypes.h"
#include "views/View.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::PollType;

// Hears of each mission that is done, wherever the player is, and keeps those in "/challengeEventList" that a machine
// is to show him.
class ChallengeEventManager : public View {
    OBJECT(ChallengeEventManager)

    // After an event of challenges has begun or ended.
    void OnRefreshPassiveEventChallenge() { InitChallengeTypeList(nullptr); }

protected:
    void SetUp() override {
        OnEvent("OnLongPollEvent", ANY_EVENT_NAME,
                [this](const EventData& event) { OnLongPollEvent(event.value.To<Ref<Blackboard>>()); });
        OnEvent("OnPassiveEvent", ANY_EVENT_NAME, &ChallengeEventManager::OnRefreshPassiveEventChallenge);
        OnEvent("OnSystemEvent", "SystemReset", &ChallengeEventManager::ClearChallengeEventList);
    }

private:
    static constexpr const char* CHALLENGE_EVENT_LIST = "challengeEventList";

    void OnLongPollEvent(Blackboard* news) {
        const auto type = ReadValue(news, "__event__", PollType::UNKNOWN);
        if (type != PollType::CHALLENGE_MISSION_COMPLETE && type != PollType::CLUB_CHALLENGE_MISSION_COMPLETE) return;
        // The summary is updated before OnReceiveCompleteMission goes out below, because the
        // challenge buttons redraw from the summaries on that event.
        if (Blackboard* const challenge = ReadValue<Ref<Blackboard>>(news, "challenge"))
            UpdateChallengeSimpleInfo(challenge, false);
        // Reports just the player's own missions; those of a club skip this step.
        if (type == PollType::CHALLENGE_MISSION_COMPLETE)
            BiEventUtils::SendMissionComplete(ReadValue<Ref<Blackboard>>(news, "mission"),
                                              ReadValue<Ref<Blackboard>>(news, "challenge"),
                                              ReadValue<Ref<Blackboard>>(news, "rewardResult"));
        if (IsIngame()) {
            // The list gets its own copy, so it doesn't depend on how long the news is kept. In
            // the lobby nothing is added, as no machine is there to show it.
            Blackboard* const copy = BlackboardUtils::CreateBlackboard("feed");
            BlackboardUtils::CopyBlackboard(news, copy);
            BlackboardUtils::AddToBlackboardList(MainBlackboard::Get(), CHALLENGE_EVENT_LIST, copy);
        }
        // Goes out wherever the player is, and for both kinds of mission.
        EventSender::SendGlobalMetaEvent({"OnReceiveCompleteMission"});
    }
    void ClearChallengeEventList() {
        BlackboardUtils::DestroyBlackboardList(MainBlackboard::Get(), CHALLENGE_EVENT_LIST);
    }
};
DESCRIBE(ChallengeEventManager, View, OPERATIONS(OnRefreshPassiveEventChallenge))

}
