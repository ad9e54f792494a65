// The give and take in a club: its feed, its notice, donations, and pieces that members ask each other for.

#include "engine/text/Trim.h"
#include "state/metagames/CollectingGame.h"
#include "state/rules/ClubUtils.h"
#include "state/social/Club.h"
#include "state/social/ClubForms.h"
#include "tasks/server/Clubs.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Reward.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

ACTION(RequestClubFeedList, "Request Club Feed List {1}, {3}", At<int64_t> feedIDValue, int reqFeedCount, int mgEventID,
       ClubFeedFilterType filterType, Out<Board> saveAsResponse) {
    // Reads the list back from the agent's blackboard, so Anew has to store it there first; keep
    // the two steps in this order. The agent may be gone when the answer comes, and then nothing
    // is marked as seen.
    const auto markSeen = [=](const ClubFeedListResponse& answer, Blackboard* agent) {
        if (!agent) return;
        MarkNewsSeen(answer, filterType);
        saveAsResponse = ReadValue<Board>(agent, "clubNewsFeedResponse");
    };
    return Serve(self, KorvaneClientAPI::RequestClubNewsFeedList,
                 {.fromFeedId = feedIDValue.Or(0),
                  .numFeed = reqFeedCount,
                  .metaGameEventId = mgEventID,
                  .filterType = filterType},
                 {Anew("clubNewsFeedResponse"), markSeen}, AsMember());
};

// Gives the player its coins or gems, and returns the amount that the feed shows.
int64_t TakeFeedReward(const AnyMessage& reward) {
    // The reward is one of several message types, tried in turn. Coins are added and returned,
    // gems are added but return 0, and energy is returned without being added here: 50 coins give
    // 50, 5 gems give 0 and 3 energy give 3.
    if (const auto* const coins = reward.As<RewardResultCredit>()) return AddCoins(coins->credit), coins->credit;
    if (const auto* const coins = reward.As<RewardResultCreditWithMultiplier>())
        return AddCoins(coins->credit), coins->credit;
    if (const auto* const gems = reward.As<RewardResultGem>()) AddGems(gems->gem);
    const auto* const energy = reward.As<RewardResultClubArenaEnergy>();
    return energy ? energy->energy : 0;
}

ACTION(ClaimClubFeed, "Claim Club Feed(Like)", At<int64_t> feedIDValue, Out<int> bonusType, Out<int64_t> bonusCredit,
       Out<Text> analyticContextID) {
    const auto take = [=](const ClubFeedClaimResponse& answer) {
        const int64_t amount = answer.claimReward ? TakeFeedReward(answer.claimReward->rewardResult) : 0;
        analyticContextID = answer.analyticContextId;
        // bonusCredit is written just for an amount above 0, so look at bonusType first: when that
        // is 0, the credit may be left from an earlier claim.
        bonusType = amount > 0 ? 1 : 0;
        if (amount > 0) bonusCredit = amount;
    };
    return Serve(self, KorvaneClientAPI::SendNewsFeedClaim, {.feedId = feedIDValue.Or(0)}, {take},
                 AsMember("BUTTON_OK", false));
};

ACTION(RequestClubFeedCollectAll, "Request Club Feed Collect All {1}", Board clubNewsFeedResponse,
       ClubFeedFilterType filterType) {
    // The highest id in the loaded list goes out as maxFeedId: entries 4, 9 and 7 send 9, and an
    // empty list sends 0.
    int64_t newest = 0;
    for (Blackboard* const entry : ReadValue<BlackboardList>(clubNewsFeedResponse, "feedList"))
        newest = std::max(newest, ReadValue<int64_t>(entry, "id"));
    return Serve(self, KorvaneClientAPI::ClubFeedCollectAllRequest, {.maxFeedId = newest, .filterType = filterType},
                 {SyncUser, ApplyUser}, {.first = LogCode});
};

ACTION(SendClubFeedMessage, "Send Club Feed Message", At<Text> messageValue) {
    return Serve(self, KorvaneClientAPI::SendNewsFeedMessage, {.message = Trim(messageValue.Or(""))}, {},
                 AsMember("BUTTON_OK"));
};

ACTION(SendClubNoticeMessage, "Send Club Notice Message", At<Text> messageValue, int64_t clubId, Out<Text> noticeText) {
    // Takes the notice from the answer rather than the typed text, so the page shows what the
    // server sent back.
    return Serve(self, KorvaneClientAPI::UpdateClubNotice, {.clubId = clubId, .notice = Trim(messageValue.Or(""))},
                 {[=](const ClubUpdateResponse& answer) { noticeText = answer.clubInfo->notice; }},
                 AsMember("BUTTON_OK"));
};

