/*
 * Runs the challenge popup: it loads the challenges, claims the rewards of those that are done,
 * and shows the page of one tab. The server's answer lies on the popup's blackboard as
 * "challengeInfoResponse", where the pages read it through the helpers of ChallengePage. Open must
 * finish loading and claiming before taps on tabs count. From then on a tap, a finished mission, a
 * watched video or a change from outside leads to Choose, which claims what is due, switches the
 * page and refreshes the tabs. While the pass is shown, outside changes refresh only the tabs.
 */
#include "meta/challenges/PopupChallengeController.h"

#include "analytics/BiEventUtils.h"
#include "app/ads/AdsUtils.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/requests/ChallengeRequests.h"
#include "core/host/Analytics.h"
#include "core/text/StringTableUtils.h"
#include "engine/text/Utf8.h"
#include "meta/challenges/Challenges.h"
#include "net/KorvaneClientAPI.h"
#include "slot/engine/sound/GSManager.h"
#include "state/Features.h"
#include "state/NewFeatures.h"
#include "state/Screens.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/challenges/ChallengeTypes.h"
#include "state/metagames/MetaGameUtils.h"
#include "state/metagames/SeasonPass.h"
#include "state/rules/ClubUtils.h"
#include "views/timers/EventTags.h"
#include "wire/enums/Inbox.h"
#include "wire/messages/Common.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::EventInfoType;

namespace {

struct ChallengeTab {
    MetaChallengeType type;
    const char* path;
};
// SetUp connects the clicks from this table and ShowTabs draws from it. Each tab needs a "Badge"
// and each top tab a "Complete" as well. Every type except NORMAL needs a page that lists it,
// because ShowTabs asks that page for its state.
constexpr ChallengeTab CHALLENGE_TABS[] = {
    {MetaChallengeType::NORMAL, "Left Tab Base/Tab Normal"},
    {MetaChallengeType::EPIC_PASS, "Left Tab Base/Tab Vivo Dizu"},
    {MetaChallengeType::DAILY, "Top Tab Base/Tab Daily"},
    {MetaChallengeType::EXPERT, "Top Tab Base/Tab Expert"},
    {MetaChallengeType::MASTER, "Top Tab Base/Tab Master"},
    {MetaChallengeType::CLUB, "Top Tab Base/Tab Club"},
    {MetaChallengeType::EVENT_PERSONAL, "Top Tab Base/Tab Event Personal"},
    {MetaChallengeType::EVENT_CLUB, "Top Tab Base/Tab Event Club"},
};

// There is no message of ours for it.
const AdsUtils::Offer VIDEO{.placementVariableName = "challenge",
                            .triggerType = ClientModels::InAppMessageTriggerType::UNKNOWN,
                            .rewardType = "challenge_mission",
                            .rewardAmount = 1};

}

Blackboard& ChallengePage::PopupBoard() const { return sceneObject->GetAbove<PopupChallengeController>()->Board(); }

Blackboard* ChallengePage::GetInfo(MetaChallengeType tab) const {
    // Looked up anew at each call, since a reload puts another answer on the board. The result
    // should not be kept across one.
    return GetChallengeInfoBB(ReadValue<Ref<Blackboard>>(&PopupBoard(), "challengeInfoResponse"), tab);
}

// ShowTabs asks the pages for HasNews and IsComplete again, so a page has to change its own state
// before it calls this.
void ChallengePage::UpdateTabs() const { sceneObject->GetAbove<PopupChallengeController>()->ShowTabs(); }

void ChallengePage::ReportEntry(MetaChallengeType tab) const {
    const auto* const popup = sceneObject->GetAbove<PopupChallengeController>();
    // Choose sets this only when the tab really changes. A page that is shown again after a reload
    // is not reported a second time.
    if (!popup->IsEntering()) return;
    const bool isPass = tab == MetaChallengeType::EPIC_PASS;
    // The pass and the events have fixed names, and any other type reports its own name in lower
    // case.
    const std::string type = isPass                                      ? "season_pass"
                             : ChallengeUtils::IsChallengeTypeEvent(tab) ? "event"
                                                                         : ToLower(Value(tab).Text());
    // A tap on a tab counts first: the pass is "manual" once the player has chosen a tab, and
    // "meta_game" only if the popup came to it without that.
    Analytics::CustomEvent("client_challenge_ui_enter",
                           {{"enter_type", popup->IsChosenByPlayer() ? "manual"
                                           : isPass                  ? "meta_game"
                                                                     : "auto"},
                            {"challenge_type", type},
                            {"challenge_id", ReadValue<std::string>(GetInfo(tab), "challengeId")}});
}

void ChallengePage::GoToClub() const {
    sceneObject->GetAbove<PopupChallengeController>()->Close();
    MetaPopupUtils::OpenPopup("Club Scene", nullptr);
}

