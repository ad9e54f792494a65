// What tells of challenges beside a machine: a banner for each mission that is done, then the way to the reward.

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaInterruptionManager.h"
#include "blackboard/MainBlackboard.h"
#include "core/text/StringTableUtils.h"
#include "meta/challenges/Challenges.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Features.h"
#include "state/Screens.h"
#include "state/Switches.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/challenges/MissionTitles.h"
#include "state/rules/ChallengeUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/ClubRows.h"
#include "ui/popup/PopupManager.h"
#include "views/icons/MetaIconUtils.h"
#include "views/timers/EventTags.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ChallengeType;
using ClientModels::EventInfoType;
using ClientModels::LockedFeatureType;
using ClientModels::PollType;
using StringTableUtils::GetGlobalText;

namespace {

// Of a club's challenge.
bool IsStageDone(Blackboard* challenge) {
    // Progress beyond the maximum counts as done too: 12 of 10 passes just as 10 of 10 does.
    return ReadValue<int>(challenge, "challengeProgress") >= ReadValue<int>(challenge, "maxChallengeProgress");
}
bool HasNextStage(Blackboard* challenge) {
    // Stages count from 0. With a maximum of 3, stage 1 gives 2 < 3 and has a next one, while
    // stage 2 gives 3 < 3 and is the last. A challenge without the value reads as -1 and has no
    // next stage.
    const int stage = ReadValue(challenge, "stage", -1);
    return stage >= 0 && stage + 1 < GetClubChallengeMaxStage(challenge);
}
bool LeadsToNextStage(Blackboard* challenge) {
    return !IsChallengeSimpleInfoPersonal(challenge) && IsStageDone(challenge) && HasNextStage(challenge);
}

}

// Shows itself while "Active" is on.
class InGameChallengeBanner : public View {
    // Whoever makes a banner awaits Display once. That ends by destroying the object, so no
    // reference to the banner may be used afterwards.
    OBJECT(InGameChallengeBanner)

    float displayTime = 0;  // seconds, in place of those that it would show

    // Until the player has seen it for so long or has dismissed it, or what it tells of is over. A game that hides the
    // bars hides it too, and so does what he opens in its place.
    Routine Display(float seconds, int64_t end = std::numeric_limits<int64_t>::max()) {
        // Held until the routine ends. The banner's own keyword is then among those that isHidden
        // counts, hence the limit of 1 and not 0.
        const MetaInterruption telling("Challenge");
        const auto isHidden = [] {
            return IsHideUI() || MetaInterruptionManager::Instance()->GetInterruptingKeywords().size() > 1;
        };
        // The end is checked anew at each step, so an event that runs out takes its banner away
        // even while time is left or the banner is hidden.
        for (float left = displayTime > 0 ? displayTime : seconds;
             left > 0 && !isDismissed && TimeUtils::GetTimeStamp() < end;) {
            GetAnimator()->SetBool("Active", !isHidden());
            co_await Seconds(DELAY);
            // Time runs only while the player can see the banner: 3 seconds are about 30 visible
            // steps of 0.1, however long a popup or a hidden phase lies between them.
            if (!isHidden() && !PopupManager::IsAnyOpen()) left -= DELAY;
        }
        GetAnimator()->SetBool("Active", false);
        // Leaves the animator time to react to "Active" going off. Destroying the object at once
        // would cut that short.
        co_await Seconds(0.3f);
        Destroy(*sceneObject);
    }

protected:
    // False when he has done that already: it still shows for a moment.
    bool Dismiss() { return !std::exchange(isDismissed, true); }

private:
    // Both the length of a wait and what is taken off the time left. The two must stay equal, or
    // the seconds of Display are no longer seconds.
    static constexpr float DELAY = 0.1f;
    // Set by Dismiss and not reset here, so a banner serves for one showing.
    bool isDismissed = false;
};
DESCRIBE(InGameChallengeBanner, View, FIELDS(displayTime))

