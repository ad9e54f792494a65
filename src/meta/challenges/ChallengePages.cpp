/*
 * Draws the pages of the challenge popup from the answer that lies on the popup's blackboard. Show
 * takes a tab, looks up its info and switches between the page's areas: the challenge, its
 * completion, or an invitation into a club. IsComplete and HasNews take a type of their own, so
 * they can be asked about a tab that isn't shown. Restarting is the one long path: an offer is
 * worked out from the event, the counts and the costs, then paid or checked, then requested, and
 * after that the page and the tabs are drawn again.
 */
#include "analytics/AEUtils.h"
#include "app/ads/AdsUtils.h"
#include "app/requests/ChallengeRequests.h"
#include "club/Club.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "engine/text/Utf8.h"
#include "meta/challenges/ChallengeMissionCell.h"
#include "meta/challenges/Challenges.h"
#include "meta/challenges/PopupChallengeController.h"
#include "meta/challenges/Recycling_EventChallengeCells.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::ChallengeRestartType;
using ClientModels::ChallengeType;
using ClientModels::EventInfoType;
using ClientModels::InAppMessageTriggerType;
using StringTableUtils::GetGlobalText;

namespace {

// Applies the time zone offset to a stamp of the info, so that it can be compared with
// GetTimeStamp and counted down to.
int64_t GetTime(Blackboard* info, const char* key) {
    return TimeUtils::ApplyTimeZoneOffset(ReadValue<int64_t>(info, key));
}

void CountDown(Element timer, int64_t end) {
    MetaContextElementUtils::SetCommonRemainingTimer(timer, CountdownTo(end));
}

// The default numerator equals the global denominator, so the factor is one and the amounts stay
// plain; an event that multiplies rewards passes its own numerator.
std::string GetRewards(Blackboard* info, const char* list, int64_t numerator = NumberUtils::GetGlobalDenominator()) {
    return GetChallengeInfoRewardResultText(ReadValue<BlackboardList>(info, list), numerator, true);
}

}

// The daily, the expert's and the master's challenge.
class PersonalChallengePage : public ChallengePage {
    OBJECT(PersonalChallengePage)

    void Show(MetaChallengeType newTab) override {
        tab = newTab;
        ShowChallenge();
        // No entry is reported for a tab without info. The event and club pages do report then, as
        // they have an invitation to show.
        if (GetInfo(tab)) ReportEntry(tab);
    }
    bool IsComplete(MetaChallengeType type) override {
        Blackboard* const info = GetInfo(type);
        // There are two ways to be complete: the challenge hasn't begun yet, or enough missions
        // are done. With a minimum of 6, 6 done is enough even if 2 of 8 are open. A type without
        // info is not complete.
        return info && (TimeUtils::GetTimeStamp() < GetTime(info, "startTimestamp") ||
                        CountDone(info) >= GetChallengeMinCount(type));
    }
    bool HasNews(MetaChallengeType type) override { return ReadValue<bool>(GetInfo(type), "done"); }

protected:
    void SetUp() override {
        OnClick("Challenge Complete/Button Challenge Reset", &PersonalChallengePage::Restart);
        // Changes redraw the page without reporting another entry, which is why this calls
        // ShowChallenge and not Show.
        FollowChanges(&PersonalChallengePage::ShowChallenge);
    }

private:
    struct RestartOffer {
        // An offer left at its defaults means no restart: most is 0, which hides the button.
        ChallengeRestartType type = ChallengeRestartType::NONE;
        int64_t most = 0, left = 0, cost = 0;
        int eventId = 0;  // which may end during a video
    };

    void ShowChallenge() {
        Blackboard* const info = GetInfo(tab);
        const bool isComplete = IsComplete(tab);
        SetActive("Challenge Context", info && !isComplete);
        SetActive("Challenge Complete", info && isComplete);
        if (!info) return;
        if (isComplete) ShowComplete(info);
        else ShowMissions(info);
    }

    static int CountDone(Blackboard* info) {
        return GetChallengeMissionCompleteCount(ReadValue<BlackboardList>(info, "missionList"));
    }