void ChallengePage::ShowWayToClub(std::string_view text, std::string_view button,
                                  std::string_view invitationKey) const {
    // 0 means that clubs are open to the player. A level of 20 shows the text with 20 and no
    // button. With 0 the invitation appears, and its button only away from a machine.
    const int lockedLevel = GetLockedLevel(ClientModels::LockedFeatureType::CLUB);
    if (lockedLevel > 0) SetGlobalText(text, "POPUP_CHALLENGE_CLUB_JOIN_LOCKED_TEXT", lockedLevel);
    else SetGlobalText(text, invitationKey);
    SetActive(button, lockedLevel == 0 && !IsIngame());
}

DESCRIBE(ChallengePage, View, FIELDS(tabs))

SceneObject* OpenChallengePopup(SceneObject* caller, MetaChallengeType tab, PopupValues values) {
    constexpr auto FEATURE = ClientModels::LockedFeatureType::CHALLENGE;
    if (IsLockedFeature(FEATURE)) {
        using StringTableUtils::GetGlobalText;
        GlobalErrorHandler::OpenErrorOKPopup(
            GetGlobalText("OPENS_AT_LEVEL",
                          {GetGlobalText("POPUP_NEW_FEATURE_UNLOCKED_CHALLENGE_TITLE"), GetFeatureMinLevel(FEATURE)}),
            GetGlobalText("BUTTON_OK"), {});
        // Callers get null here, when the feature is locked and a message has opened in place of
        // the popup.
        return nullptr;
    }
    TakeNewFeature(FEATURE);
    // Open reads this from the popup's board. NONE is passed on too and leads to the default tab,
    // as does a type that is not on offer.
    values.emplace_back("forceSelectTabType", tab);
    return MetaPopupUtils::OpenPopup("Popup Challenge Scene", caller, values);
}

void PopupChallengeController::SetUp() {
    for (const ChallengeTab& tab : CHALLENGE_TABS) OnClick(tab.path, [this, type = tab.type] { SelectTab(type); });
    OnEvent("OnEndTimer", &PopupChallengeController::OnEndTimer);
    FollowChanges(&PopupChallengeController::TakeNews);
    // Lets the banner of a completed challenge beside a machine go away. It is sent before Open,
    // which first waits for the server.
    EventSender::SendGlobalEvent({"OnOpenChallengePopup"});
    Open();
}

Routine PopupChallengeController::Open() {
    // Stays on until Choose turns it off. TakeNews waits for that as well, so no reload comes
    // between the claims.
    SetActive("Loading", true);
    co_await ChallengeUtils::RequestChallengeInfo(&Board());
    // The list of types decides which tabs exist, so it is built before the first ShowTabs.
    InitChallengeTypeList(Read<Ref<Blackboard>>("challengeInfoResponse", nullptr));
    if (BlackboardQueryUtils::IsVivoDizuAlwaysActive())
        co_await ChallengeUtils::RequestChallengeVivoDizuInfo(sceneObject);
    Find("Left Tab Base/Tab Vivo Dizu/Emoji")
        .SetWebImage(ReadValue<std::string>(VivoDizuUtilsV2::VivoDizuInfo(), "tabIconImageUrl"));
    const auto wished = Read<MetaChallengeType>("forceSelectTabType", MetaChallengeType::NONE);
    ShowTabs();
    // Who is led straight to the pass is not held up by rewards. Choose makes the same exception,
    // so they are claimed when he moves to another tab.
    if (wished != MetaChallengeType::EPIC_PASS) co_await ClaimCompletedChallengeReward();
    ChallengeUtils::SetAllChallengeCheckTimeCurrent();
    // Set only after the claims, as a tap before that could start a second round of them through
    // Choose.
    isLoadComplete = true;
    co_await Choose(GetChallengeTypeList().Contains(wished) ? wished : GetDefaultTabType());
}

