#include "state/metagames/MissionDeal.h"
#include "views/View.h"
#include "wire/messages/Event.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::MetaChallengeMissionStatus;
using ClientModels::MissionDealChallengeType;
using ClientModels::MissionDealMissionStatus;
using ClientModels::PollType;

// Hears of each mission that is done, wherever the player is, so that its button shows what can be claimed.
class MissionDealEventManager : public View {
    OBJECT(MissionDealEventManager)

protected:
    void SetUp() override {
        OnEvent("OnLongPollEvent", ANY_EVENT_NAME,
                [](const EventData& event) { OnLongPollEvent(event.value.To<Ref<Blackboard>>()); });
    }

private:
    static void OnLongPollEvent(Blackboard* news) {
        const auto type = ReadValue(news, "__event__", PollType::UNKNOWN);
        if (type == PollType::MISSION_DEAL_MISSION_COMPLETE)
            Complete<MissionDealMissionStatus>(
                news,
                GetMissionDealChallenge(ReadValue(news, "challenge/challengeType", MissionDealChallengeType::UNKNOWN)));
        else if (type == PollType::SEASON_SYMBOL_MISSION_COMPLETE)
            Complete<MetaChallengeMissionStatus>(news, GetMissionDealSeasonChallenge());
    }

    // The news may be older than the last answer, so they only count for a mission that isn't known to be done.
    template <class Status>
    static void Complete(Blackboard* news, Blackboard* challenge) {
        Blackboard* const mission = FindElement(ReadValue<BlackboardList>(challenge, "missionList"), "id",
                                                ReadValue<int64_t>(news, "mission/id"));
        if (ReadValue(mission, "status", Status::UNKNOWN) != Status::IN_PROGRESS) return;
        mission->SetValue("status", Status::COMPLETED);
        mission->SetValue("progress", ReadValue<int64_t>(news, "mission/progress"));
        EventSender::SendGlobalMetaEvent({"OnUpdateMissionDeal"});
    }
};
DESCRIBE(MissionDealEventManager, View)

}