// A mission that is done, with how far that brings its challenge.
class InGameChallengeLayerController : public InGameChallengeBanner {
    OBJECT(InGameChallengeLayerController)

protected:
    void SetUp() override {
        // Make has to put "_completeInfo" on the board before it initializes the banner, as all
        // the texts below come from it.
        const auto news = Read<Ref<Blackboard>>("_completeInfo");
        Blackboard* const mission = ReadValue<Ref<Blackboard>>(news, "mission");
        Blackboard* const challenge = ReadValue<Ref<Blackboard>>(news, "challenge");
        // This one flag picks the wording, the progress, the reward and the icon. News without
        // "__event__" reads as UNKNOWN and is treated as that of a club.
        const bool isPersonal = ReadValue(news, "__event__", PollType::UNKNOWN) == PollType::CHALLENGE_MISSION_COMPLETE;
        SetText("Text Description", isPersonal ? ChallengeUtils::GetChallengeMissionTitle(mission)
                                               : ChallengeUtils::ClubChallengeMissionTypeToText(mission));
        SetText("Text Progress", GetProgressText(mission, isPersonal));
        SetText("Text Reward", isPersonal ? GetRewardText(news) : GetClubRewardText(news));
        // One is added for the next stage and one because the text counts from 1: when stage 0 is
        // done, the text names stage 2.
        if (LeadsToNextStage(challenge)) TellNextStage(ReadValue<int>(challenge, "stage") + 2);

        const MetaChallengeType type = GetChallengeSimpleInfoChallengeType(challenge);
        // The children of "Kinds" are matched by the name of the type, so an object that is
        // renamed there no longer shows.
        for (const Element& kind : Find("Kinds").GetChildren())
            kind.SetActive(kind.GetObject()->name == Value(type).Text());
        // A minimum count above 0 takes the place of the challenge's own maximum. With a minimum
        // of 5, a maximum of 8 and 6 done, the text says 5 of 5, while the gauge hands the
        // uncapped 6 to GetShare.
        const int done = ReadValue<int>(challenge, "challengeProgress"), least = GetChallengeMinCount(type);
        const int needed = least > 0 ? least : ReadValue<int>(challenge, "maxChallengeProgress");
        SetGlobalText("Gauge/Text", "A_PER_B", std::min(done, needed), needed);
        Find("Gauge").SetFloat(NumberUtils::GetShare(done, needed));

        GSManager::Play("UI_Kudo_Appear");
        const int gameId = ReadValue(mission, "gameId", -1);
        const MetaIconUtils::Place place{sceneObject, "Icon Area"};
        const auto make = isPersonal ? &MetaIconUtils::MakeChallengeMissionIconObject
                                     : &MetaIconUtils::MakeClubChallengeMissionIconObject;
        // When no icon of the mission's own can be made, the thumbnail of its game stands in the
        // same place. A mission that names no game passes -1.
        if (!make(mission, gameId, place)) MetaIconUtils::MakeSlotThumbnailIconObject(gameId, place);
    }

private:
    static std::string GetRewardText(Blackboard* news) {
        Blackboard* const reward = ReadValue<Ref<Blackboard>>(news, "rewardResult");
        return reward ? GetChallengeMissionRewardResultText(reward) : "";
    }
    static std::string GetClubRewardText(Blackboard* news) {
        const auto points = ReadValue<int64_t>(news, "mission/leaguePoint");
        const std::string reward =
            GetRewardText(news) + (points > 0 ? " + " + GetGlobalText("SIMPLE_LP", {points}) : "");
        // The same test starts TellNextStage in SetUp, so the wording for a finished stage appears
        // exactly when a next stage will be announced.
        return GetGlobalText(LeadsToNextStage(ReadValue<Ref<Blackboard>>(news, "challenge"))
                                 ? "FEED_CLUB_CHALLENGE_MISSION_AND_STAGE_COMPLTE_TEXT"
                                 : "FEED_CLUB_CHALLENGE_MISSION_COMPLTE_TEXT",
                             {reward});
    }
    static std::string GetProgressText(Blackboard* mission, bool isPersonal) {
        // A club's mission has its text ready made. For a personal one the function also fills the
        // two variables below, of which nothing is used here.
        if (!isPersonal) return ClubMissionInfo::Of(nullptr, mission).progressText;
        float progress = 0;
        bool isComplete = false;
        return GetChallengeProgressText(mission, progress, isComplete);
    }