    void ShowMissions(Blackboard* info) const {
        // Capped, as more missions than needed can be done: 8 done with 6 needed shows 6 of 6 and
        // a full gauge.
        const int needed = GetChallengeMinCount(tab), done = std::min(CountDone(info), needed);
        const Element area = Find("Challenge Context");
        area.Find("Text Info").SetGlobalText("POPUP_CHALLENGE_DESCRIPTION", needed);
        area.Find("Gauge").SetFloat(NumberUtils::GetShare(done, needed));
        area.Find("Gauge/Text").SetGlobalText("POPUP_CHALLENGE_PROGRESS", done, needed);
        CountDown(area.Find("Remaining Timer"), GetTime(info, "endTimestamp"));

        // The multiplier changes the amounts in the reward text and not just the tag, so both
        // depend on the same event.
        const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
        area.Find("Text Reward")
            .SetText(event ? GetRewards(info, "rewardList", PassiveEventManager::GetEventInfoMultiplierNumerator(event))
                           : GetRewards(info, "rewardList"));
        area.Find("Event Tag").SetActive(bool(event));
        if (event)
            ShowEventTag(area.Find("Event Tag"), event->endTimestamp,
                         {GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER",
                                        {PassiveEventManager::GetEventInfoViewMultiplier(event)})});

