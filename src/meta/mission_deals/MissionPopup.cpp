/*
 * Draws a list of missions with their progress, rewards and buttons, and handles what the player
 * does with them, for popups that supply the missions and decide what a claim means. A popup calls
 * SetUp, sets its video, hands its missions to ShowMissions and fills the report with ReportEntry
 * before buttons are reported. Rows are drawn anew whenever the list asks for them, from a sorted
 * copy. After a video the missions are changed in place and shown again.
 */
#include "meta/mission_deals/MissionPopup.h"

#include "analytics/BiEventUtils.h"
#include "core/text/StringTableUtils.h"
#include "state/metagames/MetaGames.h"
#include "state/rewards/RewardAmounts.h"
#include "state/rules/NumberUtils.h"
#include "views/list/RecyclingList.h"
#include "views/metagames/MetaGameTimer.h"
#include "views/rewards/RewardCell.h"
#include "wire/messages/Event.h"
#include "wire/messages/Session.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::MissionDealMissionStatus;
using ClientModels::MissionDealMissionType;

namespace {

// The season's missions have the numbers of the deals', with names of their own.
int ReadNumber(Blackboard* mission, std::string_view key) {
    // Goes through the variable and a plain number because the missions come with two different
    // status types. A missing mission or key gives 0.
    const Variable* const found = mission ? mission->GetVariable(key) : nullptr;
    return found ? static_cast<int>(found->GetValue().To<int64_t>()) : 0;
}
MissionDealMissionStatus GetStatus(Blackboard* mission) {
    return static_cast<MissionDealMissionStatus>(ReadNumber(mission, "status"));
}
MissionDealMissionType GetType(Blackboard* mission) {
    return static_cast<MissionDealMissionType>(ReadNumber(mission, "missionType"));
}

}

// Serves twice: derived popups name it as a refusal they handle themselves, and EndIfOver compares
// an error with it.
const GlobalErrorHandler::Refusal MissionPopup::ARE_OVER{ClientModels::Error::INVALID_META_GAME_ERROR};

void MissionPopup::ShowTitlePicture(const Element& title, const std::string& url) {
    // Without a picture the title keeps its text. With one, the text stays until the callback
    // swaps the two.
    if (url.empty()) return;
    title.Find("Picture").SetWebImage(url, [title] {
        title.Find("Picture").SetActive(true);
        title.Find("Text").SetActive(false);
    });
}

std::string MissionPopup::GetMissionName(Blackboard* mission) {
    // Maps a type's number to that of its text. They agree up to 8; type 9 has text 11, as 9 and
    // 10 are taken by the two spending missions below.
    static constexpr int TEXTS[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 11};
    const MissionDealMissionType type = GetType(mission);
    const auto count = ReadValue<int64_t>(mission, "completeCount");
    const auto text = [](int number, const auto&... arguments) {
        return StringTableUtils::GetGlobalText(fmt::format("MISSION_DEAL_CHALLENGE_MISSION_{:02}", number),
                                               {arguments...});
    };
    // The count is in hundredths: 1999 gives the text 19 and 99.
    if (type == MissionDealMissionType::USD_SPEND) return text(9, count / 100, count % 100);
    if (type == MissionDealMissionType::GEM_SPEND) return text(10, count);
    // Shares text 5 with another type, but passes the bet limit as a second argument.
    if (type == MissionDealMissionType::ACHIEVE_TOTAL_WAGER_CREDIT_ANY_WITH_BET_LIMIT)
        return text(5, count, ReadValue<int64_t>(mission, "betLimit"));
    const auto number = static_cast<size_t>(type);
    // Number 0 and those beyond the table have no text. A negative one becomes huge as size_t, so
    // it fails the same check.
    return number > 0 && number < std::size(TEXTS) ? text(TEXTS[number], count) : "undefined";
}

void MissionPopup::SetUp() {
    MetaGameScreen::SetUp();
    // The balloon stands at a fixed place and wouldn't follow its row, so scrolling hides it and
    // stops the routine that was to do so later.
    Find("List").Get<RecyclingList>()->onScrolled.listeners.Add(Act<>([this] {
        explaining.Stop();
        Find("Reward Balloon").SetBool(false);
    }));
}

