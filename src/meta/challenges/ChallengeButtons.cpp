// The ways to the challenge popup, from the lobby's bar and from beside a machine.

#include "app/objects/MetaObjectUtils.h"
#include "app/requests/ChallengeRequests.h"
#include "core/text/StringTableUtils.h"
#include "meta/challenges/Challenges.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/rules/ChallengeUtils.h"
#include "views/timers/EventTags.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;
using ClientModels::LockedFeatureType;

// Shows the challenge to go on with: its kind, how far it is, and what waits to be claimed.
class ChallengeButton : public View {
    OBJECT(ChallengeButton)

    void UpdateChallengeButton() {
        const bool isLocked = IsLockedFeature(LockedFeatureType::CHALLENGE);
        SetActive("Lock", isLocked);
        // Points only on the change from locked to unlocked. wasLocked starts out false, so a
        // button that is unlocked from the beginning doesn't point at itself.
        if (std::exchange(wasLocked, isLocked) && !isLocked) PointAtIt();
        if (isLocked)
            SetGlobalText("Lock/Text", "TEXT_FEATURE_LOCK_LEVEL", GetFeatureMinLevel(LockedFeatureType::CHALLENGE));
        MetaChallengeType type = MetaChallengeType::NONE;
        // This call fills in type as well, so it has to come before ShowIcon and ShowState.
        // Without a summary the icon and the state stay as they were.
        Blackboard* const summary = GetFocusedChallengeSimpleInfo(type, IgnoresEvents());
        // Hidden before the early return, so that no old tag stays on a locked button; ShowTag
        // brings it back if an event calls for it.
        SetActive("Event Tag", false);
        if (isLocked || !summary) return;
        ShowIcon(type);
        ShowTag();
        ShowState(summary, type);
    }

    void OnEnable() override {
        View::OnEnable();
        // An enable that comes before SetUp has finished is left alone; SetUp does the first
        // update itself once isReady is set.
        if (isReady) UpdateChallengeButton();
    }

protected:
    void SetUp() override {
        OnClick("", &ChallengeButton::Open);
        for (const char* const news : {"OnRefreshChallengeInfo", "OnReceiveCompleteMission", "CloseChallengePopup",
                                       "OnLevelUp", "FeatureUnlocked"})
            OnMetaEvent(news, &ChallengeButton::UpdateChallengeButton);
        FollowChanges([this] {
            UpdateChallengeButton();
            // The exchange stores the new club and gives back the old one. Going from 7 to 9 asks
            // for the challenges once; at the next change 9 is compared with 9.
            const bool isOtherClub = std::exchange(clubId, GetMyClubId()) != GetMyClubId();
            const bool isOutdated = IsIngame() && AreChallengesOutdated();  // the lobby logs in anew with the day
            if (isOtherClub || isOutdated) AskForChallenges();
        });
        OnEvent("OnPassiveEvent", ANY_EVENT_NAME, &ChallengeButton::UpdateChallengeButton);
        // The handler above redraws for any passive event. When one of the two challenge events
        // starts, a redraw isn't enough, and the challenges are asked for anew.
        OnEvent("OnPassiveEvent", PassiveEventManager::START_PASSIVE_EVENT, [this](const EventData& event) {
            const auto type = event.value.To<EventInfoType>();
            if (type == EventInfoType::PERSONAL_EVENT_CHALLENGE || type == EventInfoType::CLUB_EVENT_CHALLENGE)
                AskForChallenges();
        });
        isReady = true;
        UpdateChallengeButton();
    }

    // Called only once the feature is unlocked and a summary was found, so summary isn't null
    // here.
    virtual void ShowState(Blackboard* summary, MetaChallengeType type) const = 0;
    virtual void PointAtIt() {}  // the player's level has just opened it
    // True has effects in three places: the choice of the challenge in focus, the event tag, and
    // the flag handed to the popup.
    virtual bool IgnoresEvents() const { return false; }

    // A mark for a new challenge, or else that number.
    void ShowBadge(int count) const { MetaObjectUtils::UpdateBadge(Find("Badge Area"), HasNewChallenge(), count); }

private:
    Routine AskForChallenges() { co_await ChallengeUtils::RequestChallengeInfo(&Board()); }