        const auto missions = ReadValue<BlackboardList>(info, "missionList");
        const Element many = area.Find("Mission List"), few = area.Find("Few Missions");
        // Short lists have their own layout. If Few Missions has 6 places, 6 missions go there and
        // 7 go into Mission List.
        const bool areFew = missions.size() <= few.GetChildren().size();
        many.SetActive(!areFew);
        few.SetActive(areFew);
        for (int index = 0; const Element& cell : (areFew ? few : many).GetChildren()) {
            Blackboard* const mission = ItemAt(missions, index++);
            cell.SetActive(mission);
            if (mission) cell.Get<ChallengeMissionCellController>()->UpdateView(mission);
        }
    }

    void ShowComplete(Blackboard* info) const {
        const Element area = Find("Challenge Complete");
        const ChallengeType type = ChallengeUtils::MetaChallengeTypeToChallengeType(tab).personal;
        area.Find("Text Complete").SetGlobalText("POPUP_CHALLENGE_WAIT_TITLE_" + Value(type).Text());
        area.Find("Text Reward").SetText(GetRewards(info, "lastRewardResultList"));
        // Here the countdown runs to the start and not to the end: for a completed challenge, the
        // stamp tells when the next one begins.
        auto timer = CountdownTo(GetTime(info, "startTimestamp"));
        timer.outputFormatKey = "POPUP_CHALLENGE_NEXT_TIMESTAMP";
        MetaContextElementUtils::SetCommonRemainingTimer(area.Find("Next Mission Remaining Time"), timer);

        const RestartOffer offer = GetRestartOffer();
        const Element button = area.Find("Button Challenge Reset");
        // Nothing on offer hides the button. An offer that is used up keeps it visible but
        // switched off, so that 0 of 3 can still be read.
        button.SetActive(offer.most > 0);
        button.SetBool(offer.left > 0);
        if (offer.type == ChallengeRestartType::AD)
            button.Find("Text").SetGlobalText("POPUP_CHALLENGE_RESET_BUTTON_AD_TEXT", offer.left, offer.most);
        else
            button.Find("Text").SetGlobalText(offer.type == ChallengeRestartType::GEM
                                                  ? "POPUP_CHALLENGE_RESET_BUTTON_GEM_TEXT"
                                                  : "POPUP_CHALLENGE_RESET_BUTTON_COIN_TEXT",
                                              offer.cost, offer.left, offer.most);
    }

    // Only while an event lets challenges begin anew.
    RestartOffer GetRestartOffer() const {
        const auto read = [this](const char* list) {
            // The type's number is the index, so this order has to follow MetaChallengeType, and
            // tab has to be one of these four. For the expert's challenge the paths end in
            // countInfo/expert and costInfo/expert.
            static constexpr const char* NAMES[] = {"", "daily", "expert", "master"};
            const std::string path = fmt::format("challengeInfoResponse/{}/{}", list, NAMES[static_cast<int>(tab)]);
            return ReadValue<int64_t>(&PopupBoard(), path);
        };
        if (!ChallengeUtils::IsRestartEnabled()) return {};
        RestartOffer offer{
            .type = ReadValue(&PopupBoard(), "challengeInfoResponse/restartType", ChallengeRestartType::AD),
            .most = read("countInfo"),
            .cost = read("costInfo"),
            .eventId = PassiveEventManager::GetActiveEventID(EventInfoType::CHALLENGE_RESTART)};
        // With no ad to watch there is no way to pay, so the offer is withdrawn altogether.
        if (offer.type == ChallengeRestartType::AD && !AdsUtils::CheckAds(AD_PLACEMENT, AD_TRIGGER).isAdsEnabled)
            return {};
        // Of 3 restarts with 1 used, 2 are left. Progress above the maximum gives 0 and not a
        // negative number.
        offer.left = std::max<int64_t>(offer.most - ReadValue<int>(GetInfo(tab), "restartProgress"), 0);
        return offer;
    }

    static void OpenShop(const char* event) {
        // Noted before the event goes out, so that it is there by the time the shop opens.
        Preferences::Current().SetText(AEUtils::SHOP_OPENED_FROM_TYPE, "reset_challenge");
        EventSender::SendGlobalEvent({event});
    }
    // Who can't pay is shown the shop.
    Task<bool> Pay(RestartOffer offer) {
        // Gems and coins are merely compared with the cost here and nothing is taken; a balance
        // equal to the cost is enough. For a video, the result of showing it is the answer.
        switch (offer.type) {
        case ChallengeRestartType::AD:
            co_return co_await AdsUtils::ShowPreferredAdsCoroutine(this, {.placementVariableName = AD_PLACEMENT,
                                                                          .triggerType = AD_TRIGGER,
                                                                          .rewardType = "reset_challenge",
                                                                          .rewardAmount = 1,
                                                                          .contextId = GetContextId()});
        case ChallengeRestartType::GEM:
            if (GetMyGem() >= offer.cost) co_return true;
            OpenShop("OpenGemShop");
            co_return false;
        case ChallengeRestartType::COIN:
            if (GetMyCoin() >= offer.cost) co_return true;
            OpenShop("OpenShop");
            co_return false;
        default: co_return false;
        }
    }

    Routine Restart() {
        // The tab can change while the video or the request is awaited, so the challenge asked for
        // is held here. The offer is taken once for the same reason: its price and event stay
        // those the player pressed on.
        const MetaChallengeType asked = tab;
        const RestartOffer offer = GetRestartOffer();
        const ChallengeType type = ChallengeUtils::MetaChallengeTypeToChallengeType(asked).personal;
        AEUtils::SendAE("client_click_reset_challenge",
                        {{"challenge_id", ReadValue<std::string>(GetInfo(asked), "challengeId")},
                         {"challenge_type", ToLower(Value(type).Text())},
                         {"reset_count", offer.most - offer.left},
                         {"max_reset_count", offer.most},
                         {"method", offer.type == ChallengeRestartType::COIN  ? "coin"
                                    : offer.type == ChallengeRestartType::GEM ? "gem"
                                                                              : "watch_ad"},
                         {"context_id", GetContextId()}});
        if (!co_await Pay(offer)) co_return;
        if (!co_await ChallengeUtils::RequestChallengeRestart(GetInfo(asked), offer.eventId, GetContextId())) co_return;
        // Draws the tab that is open by now, which needn't be the one that was restarted.
        ShowChallenge();
        UpdateTabs();
    }

    static constexpr const char* AD_PLACEMENT = "challengeRestart";
    static constexpr auto AD_TRIGGER = InAppMessageTriggerType::INHOUSE_ADS_FOR_CHALLENGE_RESTART;

    MetaChallengeType tab = MetaChallengeType::NONE;
};
DESCRIBE(PersonalChallengePage, ChallengePage)

// The challenge of an event: of the player's own, or of his club, which who has none is asked to join.
class EventChallengePage : public ChallengePage {
    OBJECT(EventChallengePage)

