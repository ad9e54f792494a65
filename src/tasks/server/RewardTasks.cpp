// Rewards that the player claims: of challenges, of the epic album, for a code or a status elsewhere. And their odds.

#include <map>

#include "app/requests/ChallengeRequests.h"
#include "state/games/EpicAlbum.h"
#include "state/inbox/Inbox.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Account.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// Puts albums of the highest category type first; those of equal type keep the server's order, and
// one without `categoryInfo` is sorted as UNKNOWN. It changes the answer itself, so in the row it
// has to stand before Into, which would otherwise copy the old order.
void SortAlbums(EpicAlbumEnterResponse& answer) {
    std::vector albums(answer.epicAlbumInfoList.begin(), answer.epicAlbumInfoList.end());
    std::ranges::stable_sort(albums, std::greater(), [](const auto& album) {
        return album.categoryInfo ? album.categoryInfo->categoryType : CategoryType::UNKNOWN;
    });
    std::ranges::move(albums, answer.epicAlbumInfoList.begin());
}

// clang-format off
const ServerTask REWARD_TASKS[] = {
    {"RequestPreBBBClaim", "Request Pre BBB Claim", KorvaneClientAPI::PreBBBClaime, {},
        {Into("claimResponse"), [] { SetMain("hasPreBbbReward", false); }}},
    {"RequestEpicAlbumEnter", "Request Epic Album Enter", KorvaneClientAPI::RequestEpicAlbumEnter, {},
        {SortAlbums, Into("/epicAlbumEnterInfo"), Success("success")}},
    {"StatusMatchEnable", "Enable StatusMatch", KorvaneClientAPI::StatusMatchEnable, {"deeplinkId"}, {}, DontWait},
};
// clang-format on
const ServerTasks<REWARD_TASKS> REWARD_CLASSES;

// This task and the next give no steps and no Otherwise here: ChallengeUtils makes the request and
// decides how the task ends.
ACTION(RequestChallengeInfo, "Request Challenge Info") {
    return ChallengeUtils::RequestChallengeInfo(self.board, self.sceneObject);
};
ACTION(RequestChallengeClaim, "Request Challenge Claim", At<Board> challengeInfo) {
    return ChallengeUtils::RequestChallengeClaim(*challengeInfo, self.board);
};
// Without steps, nothing of the answer is kept; the task merely waits for it.
ACTION(RequestChallengeClaimVideoAds, "Request Challenge Claim Video Ads", At<ChallengeType> challengeTypeValue) {
    return Serve(self, KorvaneClientAPI::ChallengeClaimVideoAds, {.challengeType = *challengeTypeValue});
};

// `saveAsRewardStage` is the stage before.
ACTION(RequestEpicAlbumCollectReward, "Request Epic Album Collect Reward", int category, Out<bool> saveAsSuccess,
       Out<int> saveAsRewardStage, Out<BlackboardList> saveAsRewardResultList) {
    saveAsSuccess = false;
    // The album must be known from an earlier RequestEpicAlbumEnter or the like. If it isn't, the
    // task fails without a request, and only `saveAsSuccess` has been written.
    Blackboard* const before = GetEpicAlbumInfo(CategoryType(category));
    if (!before) return EndNow(false);
    // Read before the request, because the answer may move the stage on. With 2 collected, the
    // output is 2 and the server is asked for 3.
    const int stage = saveAsRewardStage = ReadValue<int>(before, "collectedRewardStage");
    // Runs after Into(""), which puts the reward list on the agent's board for this to pick up.
    // Without an agent the album is still brought up to date, and only the output is left out.
    const auto collect = [=](const EpicAlbumCollectRewardResponse& answer, Blackboard* agent) {
        KeepEpicAlbumReward(CategoryType(category), answer);
        if (agent) saveAsRewardResultList = GetOrCreateBlackboardList(agent, "rewardResultList");
    };
    // The two listed errors have an empty text and false: the task fails without a popup.
    return Serve(
        self, KorvaneClientAPI::RequestEpicAlbumCollectReward, {.category = category, .rewardStage = stage + 1},
        {Into(""), collect, Assign(saveAsSuccess, true)},
        {.known = {{{Error::INVALID_EPIC_ALBUM_COLLECT_REWARD_ERROR, Error::INVALID_REWARD_STAGE_ERROR}, "", false}}});
};

