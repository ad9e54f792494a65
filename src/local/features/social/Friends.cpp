/*
 * Keeps the player's friends and the requests he hasn't answered in one stored list, where the
 * accepted flag tells the two apart. Handlers reach it through Acquaintances, which fills it the
 * first time and brings clubs, times and waiting gifts up to date. Whoever becomes a friend does
 * so in MakeFriend, which holds the refusals, while rejecting and removing end in Forget, which
 * puts a shorter list in place. Gifts wait as a count on the entry and turn into coins when
 * TakeGifts empties it.
 */
#include "local/features/social/Friends.h"

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/account/Profiles.h"
#include "local/features/club/Clubs.h"
#include "local/features/metagames/VipLounge.h"
#include "local/features/shop/Purchases.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Lobby.h"

// Some residents ask to be the player's friends, and all say yes when he asks. A friend sends a gift each day, until
// "mostGifts" of his wait.
namespace Korvane::Local {

namespace {

Misc GetFriendRules(const Call& call) {
    return FromJson<Misc>(call.catalogue.GetAnswer("LoginResponse")["values"]["misc"]);
}

// Only the first time does one bring a gift along.
FriendInfo Meet(Call& call, const std::string& userId) {
    auto other = DescribeResident<FriendInfo>(call, userId);
    other.lastOnlineTimestamp = GetLastOnline(call, userId);
    // The counter stands apart from the list and outlives the entry: the first meeting finds 0 and
    // gives one gift, a later one gives none. Removing a friend and adding him again earns
    // nothing.
    other.receivedGiftCount = call.player.Number("friends/met/" + userId)++ == 0;
    return other;
}

// Friends and requests, as they are today.
MessageList<FriendInfo>& Acquaintances(Call& call) {
    MessageList<FriendInfo>& all = call.player.Kept<FriendListResponse>("friends").friendInfoList;
    // The flag is set for good at the first call, so requests that were turned down don't come
    // back.
    if (std::exchange(call.player.Number("friends/asked"), 1) == 0)
        for (const Json& userId : call.catalogue["friends"]["requests"].Items())
            all.push_back(Meet(call, userId.Text()));
    // One for each day since the last, also while he is away.
    const int64_t most = Whole(call.catalogue["friends"]["mostGifts"]), before = call.player.Number("friends/day");
    const bool isNewDay = BeginsAnew(call.player.Number("friends/day"), Today(call));
    // The same day adds nothing again, and the first day ever counts as one, since a stored 0 is
    // no day to count from. With a limit of 5, a last visit on day 100 gives 3 on day 103 and 5 on
    // day 109.
    const int64_t days = !isNewDay ? 0 : before == 0 ? 1 : std::min(Today(call) - before, most);
    for (FriendInfo& other : all) {
        const ClubRecord* const club = FindClubOf(call, other.userId);
        other.clubId = club ? club->clubInfo->id : 0;
        other.lastOnlineTimestamp = GetLastOnline(call, other.userId);
        Past(call, other.lastSendGiftTimestamp);
        // A friend last seen a full day ago or longer adds nothing, and neither does a request.
        // The limit holds for the sum: 4 waiting and 3 new days under a limit of 5 make 5.
        if (other.accepted && other.lastOnlineTimestamp > call.now - DAY)
            other.receivedGiftCount = static_cast<int>(std::min(other.receivedGiftCount + days, most));
    }
    return all;
}

// The pointer leads into the stored list, so changes through it are kept, but it is good only
// until the list grows or Forget replaces it. Requests are found as well as friends.
FriendInfo* FindAcquaintance(Call& call, const std::string& userId) {
    for (FriendInfo& other : Acquaintances(call))
        if (other.userId == userId) return &other;
    return nullptr;
}

// Returns whether there was one.
bool Forget(Call& call, const auto& fits) {
    MessageList<FriendInfo>& all = Acquaintances(call);
    const size_t before = all.size();
    // The whole list is replaced, so pointers and references to its entries must not be used after
    // this.
    all = Those(all, [&](const FriendInfo& other) { return !fits(other); });
    return all.size() < before;
}

// Open requests take no room, as GetFriends leaves them out. At a limit of 50, the 50th friend
// still fits.
bool HasRoomForFriend(Call& call) { return std::ssize(GetFriends(call)) < GetFriendRules(call).FRIEND_COUNT_MAX; }

FriendInfo MakeFriend(Call& call, const std::string& userId) {
    if (userId == call.player.me.userId) throw Refusal{Error::CANT_ADD_MYSELF_FRIEND_ERROR};
    if (!FindResident(call, userId)) throw Refusal{Error::NOT_EXIST_FRIEND_CODE_ERROR};
    // A stranger first enters as a request, and one who has already asked keeps his entry, so
    // nobody is listed twice.
    if (!FindAcquaintance(call, userId)) Acquaintances(call).push_back(Meet(call, userId));
    // Searched for again, because adding may have moved the entries.
    FriendInfo& other = *FindAcquaintance(call, userId);
    if (other.accepted) throw Refusal{Error::TARGET_ALREADY_FRIEND_ERROR};
    if (!HasRoomForFriend(call)) throw Refusal{Error::FRIEND_COUNT_MAX_ERROR};
    other.accepted = true;
    Tell(call, {Deed::FRIEND});
    return other;
}

// Rivals from other clubs are asked, and never answer.
void AddFriend(Call& call, const FriendAddRequest& request, FriendAddResponse& answer) {
    // An unknown id gets an answer without a friend, not an error. The player's own id goes on, so
    // that MakeFriend can refuse it.
    if (request.targetUserId != call.player.me.userId && !FindResident(call, request.targetUserId)) return;
    answer.friendInfo = MakeFriend(call, request.targetUserId);
}

void AddFriends(Call& call, const FriendAddListRequest& request, FriendAddListResponse& answer) {
    for (const std::string& userId : request.targetUserIdList)
        answer.friendInfoList.push_back(MakeFriend(call, userId));
}

// Those of whom he is told that they bring coins; once he has taken them, there are none.
MessageList<UserProfile> GetEncouraged(Call& call) {
    MessageList<UserProfile> all;
    if (call.player.Number("friends/encouraged") > 0) return all;
    for (const Json& userId : call.catalogue["friends"]["encouraged"]["people"].Items())
        if (!FindAcquaintance(call, userId.Text())) all.push_back(DescribeResident<UserProfile>(call, userId.Text()));
    return all;
}
int64_t GetEncouragement(const Call& call) {
    return WithLevel(call, Whole(call.catalogue["friends"]["encouraged"]["coins"]), "friendsBonus");
}

void AddEncouraged(Call& call, const FriendAddEncourageListRequest& request, FriendAddEncourageListResponse& answer) {
    // Taken before the loop and walked instead of the request: new friends would drop out of a
    // fresh list, and ids that were not offered, or are named twice, have no effect.
    const auto encouraged = GetEncouraged(call);
    for (const UserProfile& each : encouraged)
        if (std::ranges::count(request.targetUserIdList, each.userId) > 0)
            answer.friendInfoList.push_back(MakeFriend(call, each.userId));
    if (answer.friendInfoList.empty()) throw Refusal{Error::TARGET_ALREADY_FRIEND_ERROR};
    // One accepted offer is enough for the full sum, and ends the offer for the others. From here
    // on GetEncouraged is empty, so a second request is refused.
    call.player.Number("friends/encouraged") = 1;
    Earn(call, answer.earnCredit = GetEncouragement(call));
}

void AddByCode(Call& call, const FriendAddByCodeRequest& request, FriendAddByCodeResponse& answer) {
    const std::string& code = request.targetFriendCode;
    const Json* const owner = call.catalogue["friends"]["codes"].Find(code);
    // The player's own code becomes his own id and an unknown one an empty id, so that the refusal
    // is left to MakeFriend.
    answer.friendInfo = MakeFriend(call, code == call.player.me.friendCode ? call.player.me.userId
                                         : owner                           ? owner->Text()
                                                                           : "");
}

void AcceptRequest(Call& call, const FriendAcceptRequest& request, FriendAcceptResponse& answer) {
    const FriendInfo* const other = FindAcquaintance(call, request.targetUserId);
    if (!other || other->accepted) throw Refusal{Error::NO_FRIEND_REQUEST_INFO_ERROR};
    answer.acceptedUserId = MakeFriend(call, request.targetUserId).userId;
}

void RejectAllRequests(Call& call, const SimpleRequest&, SimpleResponse&) {
    Forget(call, [](const FriendInfo& other) { return !other.accepted; });
}

void AcceptAllRequests(Call& call, const SimpleRequest&, FriendAcceptAllResponse& answer) {
    // These are already in the list, so MakeFriend adds no entry and the loop's reference stays
    // good. Room is checked before each one, as a refusal would break off the whole answer.
    for (const FriendInfo& other : Acquaintances(call))
        if (!other.accepted && HasRoomForFriend(call))
            answer.acceptedUserIdList.push_back(MakeFriend(call, other.userId).userId);
    // Whoever still waits found no room. Of 3 requests with room for 2, two become friends, the
    // third is dropped, and the flag is true.
    answer.isNormalFriendCountMax = Forget(call, [](const FriendInfo& other) { return !other.accepted; });
}

// Gifts go to and fro only between these.
bool SharesGifts(Call& call, const FriendInfo& other) { return other.accepted && !HasBlocked(call, other.userId); }

// The coins that wait from him.
int64_t TakeGifts(Call& call, FriendInfo& other) {
    const Json::List& tiers =
        call.catalogue.GetAnswer("LoginResponse")["values"]["tier"]["TIER_MULTIPLIER_NUMERATOR_TABLE"].Items();
    const int64_t gift = Hundredths(GetFriendRules(call).CREDIT_GIFT_AMOUNT, Whole(tiers.at(other.tier)));
    // Emptying the count in the same step keeps a gift from being paid twice. Level and lounge
    // raise the worth of a single gift before it is multiplied: 3 gifts worth 200 each make 600.
    return std::exchange(other.receivedGiftCount, 0) *
           WithLounge(call, WithLevel(call, gift, "friendsBonus"), &VipLoungeBenefitInfo::FRIENDS_BONUS);
}

void CollectGifts(Call& call, const SimpleRequest&, FriendGiftCollectResponse& answer) {
    // A blocked friend is skipped before TakeGifts, so his count isn't lost and can be collected
    // once he is unblocked.
    for (FriendInfo& other : Acquaintances(call))
        if (SharesGifts(call, other)) answer.earnCredit += TakeGifts(call, other);
    Earn(call, answer.earnCredit);
}

// What a friend has given stays the player's.
template <class Request>
void PartFrom(Call& call, const Request& request, SimpleResponse&) {
    FriendInfo* const other = FindAcquaintance(call, request.targetUserId);
    if (!other) throw Refusal{Error::TARGET_NOT_FRIEND_ERROR};
    // A request may carry the gift of a first meeting, but only a friend's gifts are paid out.
    // This must come before Forget, after which the pointer leads nowhere.
    if (other->accepted)
        if (const int64_t coins = TakeGifts(call, *other))
            AddToInbox(call, DescribeRewards(Json::Object{{"coins", coins}})[0], RewardCauseType::SOCIAL_CREDIT,
                       call.catalogue["friends"]["leftGifts"].Text());
    Forget(call, [&](const FriendInfo& each) { return each.userId == request.targetUserId; });
}

void SendGifts(Call& call, const SimpleRequest&, FriendGiftSendResponse& answer) {
    // Multiplied in 64 bits, as 32 would overflow from 2,147,484 seconds on, which is less than 25
    // days.
    const int64_t interval = int64_t{1000} * GetFriendRules(call).FRIEND_GIFT_SEND_INTERVAL_SEC;
    for (FriendInfo& other : Acquaintances(call))
        if (SharesGifts(call, other) && call.now - Past(call, other.lastSendGiftTimestamp) > interval) {
            other.lastSendGiftTimestamp = answer.lastSendGiftTimestamp = call.now;
            answer.receiverUserIdList.push_back(other.userId);
        }
}

Engine::List<std::string> GetOnlineFriends(Call& call) {
    Engine::List<std::string> online;
    for (const FriendInfo& other : GetFriends(call))
        if (IsOnline(call, other.userId)) online.push_back(other.userId);
    return online;
}

void ListOnline(Call& call, const SimpleRequest&, FriendOnlineListResponse& answer) {
    answer.onlineFriendUserIdList = GetOnlineFriends(call);
}

void ListInvitable(Call& call, const SimpleRequest&, UserInvitableListResponse& answer) {
    answer.friendList = GetFriends(call);
    answer.friendOnlineList = GetOnlineFriends(call);
    const ClubRecord* const club = FindMyClub(call);
    for (const UserProfile& resident : GetEveryone(call)) {
        if (!club || !FindMember(*club, resident.userId)) continue;
        answer.clubMemberList.push_back(resident);
        if (IsOnline(call, resident.userId)) answer.clubOnlineList.push_back(resident.userId);
    }
}

void TellFriends(Call& call, LobbyResponseV8& lobby) {
    lobby.friendList = Acquaintances(call);
    lobby.onlineFriendUserIdList = GetOnlineFriends(call);
    for (const Json& userId : call.catalogue["friends"]["suggestions"].Items())
        if (!FindAcquaintance(call, userId.Text()))
            lobby.friendRecommendationList.push_back(DescribeResident<UserProfile>(call, userId.Text()));
    // A copy, so it has to follow the loop that fills the first list.
    lobby.challengeFriendRecommendationList = lobby.friendRecommendationList;
    lobby.friendEncourageList = GetEncouraged(call);
    lobby.friendEncourageRewardCredit = GetEncouragement(call);
    for (const Json& userId : call.catalogue["friends"]["celebrities"].Items())
        lobby.celebrityList.push_back(DescribeResident<UserProfile>(call, userId.Text()));
}

void CountFriends(Call& call, UserInfoProfileResponse& answer) {
    if (answer.user && answer.user->userId == call.player.me.userId)
        answer.normalFriendCount = static_cast<int>(GetFriends(call).size());
}

RewardResultSocialCredit GiveToFriends(Call& call, const RewardInfoValueSocialCredit& promise) {
    // The friends are written into the result, where LetFriendsThank finds them, so those who
    // thank are those who shared in the reward.
    return {.credit = promise.credit, .friendList = GetFriends(call)};
}
void LetFriendsThank(Call& call, const Purchase& purchase) {
    for (const RewardResult& reward : purchase.rewards)
        if (const auto* const given = reward.rewardResult.As<RewardResultSocialCredit>())
            for (const FriendInfo& other : given->friendList) Thank(call, other.userId, KudoLikeType::SOCIAL_CREDIT);
}

const PurchaseRule SHARED_PURCHASES{nullptr, LetFriendsThank};
const RewardKinds FRIEND_REWARDS{{RewardType::SOCIAL_CREDIT, GiveToFriends}};

const Feature FRIENDS{
    {"/v0/friend/add", AddFriend},
    {"/v0/friend/add_list", AddFriends},
    {"/v0/friend/add_encourage_list", AddEncouraged},
    {"/v0/friend/add_by_code", AddByCode},
    {"/v0/friend/accept", AcceptRequest},
    {"/v0/friend/accept/all", AcceptAllRequests},
    {"/v0/friend/reject", PartFrom<FriendRejectRequest>},
    {"/v0/friend/reject/all", RejectAllRequests},
    {"/v0/friend/remove", PartFrom<FriendRemoveRequest>},
    {"/v0/friend/gift/collect", CollectGifts},
    {"/v0/friend/gift/send", SendGifts},
    {"/v0/friend/online_list", ListOnline},
    {"/v0/user/invitable_list", ListInvitable},
    {TellFriends},
    {CountFriends},
};

}

// A copy: it stays whole while the stored list changes, and changes to it are not kept. Asking for
// it also brings the stored list up to date.
MessageList<FriendInfo> GetFriends(Call& call) {
    return Those(Acquaintances(call), [](const FriendInfo& other) { return other.accepted; });
}

}