    void Show(MetaChallengeType tab) override {
        Blackboard* const info = GetInfo(tab);
        const bool isComplete = IsComplete(tab);
        SetActive("Challenge Context", info && !isComplete);
        SetActive("Challenge Complete", info && isComplete);
        SetActive("Non Clubber", !info);
        ReportEntry(tab);
        if (!info) return ShowInvitation();
        if (isComplete) return SetText("Challenge Complete/Text Reward", GetRewardText(info));

        const auto missions = ReadValue<BlackboardList>(info, "missionList");
        // Here every mission counts towards the gauge, while the personal page is content with a
        // minimum.
        const int done = GetChallengeMissionCompleteCount(missions), all = static_cast<int>(missions.size());
        const Element area = Find("Challenge Context");
        area.Find("Gauge").SetFloat(NumberUtils::GetShare(done, all));
        area.Find("Gauge/Text").SetGlobalText("POPUP_CHALLENGE_PROGRESS", done, all);
        area.Find("Text Reward").SetText(GetRewardText(info));
        const EventRef event = ChallengeUtils::GetPreferredPassiveEventInfo();
        if (event) {
            auto timer = CountdownTo(event->endTimestamp);
            // The end of the timer is announced to the popup as OnEndTimer, not to this page.
            timer.caller = sceneObject->GetAbove<PopupChallengeController>()->sceneObject;
            timer.endEvent = "OnEndTimer";
            MetaContextElementUtils::SetCommonRemainingTimer(area.Find("Remaining Timer"), timer);
        }
        // The popup's object goes along as well, since a club mission's cell reads the
        // contributions from its caller's blackboard.
        area.Find("List").Get<Recycling_EventChallengeCells>()->CreateItemList(
            sceneObject->GetAbove<PopupChallengeController>()->sceneObject, missions,
            ReadValue<bool>(info, "isCompleteToUnlock"), tab == MetaChallengeType::EVENT_PERSONAL);
    }
    bool IsComplete(MetaChallengeType tab) override { return ReadValue<bool>(GetInfo(tab), "done"); }
    bool HasNews(MetaChallengeType tab) override {
        // A finished event of the player's own is news until it is claimed; a club's never is.
        return tab == MetaChallengeType::EVENT_PERSONAL && IsComplete(tab) && !ReadValue<bool>(GetInfo(tab), "claimed");
    }

protected:
    void SetUp() override { OnClick("Non Clubber/Button Join", &EventChallengePage::GoToClub); }

private:
    void ShowInvitation() const {
        ShowWayToClub(
            "Non Clubber/Text Top", "Non Clubber/Button Join",
            IsIngame() ? "POPUP_CHALLENGE_EVENT_CLUB_GO_LOBBY_TEXT" : "POPUP_CHALLENGE_EVENT_CLUB_JOIN_TITLE_TEXT");
    }

    static std::string GetRewardText(Blackboard* info) {
        const auto points = ReadValue<int64_t>(info, "leaguePoint");
        const std::string rewards = GetRewards(info, "rewardList");
        // Points follow the rewards when there are any; with none, the text has no trailing " + ".
        return points > 0 ? rewards + " + " + GetGlobalText("COMMA_LP", {points}) : rewards;
    }
};
DESCRIBE(EventChallengePage, ChallengePage)

// The club's challenge as its own screen shows it, or the way into a club.
class ClubChallengeTab : public ChallengePage {
    OBJECT(ClubChallengeTab)

    void Show(MetaChallengeType tab) override {
        const Ref info = GetInfo(tab);
        SetActive("Challenge", bool(info));
        SetActive("Club Challenge Join", !info);
        ReportEntry(tab);
        // ShowClubChallenge gets the whole answer and not this tab's part of it; info merely
        // decides between the challenge and the invitation.
        if (info)
            ShowClubChallenge(Find("Challenge"), ReadValue<Ref<Blackboard>>(&PopupBoard(), "challengeInfoResponse"));
        else ShowInvitation();
    }
    bool IsComplete(MetaChallengeType tab) override { return ReadValue<bool>(GetInfo(tab), "done"); }

protected:
    void SetUp() override { OnClick("Club Challenge Join/Button Go To Club", &ClubChallengeTab::GoToClub); }

private:
    void ShowInvitation() const {
        ShowWayToClub("Club Challenge Join/Text Join", "Club Challenge Join/Button Go To Club",
                      IsIngame() ? "POPUP_CHALLENGE_CLUB_JOIN_INGAME_TEXT" : "POPUP_CHALLENGE_CLUB_JOIN_LOBBY_TEXT");
    }
};
DESCRIBE(ClubChallengeTab, ChallengePage)

}