Text GetLootBoxTitle(ProbType type, const Text& message) {
    // Several types share a title. One that isn't listed gets an empty title, even if there is a
    // message.
    static const std::map<ProbType, const char*> KEYS = {
        {ProbType::DAILY_BONUS_WHEEL, "POPUP_LOOT_BOX_DAILY_SPIN_TITLE"},
        {ProbType::PURCHASED_DAILY_SPIN_WHEEL, "POPUP_LOOT_BOX_DAILY_SPIN_TITLE"},
        {ProbType::CREDIT_MULTIPLIER_WHEEL, "POPUP_LOOT_BOX_COIN_MULTIPLIER_TITLE"},
        {ProbType::GEM_BOOSTER, "POPUP_LOOT_BOX_COIN_MULTIPLIER_TITLE"},
        {ProbType::DAILY_MEGA_WHEEL, "POPUP_LOOT_BOX_MEGA_WHEEL_TITLE"},
        {ProbType::SPIN_BOOST, "POPUP_LOOT_BOX_SPIN_BOOST_TITLE"},
        {ProbType::VOUCHER_BOOSTER, "POPUP_LOOT_BOX_VOUCHER_BOOST_TITLE"},
    };
    const Text title = KEYS.contains(type) ? GetGlobalText(KEYS.at(type)) : "";
    // Also reached if the string table gives an empty text for the key, so that no format is
    // filled with an empty title.
    if (title.empty()) return "";
    return message.empty() ? GetGlobalText("POPUP_LOOT_BOX_TITLE_DEFAULT_FORMAT", {title})
                           : GetGlobalText("POPUP_LOOT_BOX_TITLE_MESSAGE_FORMAT", {title, message});
}

// The odds arrive as fractions, and are kept in percent.
ACTION(RequestLootBoxInfo, "Request Loot Box Info ({0})", ProbType probType, int passiveEventID, int productID,
       Out<Text> saveAsTitle) {
    // Takes the answer by reference and changes it, so it must stand before Into(""), or the board
    // would get the fractions. A `prob` of 0.25 becomes 25. Without `probsInfo` there is still a
    // title, made without a message.
    const auto prepare = [=](ProbsResponse& answer) {
        saveAsTitle = GetLootBoxTitle(probType, answer.probsInfo ? answer.probsInfo->message : "");
        if (!answer.probsInfo) return;
        for (ProbMap& outcome : answer.probsInfo->probList) outcome.prob *= 100;
    };
    return Serve(self, KorvaneClientAPI::LootBoxInfo,
                 {.probType = probType, .eventId = passiveEventID, .productId = productID}, {prepare, Into("")});
};

ACTION(CouponRedeem, "Redeem Coupon", Text code) {
    // Makes the action for one error: the text goes to the main board, where the graph can show
    // it, in place of a popup.
    const auto refuse = [](const char* key) { return [=] { SetMain("RedeemErrorString", GetGlobalText(key)); }; };
    const auto keepImage = [](const CouponResponse& answer) {
        // Written even without a coupon, so the picture of an earlier one doesn't remain.
        SetMain("RedeemResultImage", answer.coupon ? answer.coupon->resultImageUrl : "");
    };
    // An error that isn't listed doesn't reach GlobalError, as `.tells` is false, and writes no
    // `RedeemErrorString`; the task ends in success.
    return Serve(self, KorvaneClientAPI::CouponRedeem, {.code = code}, {Into(""), keepImage},
                 {.known = {{Error::ALREADY_USED_COUPON_ERROR, refuse("ERROR_ALREADY_USED_COUPON")},
                            {{Error::COUPON_CODE_ALREADY_EXIST_ERROR, Error::NOT_EXIST_COUPON_CODE_ERROR},
                             refuse("ERROR_COUPON_DEFAULT")},
                            {Error::COUPON_EXPIRED_ERROR, refuse("ERROR_COUPON_EXPIRED")},
                            {Error::NOT_ELIGIBLE_COUPON_ERROR, refuse("ERROR_COUPON_NOT_ELIGIBLE")}},
                  .tells = false,
                  .success = true});
};