    // Once the player has read what this one has brought.
    Routine TellNextStage(int stage) {
        // PlayAll gives a banner with a next stage 5 seconds in place of 3. The first text takes 2
        // of them and leaves about 3 for the second, unless displayTime sets another length.
        co_await Seconds(2);
        SetGlobalText("Text Reward", "FEED_CLUB_CHALLENGE_MISSION_NEXT_STAGE_TEXT", stage);
    }
};
DESCRIBE(InGameChallengeLayerController, InGameChallengeBanner)

// A challenge that is done. Its reward waits in the popup.
class InGameChallengeCompletePopupController : public InGameChallengeBanner {
    OBJECT(InGameChallengeCompletePopupController)

protected:
    void SetUp() override {
        Blackboard* const challenge = Read<Ref<Blackboard>>("_completeInfo/challenge");
        const auto type = ReadValue(challenge, "challengeType", ChallengeType::UNKNOWN);
        const bool isOfEvent = type == ChallengeType::EVENT;
        // For an event's challenge this is the event itself, which only gives the tag its end. For
        // the others it is the event that multiplies rewards, if one is active.
        const EventRef event = PassiveEventManager::GetActiveEventInfo(
            isOfEvent ? EventInfoType::PERSONAL_EVENT_CHALLENGE : EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
        SetGlobalText("Text Title", "CHALLENGE_COMPLETE_TITLE", Value(type).Text());
        // The global denominator as numerator is a factor of 1, so the rewards stay as they are
        // without a multiplying event and for an event's own challenge.
        const int64_t numerator = event && !isOfEvent ? PassiveEventManager::GetEventInfoMultiplierNumerator(event)
                                                      : NumberUtils::GetGlobalDenominator();
        SetText("Text Reward Amount",
                GetChallengeInfoRewardResultText(ReadValue<BlackboardList>(challenge, "rewardList"), numerator, true));
        SetActive("Event Tag", bool(event));
        if (event)
            ShowEventTag(Find("Event Tag"), event->endTimestamp,
                         {isOfEvent ? GetGlobalText("LOBBY_CHALLENGE_BUTTON_EVENT_TAG_TEXT")
                                    : GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER",
                                                    {PassiveEventManager::GetEventInfoViewMultiplier(event)})});
        // Dismiss is true only the first time, so a second press opens nothing. The routine is
        // static because it may still wait for the turn to end when Display has already destroyed
        // the banner.
        OnClick("Button Claim", [this] {
            if (Dismiss()) OpenChallenges().Start();
        });
        // PopupChallengeController sends this from its SetUp, so the popup that the button opens
        // is heard here as well if the banner still stands. A second Dismiss changes nothing.
        OnEvent("OnOpenChallengePopup", [this] { Dismiss(); });  // he has found the way himself
    }

private:
    // He may press it at any time, and the turn ends first.
    static Routine OpenChallenges() {
        while (IsSpin() || PopupManager::IsAnyOpen()) co_await NextFrame();
        // The player may have left the machine during the wait, and then no popup follows him.
        if (IsIngame()) OpenChallengePopup(nullptr);
    }
};
DESCRIBE(InGameChallengeCompletePopupController, InGameChallengeBanner)

// Shows all of that, one after the other, and at first how long an event's challenge still runs.
class InGameChallengeAreaController : public View {
    // Two routines run side by side: ShowEvent once at the start, and PlayAll whenever missions
    // are reported. Both await their turn as an unasked banner before they make one.
    OBJECT(InGameChallengeAreaController)

protected:
    void SetUp() override {
        BlackboardUtils::DestroyBlackboardList(MainBlackboard::Get(), LIST);  // of a machine that was left meanwhile
        // The message only wakes the routine. What there is to show is read from the list.
        OnMetaEvent("OnReceiveCompleteMission", &InGameChallengeAreaController::Play);
        ShowEvent();
    }

private:
    static constexpr const char* LIST = "challengeEventList";