// That of an event comes first, as it is gone when the event is.
Routine PopupChallengeController::ClaimCompletedChallengeReward() {
    const auto response = Read<Ref<Blackboard>>("challengeInfoResponse", nullptr);
    const auto summaries = Read<BlackboardList>("/challengeInfoList", {});
    // Gathered before the first claim, because the routine is suspended during each one and the
    // summaries may change meanwhile.
    std::vector<Ref<Blackboard>> waiting;
    for (Blackboard* const summary : summaries) {
        if (!ReadValue<bool>(summary, "done") || ReadValue<bool>(summary, "claimed")) continue;
        const bool isOfEvent = GetChallengeSimpleInfoChallengeType(summary) == MetaChallengeType::EVENT_PERSONAL;
        // With daily, event and expert all waiting in that order, the claims run event, daily,
        // expert.
        waiting.insert(isOfEvent ? waiting.begin() : waiting.end(), summary);
    }
    for (const Ref<Blackboard>& summary : waiting) {
        const MetaChallengeType type = GetChallengeSimpleInfoChallengeType(summary);
        BiEventUtils::ChallengeClaim claim{// before the next one takes its place
                                           .type = ChallengeUtils::MetaChallengeTypeToChallengeType(type).personal,
                                           .progress = ReadValue<int>(summary, "challengeProgress"),
                                           .id = ReadValue<std::string>(summary, "challengeId")};
        // A claim that fails is passed over without a report or a reward popup, and the others
        // still get their turn.
        if (!co_await ChallengeUtils::RequestChallengeClaim(GetChallengeInfoBB(response, type), &Board())) continue;
        claim.rewards = Read<BlackboardList>("claimResponse/rewardResultList", {});
        claim.multiplier = Read<double>("claimResponse/multiplier", 1);
        BiEventUtils::SendBiChallengeClaim(claim);
        // Awaited, so that the next claim does not put its "claimResponse" on the board while this
        // one is being shown.
        co_await ShowPopup("Popup Reward Challenge Scene",
                           {{"challengeType", claim.type}, {"claimResponse", Read<Ref<Blackboard>>("claimResponse")}});
    }
}

ChallengePage* PopupChallengeController::FindPage(MetaChallengeType type) const {
    // The flag includes inactive pages, which is what all but the shown one are. The first page
    // with the type is taken, and null is returned if there is none.
    for (ChallengePage* const page : sceneObject->GetAllBelow<ChallengePage>(true))
        if (page->tabs.Contains(type)) return page;
    return nullptr;
}

MetaChallengeType PopupChallengeController::GetDefaultTabType() const {
    for (const MetaChallengeType type : GetChallengeTypeList()) {
        // NORMAL stands for the whole group of top tabs and Choose turns it into the result of
        // this method, so it must not be returned here. A club's event is passed over for who is
        // in no club.
        const bool isPassedOver =
            type == MetaChallengeType::EPIC_PASS || type == MetaChallengeType::NORMAL ||
            (ChallengeUtils::IsChallengeTypeEvent(type) && Read<bool>("ignoreEventChallenge", false)) ||
            (type == MetaChallengeType::EVENT_CLUB && !ClubUtils::IsClubber());
        // The order of the list decides: with DAILY complete and EXPERT not, the result is EXPERT.
        // MASTER is the answer when nothing is left to do.
        if (!isPassedOver && !FindPage(type)->IsComplete(type)) return type;
    }
    return MetaChallengeType::MASTER;
}

void PopupChallengeController::SelectTab(MetaChallengeType type) {
    // Any tab other than the pass belongs to NORMAL, so a tap on NORMAL does nothing while DAILY,
    // for example, is shown.
    const bool isShown =
        type == currentTabType || (type == MetaChallengeType::NORMAL && currentTabType != MetaChallengeType::EPIC_PASS);
    if (!isLoadComplete || isShown) return;
    isChosenByPlayer = true;
    GSManager::Play("UI_Button_Tab");
    Choose(type);
}

Routine PopupChallengeController::Choose(MetaChallengeType type) {
    if (type == MetaChallengeType::NORMAL) type = GetDefaultTabType();
    // Rewards may have become due since the last choice, by a mission or a reload. They are
    // claimed before the page appears, so that it shows the state after the claim.
    if (type != MetaChallengeType::EPIC_PASS && GetUnclaimedCompleteChallengeCount() > 0) {
        SetActive("Loading", true);
        co_await ClaimCompletedChallengeReward();
    }
    SetActive("Loading", false);
    // Stores the new tab and compares it with the former one in a single step: DAILY to EXPERT
    // gives true, DAILY to DAILY false. ReportEntry reads the result during Show, so this has to
    // come first.
    isEntering = std::exchange(currentTabType, type) != type;
    ChallengePage* const shown = FindPage(type);
    for (ChallengePage* const page : sceneObject->GetAllBelow<ChallengePage>(true))
        page->sceneObject->SetActive(page == shown);
    // Needs the new currentTabType, by which it lights the tabs.
    ShowTabs();
    // The page is active and initialized before Show, which may rely on both.
    shown->InitProperty();
    shown->Show(type);
}