ACTION(RequestRedeemActionReward, "RequestRedeemActionReward", Text actionRewardId, Out<bool> isSuccess,
       Out<Error> errorCode) {
    // `errorCode`, unlike this, is written only when an error comes, so it means something only
    // while `isSuccess` is false.
    isSuccess = false;
    return Serve(self, KorvaneClientAPI::RedeemActionRewardRequest, {.actionRewardId = actionRewardId},
                 {Assign(isSuccess, true), Into("rewardResponse"), SyncUser},
                 {.known = {{Error::ALREADY_REDEEMED_ACTION_REWARD_ERROR}}, .first = AssignCode(errorCode)});
};

// The form counts apps and statuses within each programme; the server counts those of all in one run.
ACTION(RequestStatusMatch, "RequestStatusMatch", Text email, int programIndex, int appIndex, int statusIndex,
       Text userId, Text otherVipProgramApp, Text otherVipProgramStatus, Text proofImage) {
    // Each entry is the server's number for a programme's first app or status, and the form's
    // index, counted from 0, is added to it. Programme 3 with app 0 and status 2 gives 8 + 0 = 8
    // and 11 + 2 = 13. Programme 2 has room for apps 4 to 7; a higher index would run into
    // programme 3. A new programme needs an entry in both arrays and a higher OTHER_PROGRAM.
    constexpr int FIRST_APPS[] = {1, 4, 8, 9, 10}, FIRST_STATUSES[] = {1, 5, 11, 21, 28}, OTHER_PROGRAM = 6;
    // Keeps the array index within 0 to 4. Any other `programIndex`, 6 included, sends 0 for
    // programme, app and status.
    const bool isListed = programIndex >= 1 && programIndex < OTHER_PROGRAM;
    // The names typed in by hand are sent only for programme 6. For the others they are emptied,
    // even if the form still holds some.
    return Serve(
        self, KorvaneClientAPI::StatusMatchRequest,
        {.email = email,
         .vipProgram = StatusMatchVipProgram(isListed ? programIndex : 0),
         .vipProgramApp = StatusMatchVipProgramApp(isListed ? FIRST_APPS[programIndex - 1] + appIndex : 0),
         .vipProgramStatus = StatusMatchVipProgramStatus(isListed ? FIRST_STATUSES[programIndex - 1] + statusIndex : 0),
         .otherVipProgramApp = programIndex == OTHER_PROGRAM ? otherVipProgramApp : "",
         .otherVipProgramStatus = programIndex == OTHER_PROGRAM ? otherVipProgramStatus : "",
         .vipProgramUserId = userId,
         .proofImage = proofImage},
        {Into("")});
};

ACTION(RequestTierMatchOffer, "RequestTierMatchOffer", Text matchCode, Out<bool> isSuccess, Out<Error> errorCode) {
    isSuccess = false;
    // Takes the whole Answer instead of the typed message, because SyncUser needs it.
    const auto apply = [](const Answer& answer) {
        const auto& offer = *answer.message.As<TierMatchOfferClaimResponseV1>();
        // The player's data changes only with a higher tier; the inbox is taken over in either
        // case.
        if (offer.isTierIncreased) {
            SyncUser(answer);
            ApplyUser();
        }
        UpdateInboxItemList(offer.inboxList);
    };
    // The three listed codes open no popup. AssignCode runs first for any error, so the graph can
    // tell them apart by `errorCode`.
    return Serve(self, KorvaneClientAPI::TierMatchOfferClaimRequest, {.matchCode = matchCode},
                 {Assign(isSuccess, true), Into(""), apply},
                 {.known = {{{Error::ALREADY_TIER_MATCHED_CODE_ERROR, Error::EXPIRED_TIER_MATCH_CODE_ERROR,
                              Error::INVALID_TIER_MATCH_CODE_ERROR},
                             ""}},
                  .first = AssignCode(errorCode)});
};

}

}
