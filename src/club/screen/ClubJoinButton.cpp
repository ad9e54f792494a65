/*
 * Decides what a visitor may do about a club and carries out the joining. ClubJoinOffer::For turns
 * the player's state and the server's answer into one offer, UpdateJoinButton stores and draws it,
 * and during a cool time CountDown repeats that each second. Join sends the stored offer's type,
 * so UpdateJoinButton has to run before a tap. Once the player has a club, WelcomeToClub shows the
 * reward, if there is one, and announces the entry.
 */
#include "club/screen/ClubJoinButton.h"

#include "analytics/AEUtils.h"
#include "app/requests/ClubRequests.h"
#include "club/screen/ClubContentsController.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/Features.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/ClubMembership.h"
#include "views/PopupView.h"
#include "views/rewards/RewardPopups.h"
#include "wire/enums/Social.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::UserClubState;

namespace {

int64_t GetSecondsUntilRejoin() {
    const int64_t end = StateValue<int64_t>{"/lastClubLeaveTimestamp"}() +
                        StateValue<int64_t>{"/values/misc/CLUB_REJOIN_COOLTIME_MS"}();
    // Whole seconds, cut off: 29,500 ms left give 29. Less than one second gives 0 and a time long
    // past a negative number; both count as over, since the caller asks for at least 1.
    return (end - TimeUtils::GetTimeStamp()) / 1000;
}

bool HasAskedToJoin(int64_t clubId) {
    return StateValue<UserClubState>{"/userClubStateInfo/userClubState"}() == UserClubState::REQUESTED &&
           StateValue<int64_t>{"/userClubStateInfo/requestedClubId"}() == clubId;
}

}

// The order of the checks matters, as the first that applies wins. A cool time, a locked feature
// or a standing request holds an invited player back too, while an invitation skips the club's
// minimum level, its privacy and its size.
ClubJoinOffer ClubJoinOffer::For(Blackboard* clubInfoResponse, bool isInvited) {
    using namespace ClientModels;
    const auto club = ReadValue<Ref<Blackboard>>(clubInfoResponse, "clubInfo");
    if (!club || GetMyClubId() >= 1) return {};
    const bool isPrivate = ReadValue(club, "joinType", ClubJoinType::UNKNOWN) == ClubJoinType::PRIVATE;
    if (const int64_t seconds = GetSecondsUntilRejoin(); seconds >= 1)
        return {COOLTIME,
                isInvited   ? "BUTTON_ACCEPT_COOL_TIME"
                : isPrivate ? "BUTTON_REQUEST_TO_JOIN_COOL_TIME"
                            : "BUTTON_JOIN_COOL_TIME",
                seconds};
    if (IsLockedFeature(LockedFeatureType::CLUB))
        return {RESTRICTED, "CLUB_INFO_LEVEL_RESTRICTION", GetFeatureMinLevel(LockedFeatureType::CLUB)};
    if (HasAskedToJoin(ReadValue<int64_t>(club, "id"))) return {RESTRICTED, "CLUB_INFO_REQUESTED"};
    if (isInvited) return {JOINABLE, "BUTTON_ACCEPT", 0, "invite"};
    if (const int least = ReadValue<int>(club, "minPlayerLevel"); GetMyLevel() < least)
        return {RESTRICTED, "CLUB_INFO_LEVEL_RESTRICTION", least};
    // A full club takes requests even if it isn't private. With room for 30, the 30th member turns
    // BUTTON_JOIN into BUTTON_REQUEST_TO_JOIN.
    const bool isFull = std::ssize(ReadValue<BlackboardList>(clubInfoResponse, "clubMemberList")) >=
                        ClubUtils::GetClubMaxMemberCount(ReadValue<int>(club, "level"));
    if (isPrivate || isFull) return {JOINABLE, "BUTTON_REQUEST_TO_JOIN", 0, "request"};
    return {JOINABLE, "BUTTON_JOIN", 0, "default"};
}

void ClubJoinButton::UpdateJoinButton() {
    const ClubContentsController& screen = *sceneObject->GetAbove<ClubContentsController>();
    const bool isInvited = ReadValue<std::string>(&screen.Board(), "buttonFromType") == "FROM_INVITE";
    offer = ClubJoinOffer::For(screen.GetInfo(), isInvited);
    sceneObject->SetActive(offer.face != ClubJoinOffer::NONE);
    if (offer.face == ClubJoinOffer::NONE) return;

    SetActive("Button Join", offer.face == ClubJoinOffer::JOINABLE);
    SetActive("Text Full", offer.face == ClubJoinOffer::RESTRICTED);
    SetActive("Button Cool Time", offer.face == ClubJoinOffer::COOLTIME);
    Find("Button Cool Time").SetBool(false);
    for (const char* const text : {"Button Join/Text", "Text Full", "Button Cool Time/Text"})
        SetGlobalText(text, offer.textKey, offer.argument);
    // CountDown itself calls this method, so without the check each tick would start a new
    // countdown from within the running one. For other faces it ends at once.
    if (!counting.IsRunning()) counting = CountDown();
}

Routine ClubJoinButton::CountDown() {
    while (offer.face == ClubJoinOffer::COOLTIME) {
        co_await Seconds(1);
        UpdateJoinButton();
    }
}

Routine ClubJoinButton::Join() {
    const Ref screen = sceneObject->GetAbove<ClubContentsController>();
    const int64_t clubId = screen->GetClubId();
    const auto enter = [clubId, level = ReadValue<int>(screen->GetInfo("clubInfo"), "level")](const auto& answer) {
        EnterClub(answer, clubId, level);
    };
    AEUtils::SendAE("client_click_club_join", {{"type", offer.uiJoinType}, {"context_id", screen->GetContextId()}});
    const auto answer = co_await Ask(KorvaneClientAPI::JoinClub, {.clubId = clubId, .joinUiType = offer.uiJoinType},
                                     {.refusals = ClubRequests::JOINING, .apply = enter});
    // WelcomeToClub looks for joinReward under this name on the same board.
    if (answer) ClientAPI2Blackboard::SerializeChild(&screen->Board(), "response", *answer);
    else if (answer.error.errorCode == ClientModels::Error::ALREADY_IN_CLUB_ERROR)
        co_await Ask(KorvaneClientAPI::UserClubStatusRequest, {}, {.apply = UpdateClubStatus});
    // Membership decides here, not the answer. A mere request leaves the player without a club,
    // and one who turned out to be in a club already is led there once his status has been read.
    if (GetMyClubId() > 0) WelcomeToClub(screen);
    else UpdateJoinButton();
}

DESCRIBE(ClubJoinButton, View, OPERATIONS(UpdateJoinButton))

Routine WelcomeToClub(Ref<View> view) {
    if (const auto reward = ReadValue<Ref<Blackboard>>(&view->Board(), "response/joinReward"))
        co_await PopupView::AnswerOf(
            MetaCommonRewardUtils::OpenCommonRewardResultPopup(view->sceneObject, {reward}, false));
    // Sent last, because the visitor's popup closes on it and the club window changes its
    // contents.
    EventSender::SendGlobalMetaEvent({"OnEnterMyClub"});
}

}