ACTION(DonateClub, "Donate Club", Board clubInfo, int donateLevel, Board clubMemberInfo, Board clubInfoResponse) {
    const auto take = [=](const ClubDonateResponse& answer) {
        ClubForms::TakeDonation(answer, clubInfo, clubMemberInfo, clubInfoResponse);
    };
    // The error means that the club is at its top level already, so the level on the local
    // blackboard is raised to match instead of showing an older one.
    const auto showMaxLevel = [=] { SetOrCreateValue(clubInfo, "level", ClubUtils::GetMaxLevel()); };
    return Serve(self, KorvaneClientAPI::DonateClub,
                 {.clubId = ReadValue<int64_t>(clubInfo, "id"), .donateLevel = donateLevel}, {take},
                 {.known = {{Error::CLUB_REACHED_MAX_LEVEL_ERROR, showMaxLevel}}, .refusals = DONATING});
};

// Adds to the given error rules a check whether sharing is over, and reports it in isFeedStale.
// The flag is cleared at once, before the request goes out. A first handler that more already has
// is replaced.
Otherwise AsSharer(Out<bool> isFeedStale, Otherwise more) {
    isFeedStale = false;
    // Captures by copy, because the handler runs after this function has returned.
    more.first = [=](const KorvaneHTTPError& error) { isFeedStale = TellIfSharingIsOver(error.errorCode); };
    return more;
}

ACTION(GiftClubFeed, "Gift Club Feed", At<int64_t> feedIDValue, At<int> mgEventIDValue, Out<bool> saveAsIsSuccess,
       Out<bool> saveAsIsRefreshFeed) {
    // Starts as false and turns true with the answer, so an error leaves it false.
    saveAsIsSuccess = false;
    // Of the member rules just the known errors are taken, to be joined with the refusals for
    // giving.
    return Serve(self, KorvaneClientAPI::GiftClubFeed,
                 {.feedId = feedIDValue.Or(0), .metaGameEventId = mgEventIDValue.Or(0)},
                 {Assign(saveAsIsSuccess, true)},
                 AsSharer(saveAsIsRefreshFeed, {.known = AsMember("BUTTON_OK", true).known, .refusals = GIVING}));
};

ACTION(RequestClubShareItemList, "Request Club Share Item List", int64_t clubID, int mgEventID,
       Out<bool> saveAsIsSuccess, Out<bool> saveAsIsRefreshFeed) {
    saveAsIsSuccess = false;
    // The response is stored before the flag turns true, so it is there for whoever waits for the
    // flag.
    return Serve(self, KorvaneClientAPI::RequestClubShareItemList, {.clubId = clubID, .metaGameEventId = mgEventID},
                 {Anew("response"), Assign(saveAsIsSuccess, true)},
                 AsSharer(saveAsIsRefreshFeed, {.refusals = SHARING}));
};

ACTION(RequestClubShareItemRequest, "Request Club Share Item({3})", Ref<SceneObject> caller, int64_t clubID,
       int mgEventID, int requestItemID, Text requestType, Out<bool> saveAsSuccess) {
    saveAsSuccess = false;
    // The reset time goes into the collecting game's state and, if there is a caller, onto that
    // object's own blackboard as well.
    const auto rest = [=](const ClubShareRequestResponse& answer) {
        SetCollectingGameRequestResetTimestamp(answer.metaGameRequestResetTimestamp);
        if (caller)
            SetOrCreateValue(Blackboard::Of(*caller), "metaGameRequestResetTimestamp",
                             answer.metaGameRequestResetTimestamp);
    };
    // Doesn't go through AsSharer, as this action has no refresh flag to fill: the check for the
    // end of sharing runs, and the value it returns is dropped.
    return Serve(self, KorvaneClientAPI::RequestClubShareItem,
                 {.clubId = clubID, .metaGameEventId = mgEventID, .pieceId = requestItemID, .requestType = requestType},
                 {Anew("response"), rest, Assign(saveAsSuccess, true)},
                 {.known = AsMember("BUTTON_OK", true).known,
                  .refusals = ASKING,
                  .first = [](const KorvaneHTTPError& error) { TellIfSharingIsOver(error.errorCode); }});
};

}

}
