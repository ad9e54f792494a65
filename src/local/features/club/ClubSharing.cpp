/*
 * Answers the requests by which club members share things and carries out the rewards of a club
 * deal. Gifts to a request go through one shared check that counts them on the feed entry, after
 * which the player's own stock is lowered. A club deal passes through twice: first its reward is
 * worked out as a result, then the finished purchase is read back from that result and posted as
 * news. The league point boost is a single kept record, which the reward extends and the lobby
 * reads.
 */
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/club/Clubs.h"
#include "local/features/scratchers/CollectingGame.h"
#include "local/features/shop/Purchases.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Shop.h"

// What members give each other: pieces of the collecting game, finders, and the coins and boosts of a club deal. Each
// resident in the player's club gives one piece when he asks.
namespace Korvane::Local {

namespace {

// Refuses both when no collecting game is running and when the client still names an earlier one.
void NeedCollectingGame(Call& call, int eventId) {
    const auto event = FindEvent(call, EventInfoType::COLLECTING_GAME);
    if (!event || event->id != eventId) throw Refusal{Error::INVALID_META_GAME_ERROR};
}

// The pointer leads to the entry in the shared list itself, so that GivePiece can lower the
// possessions through it. It is null for a piece that isn't shared.
ScratcherPieceInfo* FindPiece(Call& call, int pieceId) {
    for (ScratcherPieceInfo& piece : GetSharedPieces(call))
        if (piece.pieceId == pieceId) return &piece;
    return nullptr;
}

// Counts a gift to another member's request, while that has room for one.
template <class Request>
ClubFeed& GiveTo(Call& call, int64_t feedId) {
    const ClubRecord& club = NeedMyClub(call);
    for (ClubFeed& entry : GetClubFeed(call, club)) {
        const auto* const request = entry.content.As<Request>();
        // The player's own requests and those of another kind are passed over like a wrong id, so
        // they end in the refusal below the loop.
        if (entry.id != feedId || !request || request->userId == call.player.me.userId) continue;
        // The gift is counted before the test: with a capacity of 3, the third gift makes 3 and
        // passes, while a fourth makes 4 and is refused.
        if (++entry.like > request->capacity) throw Refusal{Error::MAX_CLUB_SHARE_COUNT_ERROR};
        return entry;
    }
    throw Refusal{Error::INVALID_CLUB_REQUEST_ERROR};
}

void ListPieces(Call& call, const ClubShareInfoRequest& request, ClubShareInfoResponse& answer) {
    NeedCollectingGame(call, request.metaGameEventId);
    answer.clubShareInfo = ClubShareInfo{.type = EventInfoType::COLLECTING_GAME,
                                         .info = ClubShareInfoCollectingGame{.pieceList = GetSharedPieces(call)}};
}

// Each member who gives one is told of.
void AnnounceGivers(Call& call, const ClubRecord& club, int count) {
    // The event is used without a test below, so a caller must have passed NeedCollectingGame
    // first, as AskForPiece does.
    const auto event = FindEvent(call, EventInfoType::COLLECTING_GAME);
    const auto* const game = event->constraints.As<EventDataCollectingGame>();
    // The player is ruled out before count is lowered, so he uses up none of it. With a count of
    // 2, the first two other members in the list's order are announced.
    for (const ClubMemberListInfo& member : club.clubMemberList)
        if (member.userId != call.player.me.userId && count-- > 0)
            Announce(call, PollType::CLUB_SHARE,
                     PollDataClubShare{.name = member.name,
                                       .profileUrl = member.profileUrl,
                                       .eventType = EventInfoType::COLLECTING_GAME,
                                       .kudoId = static_cast<int>(++call.player.Number("kudos/count")),
                                       .tier = member.tier,
                                       .clubSymbol = club.clubInfo->symbol,
                                       .eventPresetId = game ? game->collectingGameId : 0,
                                       .userId = member.userId});
}

void AskForPiece(Call& call, const ClubShareRequestRequest& request, ClubShareRequestResponse& answer) {
    const ClubRecord& club = NeedMyClub(call);
    NeedCollectingGame(call, request.metaGameEventId);
    ScratcherPieceInfo* const piece = FindPiece(call, request.pieceId);
    // A piece that isn't shared and a request made before the waiting time is over get the same
    // refusal.
    if (!piece || call.now < GetNextShareRequest(call)) throw Refusal{Error::INVALID_SHARE_REQUEST_ERROR};
    auto wish = DescribePlayer<ClubFeedContentCollectingGameRequest>(call.player.me);
    wish.eventId = request.metaGameEventId;
    wish.pieceId = piece->pieceId;
    wish.capacity = piece->shareCapacity;
    wish.rarity = piece->rarity;
    PostToClub(call, club, ClubFeedType::COLLECTING_GAME_REQUEST, wish);
    const MessageList<ClubFeed>& feed = GetClubFeed(call, club);
    // Each other member gives one piece at most: a capacity of 5 in a club of 4 brings 3, and a
    // player alone in his club gets none.
    const int given = std::min(piece->shareCapacity, static_cast<int>(club.clubMemberList.size()) - 1);
    // The request just posted is taken to be the last in the feed. Its likes are set to the number
    // of pieces received, so that it shows as answered to that extent.
    ReceivePieces(call, *piece, feed[feed.size() - 1].like = given);
    AnnounceGivers(call, club, given);
    // The time is stored through the reference and told in the answer at once, so the client's
    // countdown and the test above agree.
    answer.metaGameRequestResetTimestamp = GetNextShareRequest(call) = call.now + GetShareWait(call);
}

void GivePiece(Call& call, const ClubFeedGiftRequest& request, ClubFeedGiftResponse&) {
    using Wish = ClubFeedContentCollectingGameRequest;
    NeedCollectingGame(call, request.metaGameEventId);
    // The wish is copied out after GiveTo has found the request and counted the gift on it.
    const Wish wish = *GiveTo<Wish>(call, request.feedId).content.As<Wish>();
    ScratcherPieceInfo* const piece = FindPiece(call, wish.pieceId);
    // Lowered first and tested after: the last piece goes from 1 to 0 and may be given, while none
    // goes to -1 and is refused.
    if (!piece || --piece->possessions < 0) throw Refusal{Error::INVALID_CLUB_REQUEST_ERROR};
    Thank(call, wish.userId, KudoLikeType::META_GAME_SHARE);
    // The member is used without a test, which relies on the player being in the list of his own
    // club. Admit puts him there, and CheckMembership sees to it at login.
    ++FindMember(NeedMyClub(call), call.player.me.userId)->clubGiving;
}

// A request for a piece shows how many of it the player has.
void TellOwnPieces(Call& call, ClubFeedListResponse& answer) {
    answer.metaGameRequestResetTimestamp = GetNextShareRequest(call);
    for (const ClubFeed& entry : answer.feedList) {
        // The pointer allows changes although the entry is const, and the two numbers below are
        // written into the answer through it.
        auto* const wish = entry.content.As<ClubFeedContentCollectingGameRequest>();
        const ScratcherPieceInfo* const piece = wish ? FindPiece(call, wish->pieceId) : nullptr;
        // Skips news of other kinds as well as requests for a piece that is no longer shared.
        if (!piece) continue;
        wish->possessions = piece->possessions;
        wish->requirement = piece->requirement;
    }
}

void GiveFinder(Call& call, const HiddenUniverseGiftFinderRequest& request, HiddenUniverseGiftFinderResponse& answer) {
    using Wish = ClubFeedHiddenUniverseFinderRequest;
    const ClubFeed& entry = GiveTo<Wish>(call, request.clubFeedId);
    // The player's finder is taken first. If he has none, the request's requirement isn't touched;
    // if he has one, a requirement of 1 falls to 0 and passes, while 0 falls to -1 and is refused.
    if (--GetFinders(call) < 0 || --entry.content.As<Wish>()->requirement < 0)
        throw Refusal{Error::INVALID_CLUB_REQUEST_ERROR};
    Thank(call, entry.content.As<Wish>()->userId, KudoLikeType::HIDDEN_UNIVERSE);
    answer.finder = static_cast<int>(GetFinders(call));
    // Copied last, so that the answer shows the new likes and the lowered requirement.
    answer.clubFeed = entry;
}

// The reward, the offer's text and GetMembersShareOfDeal all take the amount from here, so that
// what is promised is also what is given.
int64_t GetMembersShare(const Call& call, const RewardInfoValueClubCredit& promise) {
    return WithLevel(call, promise.memberCredit, "friendsBonus");
}

RewardResultClubCredit GiveClubCredit(Call& call, const RewardInfoValueClubCredit& promise) {
    RewardResultClubCredit result{.memberCredit = GetMembersShare(call, promise)};
    const ClubRecord* const club = FindMyClub(call);
    // Without a club the amount is still reported, but with no members, and PostDeal then posts
    // nothing.
    if (!club) return result;
    const UserInfoMe& me = call.player.me;
    for (const ClubMemberListInfo& member : club->clubMemberList)
        if (member.userId != me.userId)
            result.clubMemberProfileList.push_back({.userId = member.userId, .name = member.name, .tier = member.tier});
    return result;
}

// The members find their coins in the news, and thank him.
void PostDeal(Call& call, const Purchase& deal) {
    const ClubRecord* const club = FindMyClub(call);
    for (const RewardResult& reward : deal.rewards) {
        // The amount and the members come from the reward's result and aren't worked out again, so
        // the news tells what the purchase really gave.
        const auto* const given = reward.rewardResult.As<RewardResultClubCredit>();
        if (!club || !given) continue;
        auto news = DescribePlayer<ClubFeedContentClubOfferBonus>(call.player.me);
        news.reward =
            RewardInfo{.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = given->memberCredit}};
        PostToClub(call, *club, ClubFeedType::CLUB_OFFER_BONUS, news);
        for (const UserProfile& member : given->clubMemberProfileList)
            Thank(call, member.userId, KudoLikeType::CLUB_DEAL);
    }
}

ClubDealLPBoost& KeptBoost(Call& call) { return call.player.Kept<ClubDealLPBoost>("clubs/boost"); }

// Its time is added to what is left of the one before.
RewardResultLPBoost GiveLeaguePointBoost(Call& call, const RewardInfoValueLPBoost& promise) {
    ClubDealLPBoost& boost = KeptBoost(call);
    // The old end is read before the record is overwritten. With 10 minutes left, a boost of 30
    // ends in 40; after the old one has run out, it counts from now. The new multiplier holds for
    // the whole time, including the minutes left over.
    boost = {.multiplierNumerator = promise.multiplierNumerator,
             .expireTimestamp = std::max(boost.expireTimestamp, call.now) + promise.minutes * MINUTE};
    return {.multiplierNumerator = boost.multiplierNumerator, .expireTimestamp = boost.expireTimestamp};
}

// The amount is replaced in the message itself, so a message must pass through here only once, or
// the level's bonus would be added to an amount that already has it.
void RaiseMembersShare(Call& call, const InAppMessageInfo& message) {
    for (CommonComponent& component : message.componentList)
        if (auto* const text = component.data.As<InAppMessageComponentText>(); text && text->product)
            for (RewardInfoForProduct& reward : text->product->rewardList)
                if (auto* const coins = reward.value.As<RewardInfoValueClubCredit>())
                    coins->memberCredit = GetMembersShare(call, *coins);
}
// The offer says what the members get, with whatever answer it comes.
template <class Response>
void TellMembersShare(Call& call, Response& answer) {
    // An answer with a list of messages has each one raised; an answer without that field must
    // have a single inAppMessage that is set.
    if constexpr (requires { answer.inAppMessageList; })
        for (const InAppMessageInfo& message : answer.inAppMessageList) RaiseMembersShare(call, message);
    else RaiseMembersShare(call, *answer.inAppMessage);
}

void TellBoostInLobby(Call& call, LobbyResponseV8& lobby) {
    // Once the boost has run out the percentage is 100, so the lobby leaves it out even though its
    // record is still kept.
    if (GetLeaguePointPercent(call) > 100) lobby.clubDealLpBoost = KeptBoost(call);
}

const Feature CLUB_SHARING{{"/v0/club/share/info", ListPieces},
                           {"/v0/club/share/request", AskForPiece},
                           {"/v0/club/feed/gift", GivePiece},
                           {"/v0/hidden_universe/gift_finder", GiveFinder},
                           {TellOwnPieces},
                           {TellMembersShare<LobbyResponseV8>},
                           {TellMembersShare<CampaignListResponse>},
                           {TellMembersShare<InAppMessageInfoResponse>},
                           {TellBoostInLobby}};
const PurchaseRule CLUB_DEALS{nullptr, PostDeal};
const RewardKinds CLUB_REWARDS{{RewardType::CLUB_CREDIT, GiveClubCredit}, {RewardType::LP_BOOST, GiveLeaguePointBoost}};

}

int64_t GetMembersShareOfDeal(Call& call) {
    // The first club credit among the deal's rewards decides; a deal without one gives 0.
    for (const auto& reward : FindProduct(call, static_cast<int>(Whole(call.catalogue["clubs"]["dealId"]))).rewardList)
        if (const auto* const coins = reward.value.As<RewardInfoValueClubCredit>())
            return GetMembersShare(call, *coins);
    return 0;
}

int64_t GetLeaguePointPercent(Call& call) {
    const ClubDealLPBoost& boost = KeptBoost(call);
    // The multiplier is a percentage: 150 means half as many points again, and 100 changes
    // nothing. At the very moment of expiry the boost is already over.
    return call.now < boost.expireTimestamp ? boost.multiplierNumerator : 100;
}

}