void MissionPopup::ShowMissions(const BlackboardList& missions) {
    // Kept for WatchVideo, which looks here for the missions to advance.
    shown = missions;
    std::vector<Ref<Blackboard>> sorted(missions.begin(), missions.end());
    // False sorts before true, so finished missions come first, then running ones, then claimed
    // ones, each group by id. Mission 1 running, 2 claimed and 3 completed are shown as 3, 1, 2.
    std::ranges::stable_sort(sorted, {}, [](Blackboard* mission) {
        const MissionDealMissionStatus status = GetStatus(mission);
        return std::tuple(status == MissionDealMissionStatus::CLAIMED, status == MissionDealMissionStatus::IN_PROGRESS,
                          ReadValue<int64_t>(mission, "id"));
    });
    // The list calls this later too, as rows come into view, so the sorted missions are captured
    // by value.
    Find("List").Get<RecyclingList>()->SetItems(sorted.size(), [self = Ref(this), sorted](SceneObject& row, int index) {
        self->DrawMission(row, sorted[index]);
    });
}

// A row may have shown another mission before, so parts are switched off as well as on and click
// handlers are set again.
void MissionPopup::DrawMission(SceneObject& object, Blackboard* mission) {
    const Element row = Element::Of(&object);
    const MissionDealMissionType type = GetType(mission);
    const MissionDealMissionStatus status = GetStatus(mission);
    const auto id = ReadValue<int64_t>(mission, "id"), progress = ReadValue<int64_t>(mission, "progress"),
               target = ReadValue<int64_t>(mission, "completeCount");
    row.Find("Text Mission").SetText(GetMissionName(mission));
    // A video mission counts as one only while an ad is available; otherwise it shows its gauge
    // without a button.
    const bool isRunning = status == MissionDealMissionStatus::IN_PROGRESS,
               isOfShop = type == MissionDealMissionType::USD_SPEND,
               hasVideo = type == MissionDealMissionType::WATCH_AD &&
                          AdsUtils::CheckAds(video.placementVariableName, video.triggerType).isAdsEnabled;
    const Element gauge = row.Find("Gauge"), go = row.Find("Button Go");
    // A spending mission has no gauge, because its button tells what is still to be spent.
    gauge.SetActive(isRunning && !isOfShop);
    gauge.SetFloat(NumberUtils::GetShare(progress, target));
    gauge.Find("Text").SetGlobalText("A_PER_B", StringTableUtils::GetGlobalText("SHORT_NUMBER", {progress}),
                                     StringTableUtils::GetGlobalText("SHORT_NUMBER", {target}));
    go.SetActive(isRunning && (isOfShop || hasVideo));
    // With a target of 2000 and progress of 550, 1450 are left, which reads as 14 and 50. Other
    // types get this text too, but their button is hidden.
    if (hasVideo) go.Find("Text").SetGlobalText("MISSION_DEAL_WATCH_BUTTON");
    else
        go.Find("Text").SetGlobalText("MISSION_DEAL_GO_BUTTON_NEED_MORE_USD", (target - progress) / 100,
                                      (target - progress) % 100);
    go.OnClick(hasVideo ? Act<>(&MissionPopup::WatchVideo) : Act<>(&MissionPopup::GoToShop));
    row.Find("CheckMark").SetActive(status == MissionDealMissionStatus::CLAIMED);
    const Element claim = row.Find("Button Claim");
    claim.SetActive(status == MissionDealMissionStatus::COMPLETED);
    claim.OnClick(Act<>([this, claim, id] {
        // Noted before Claim, which may redraw the list and give this row to another mission.
        claimedAt = claim.GetObject()->WorldPosition();
        Claim(id);
    }));
    const auto rewards = ReadValue<BlackboardList>(mission, "rewardList");
    // A row has two places: one without a reward is hidden, and a third reward isn't shown.
    for (int i = 0; i < 2; ++i) {
        const Element place = row.Find(fmt::format("Reward {}", i));
        place.SetActive(i < static_cast<int>(rewards.size()));
        if (Blackboard* const reward = ItemAt(rewards, i)) ShowReward(place, reward);
    }
}