    Routine ShowEvent() {
        const EventRef event = ChallengeUtils::GetPreferredPassiveEventInfo();
        // The event is dereferenced only beyond this test.
        if (!ChallengeUtils::IsEventChallengePassiveEvent(event)) co_return;
        const bool isForClubs = event->type == EventInfoType::CLUB_EVENT_CHALLENGE;
        // An event for clubs depends on the club feature, a personal one on the challenge feature.
        // Who has not unlocked it gets no banner.
        if (IsLockedFeature(isForClubs ? LockedFeatureType::CLUB : LockedFeatureType::CHALLENGE)) co_return;
        while (!Read<bool>("./initializedContent", false)) co_await NextFrame();
        co_await MetaInterruptionManager::Await(Unasked::Banner);
        InGameChallengeBanner& notice = Make("In Game Challenge Event Popup", nullptr);
        MetaContextElementUtils::SetCommonRemainingTimer(notice.Root().Find("Remaining Timer"),
                                                         CountdownTo(event->endTimestamp));
        co_await notice.Display(3, event->endTimestamp);
    }

    void Play() {
        // A second routine would show the first entry twice. News that arrives during a run needs
        // none, as PlayAll reads the list again in each round.
        if (!playing.IsRunning()) playing = PlayAll();
    }
    Routine PlayAll() {
        while (true) {
            // The wait comes before the reading, as the list may change meanwhile.
            co_await MetaInterruptionManager::Await(Unasked::Banner);
            const auto waiting = Read<BlackboardList>(std::string("/") + LIST, {});
            if (waiting.empty()) co_return;
            const Ref<Blackboard> news = waiting[0];
            const auto challenge = ReadValue<Ref<Blackboard>>(news, "challenge");
            // 5 seconds where the banner changes its text midway, otherwise 3.
            co_await Make("In Game Challenge Layer Scene", news).Display(LeadsToNextStage(challenge) ? 5 : 3);
            co_await MetaInterruptionManager::Await(Unasked::Banner);
            // Going on, and not ending, lets the news of the new list have its turn. It also skips
            // the removal below, which would take a different entry.
            if (!news) continue;  // a new day has swept it away
            if (!IsChallengeSimpleInfoPersonal(challenge)) {
                // A stage with another after it has been told of by the banner above. Only the end
                // of the last stage gets one of its own.
                if (IsStageDone(challenge) && !HasNextStage(challenge))
                    co_await Make("In Game Challenge Club Complete Popup Scene", nullptr).Display(4);
            } else if (IsClaimable(challenge)) {
                co_await Make("In Game Challenge Complete Popup Scene", news).Display(4);
            }
            // The entry stays first in the list until everything about it has been shown, so new
            // ones must be added behind it. It is tested again because the list may have been
            // cleared during the last banner.
            if (news) BlackboardUtils::RemoveAtBlackboardList(MainBlackboard::Get(), LIST, 0);
        }
    }

    // True only for the mission that has completed it: a turn may bring several.
    static bool IsClaimable(Blackboard* challenge) {
        if (!ReadValue<bool>(challenge, "done")) return false;
        // The news tells how things stood when the mission ended, the summary how they stand now.
        // A reward that was claimed in the meantime gives no banner.
        Blackboard* const summary = GetChallengeSimpleInfo(GetChallengeSimpleInfoChallengeType(challenge));
        return ReadValue<bool>(summary, "done") && !ReadValue<bool>(summary, "claimed");
    }

    InGameChallengeBanner& Make(const char* name, Ref<Blackboard> news) const {
        SceneObject* const made = MetaObjectUtils::MakePrefab(name, sceneObject);
        const Ref banner = made->Get<InGameChallengeBanner>();
        // This must come before InitProperty, since the banners read the news while they are set
        // up. Without news the value is left out, which suits prefabs that need none.
        if (news) BlackboardUtils::SetOrCreateValue(&banner->Board(), "_completeInfo", news);
        banner->InitProperty();
        return *banner;
    }

    SoleRoutine playing;
};
DESCRIBE(InGameChallengeAreaController, View)

}