void PopupChallengeController::ShowTabs() const {
    const List<MetaChallengeType> types = GetChallengeTypeList();
    const bool isPass = currentTabType == MetaChallengeType::EPIC_PASS;
    SetActive("Left Tab Base", types.Contains(MetaChallengeType::NORMAL));
    SetActive("Top Tab Base", true);
    for (const auto& [type, path] : CHALLENGE_TABS) {
        const Element tab = Find(path);
        ChallengePage* const page = FindPage(type);
        const bool isMain = type == MetaChallengeType::NORMAL || type == MetaChallengeType::EPIC_PASS;
        // The top tabs vanish while the pass is shown. The two on the left stay, as they are the
        // way back.
        tab.SetActive(types.Contains(type) && (isMain || !isPass));
        // With DAILY shown, both its own tab and NORMAL are lit, because NORMAL covers all the top
        // tabs.
        tab.SetBool(type == currentTabType || (type == MetaChallengeType::NORMAL && !isPass));
        if (!isMain) tab.Find("Complete").SetActive(page->IsComplete(type));
        // NORMAL takes its badge from the rewards that wait in any challenge and does not ask a
        // page, as it need not have one.
        tab.Find("Badge").SetActive(type == MetaChallengeType::NORMAL ? GetUnclaimedCompleteChallengeCount() > 0
                                                                      : page->HasNews(type));
    }
    ShowMultiplier();
}

// The tag of the event that multiplies the rewards of all challenges.
void PopupChallengeController::ShowMultiplier() const {
    const EventRef event = PassiveEventManager::GetActiveEventInfo(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
    const Element tag = Find("Left Tab Base/Tab Normal/Event Tag");
    tag.SetActive(bool(event));
    if (event)
        ShowEventTag(tag, event->endTimestamp,
                     {StringTableUtils::GetGlobalText("TEXT_COMMON_PASSIVE_EVENT_MULTIPLIER",
                                                      {PassiveEventManager::GetEventInfoViewMultiplier(event)})});
}

// For when the answer on the board is already the new one: it sends no request for the challenges,
// unlike Reload.
void PopupChallengeController::UpdateChallengeData() {
    InitChallengeTypeList(Read<Ref<Blackboard>>("challengeInfoResponse", nullptr));
    ChallengeUtils::SetAllChallengeCheckTimeCurrent();
    Choose(currentTabType);
}

Task<bool> PopupChallengeController::Reload() {
    // On failure the list of types stays as it was, and the callers leave the shown page alone.
    if (!co_await ChallengeUtils::RequestChallengeInfo(&Board())) co_return false;
    InitChallengeTypeList(Read<Ref<Blackboard>>("challengeInfoResponse", nullptr));
    co_return true;
}

bool PopupChallengeController::HasVideo() {
    return AdsUtils::CheckAds(VIDEO.placementVariableName, VIDEO.triggerType).isAdsEnabled;
}
Routine PopupChallengeController::WatchVideo() {
    const auto type = ChallengeUtils::MetaChallengeTypeToChallengeType(currentTabType).personal;
    AdsUtils::Offer video = VIDEO;
    // The context belongs to this showing only, so it goes into a copy and not into the shared
    // offer.
    video.contextId = GetContextId();
    // Each step runs only if the one before it succeeded: the video, then the claim for it, then
    // the new challenges. Without all three the page stays as it is.
    if (co_await AdsUtils::ShowPreferredAdsCoroutine(this, video) &&
        co_await Ask(KorvaneClientAPI::ChallengeClaimVideoAds, {.challengeType = type}) && co_await Reload())
        Choose(currentTabType);
}

// The name is taken by value because the routine is suspended and may outlive the caller's string.
Routine PopupChallengeController::DoMission(std::string scene) {
    co_await ShowPopup(scene);
    // The mission may have changed the progress, so the page is shown from a new answer and not
    // from the one it was opened with.
    if (co_await Reload()) co_await Choose(currentTabType);
}

// An event has begun or ended, the rewards are worth more, or he has joined or left a club. The challenges come with
// the next answer, which would replace those that are being claimed.
Routine PopupChallengeController::TakeNews() {
    while (Find("Loading").IsActive()) co_await NextFrame();
    // Without a new answer everything stays as it is shown.
    if (!co_await Reload()) co_return;
    // The current tab may have gone with its event or club. DAILY then takes its place.
    if (currentTabType == MetaChallengeType::EPIC_PASS) ShowTabs();  // which follows by itself
    else co_await Choose(GetChallengeTypeList().Contains(currentTabType) ? currentTabType : MetaChallengeType::DAILY);
}

// The event of the tab is over.
void PopupChallengeController::OnEndTimer() {
    // The same event name may come from a timer while another tab is shown, and that must not move
    // the player away.
    if (!ChallengeUtils::IsChallengeTypeEvent(currentTabType)) return;
    InitChallengeTypeList(Read<Ref<Blackboard>>("challengeInfoResponse", nullptr));
    SelectTab(MetaChallengeType::DAILY);
}

void PopupChallengeController::OnClose() { EventSender::SendGlobalMetaEvent({"CloseChallengePopup"}); }

DESCRIBE(PopupChallengeController, PopupView, OPERATIONS(SelectTab, UpdateChallengeData))

}