void MissionPopup::Describe(const Element& image, const Element& text, Blackboard* reward) {
    for (const Element& earlier : image.GetChildren()) Destroy(earlier.GetObject());  // of another reward
    MetaCommonRewardUtils::CommonRewardResultSetter({image, text}, {.reward = reward, .isInbox = true});
}

// In short; a tap tells the rest.
void MissionPopup::ShowReward(const Element& place, Blackboard* reward) {
    // No text element is passed, because the short amount is written separately below.
    Describe(place.Find("Image"), {}, reward);
    place.Find("Text").SetText(
        MetaCommonRewardUtils::GetCommonRewardAmountSimpleText({.reward = reward, .isInbox = true}));
    // The routine is kept so that scrolling can stop it.
    place.OnClick(Act<>([this, place, reward = Ref(reward)] { explaining = Explain(place, reward); }));
}

Routine MissionPopup::Explain(Element place, Ref<Blackboard> reward) {
    const Element balloon = Find("Reward Balloon");
    // One balloon serves the whole popup, so it is filled and moved before it appears.
    Describe(balloon.Find("Image"), balloon.Find("Text"), reward);
    balloon.GetObject()->SetWorldPosition(place.Find("Image").GetObject()->WorldPosition());
    balloon.SetBool(true);
    co_await Seconds(3);
    balloon.SetBool(false);
}

void MissionPopup::ReportEntry(MetaGameReport here) {
    // ReportButton and Report read this, so it has to be set before either is called.
    report = std::move(here);
    BiEventUtils::SendClientEnterMeta(report.type, Read<std::string>("enterType", ""), GetContextId(), report.eventId,
                                      report.ids);
}

void MissionPopup::ReportButton(const std::string& button) const {
    BiEventUtils::SendClientClickButtonInMeta(report.type, button, GetContextId(), report.eventId, "", report.ids);
}

// The three columns set here replace any of the same name from the caller.
void MissionPopup::Report(const std::string& event, Columns columns) const {
    columns["meta_session_id"] = GetContextId();
    columns["passive_event_id"] = report.eventId;
    columns["meta_db_id"] = report.ids;
    AEUtils::SendAE(event, columns);
}

void MissionPopup::GoToShop() {
    // Reported before closing, while the popup is still there to supply the session id.
    ReportButton("go");
    Close();
    EventSender::SendGlobalEvent({"OpenShop"});
}

// The server hears of it from who has sold the video; what it answers next replaces this.
Routine MissionPopup::WatchVideo() {
    // A video that wasn't shown to its end, or not at all, leaves the missions as they are.
    if (!co_await AdsUtils::ShowPreferredAdsCoroutine(this, video)) co_return;
    for (Blackboard* const mission : shown) {
        if (GetType(mission) != MissionDealMissionType::WATCH_AD ||
            GetStatus(mission) != MissionDealMissionStatus::IN_PROGRESS)
            continue;
        // Each running video mission gains one from the same video. At 2 of 3 this one completes
        // it, and its claim button appears with the drawing below.
        const int64_t progress = ReadValue<int64_t>(mission, "progress") + 1;
        mission->SetValue("progress", progress);
        if (progress >= ReadValue<int64_t>(mission, "completeCount"))
            mission->GetVariable("status")->Set(static_cast<int>(MissionDealMissionStatus::COMPLETED));
    }
    // Passes a copy, since ShowMissions assigns its argument to shown.
    ShowMissions(BlackboardList(shown));
}

void MissionPopup::ShowEnd(ClientModels::EventInfoType type) const {
    const EventRef event = GetMetaGameEventInfo(type, true);
    const Element area = Find("Timer Area");
    // Without an event there is no end to count down to, so the whole area is hidden.
    area.SetActive(static_cast<bool>(event));
    if (event) MetaGameUtils::UpdateMetaGameRemainingTimer(area, area.Find("Remaining Timer"), event->endTimestamp);
}

void MissionPopup::EndIfOver(const KorvaneHTTPError& error) {
    // Other errors, and an answer without one, pass through here with no effect, so callers may
    // call this after each request.
    if (error.errorCode == ARE_OVER.error) OnEventOver();
}
void MissionPopup::OnEventOver() { End(StringTableUtils::GetGlobalText("MISSION_DEAL_ARE_OVER")); }

DESCRIBE(MissionPopup, MetaGameScreen)

}