    void ShowIcon(MetaChallengeType type) const {
        static constexpr std::pair<MetaChallengeType, const char*> ICONS[] = {
            {MetaChallengeType::EXPERT, "In Game Challenge Gauge Expert"},
            {MetaChallengeType::MASTER, "In Game Challenge Gauge Master"},
            {MetaChallengeType::CLUB, "In Game Challenge Gauge Club"},
            {MetaChallengeType::EVENT_PERSONAL, "In Game Challenge Gauge Event"},
            {MetaChallengeType::EVENT_CLUB, "In Game Challenge Base"}};
        // Kept for a type that the table doesn't list, so there is a name for the sprite in every
        // case.
        const char* name = "In Game Challenge Gauge Daily";
        for (const auto& [each, icon] : ICONS)
            if (each == type) name = icon;
        Find("Icon").SetSprite(MetaStringDefine::LOBBY_BUNDLE_NAME(), name);
    }

    void ShowTag() const {
        const EventRef event = ChallengeUtils::GetPreferredPassiveEventInfo();
        // A button that ignores events still shows the tag of the multiplier, but of no other
        // event.
        if (!event || (IgnoresEvents() && event->type != EventInfoType::CHALLENGE_CLAIM_MULTIPLY)) return;
        SetActive("Event Tag", true);
        SetActive("Event Tag/Sparkles", ChallengeUtils::IsEventChallengePassiveEvent(event));
        using StringTableUtils::GetGlobalText;
        ShowEventTag(Find("Event Tag"), event->endTimestamp,
                     {event->type == EventInfoType::CHALLENGE_CLAIM_MULTIPLY
                          ? GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER",
                                          {PassiveEventManager::GetEventInfoViewMultiplier(event)})
                          : GetGlobalText("LOBBY_CHALLENGE_BUTTON_EVENT_TAG_TEXT")});
    }

    void Open() {
        // As long as the popup from an earlier click is there, another click opens no second one.
        if (popup) return;
        popup = OpenChallengePopup(sceneObject, MetaChallengeType::NONE, {{"ignoreEventChallenge", IgnoresEvents()}});
    }

    Ref<SceneObject> popup;
    int64_t clubId = GetMyClubId();
    bool isReady = false, wasLocked = false;
};
DESCRIBE(ChallengeButton, View, OPERATIONS(UpdateChallengeButton))

// In the lobby it names the coins that can be claimed, or counts the missions that are still needed.
class LobbyChallengeButtonController : public ChallengeButton {
    OBJECT(LobbyChallengeButtonController)

protected:
    bool IgnoresEvents() const override { return Read<bool>("ignoreEventChallenge", false); }
    void ShowState(Blackboard* summary, MetaChallengeType type) const override {
        // Claimable coins come first; the missions still needed are counted just when nothing
        // waits to be claimed.
        const bool isClaimable = GetUnclaimedCompleteChallengeCount() > 0;
        SetActive("Reward", isClaimable);
        if (isClaimable)
            SetGlobalText("Reward/Text", "LOBBY_CHALLENGE_BUTTON_GET", GetUnclaimedCompleteChallengesTotalCredit());
        else ShowBadge(GetIncompleteMissionCountToComplete(summary, type));
    }
};
DESCRIBE(LobbyChallengeButtonController, ChallengeButton)

// Beside a machine it says how many missions are done. It stands below a "Between Spins".
class InGameChallengeButtonController : public ChallengeButton {
    OBJECT(InGameChallengeButtonController)

protected:
    void ShowState(Blackboard* summary, MetaChallengeType type) const override {
        const int least = GetChallengeMinCount(type);
        // A kind with a minimum is measured by it, any other by the summary's maximum. With a
        // minimum of 6 and 4 done it shows 4 of 6; once complete it shows 6 of 6, whatever
        // progress the summary holds.
        const int needed = least > 0 ? least : ReadValue<int>(summary, "maxChallengeProgress");
        const int done = IsCompleteChallenge(summary, type) ? needed : ReadValue<int>(summary, "challengeProgress");
        SetGlobalText("Text", "A_PER_B", done, needed);
        ShowBadge(GetUnclaimedCompleteChallengeCount());
    }
    // The balloon's coroutine runs on by itself, so the update that called this goes on without
    // waiting for it.
    void PointAtIt() override { ShowBalloon(); }

private:
    Routine ShowBalloon() {
        SetActive("Unlock Speech Balloon", true);
        co_await Seconds(1);
        SetActive("Unlock Speech Balloon", false);
    }
};
DESCRIBE(InGameChallengeButtonController, ChallengeButton)

}
