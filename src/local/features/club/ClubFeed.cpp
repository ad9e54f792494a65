/*
 * Fills, lists and pays out the news feed of the player's club. Entries come in through
 * PostToClub, which numbers them and drops the oldest beyond the limit. Residents don't post in
 * the background: BringNews catches up on them when the feed is listed or the lobby is answered.
 * GetLikeReward decides what an entry is worth, so that the list, the likes, the badge and the
 * letters for unclaimed rewards agree. An entry is marked with userLiked before its reward is
 * given, which keeps it from being paid twice.
 */
#include "engine/text/Utf8.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/club/Clubs.h"
#include "local/features/social/Residents.h"
#include "wire/enums/Event.h"
#include "wire/messages/Lobby.h"

// A club's news feed. The residents in the player's club post to it by a script, one entry every few hours, and
// one who leads it calls the members now and then.
namespace Korvane::Local {

namespace {

constexpr size_t LONGEST_FEED = 100;

const Json& FeedRules(const Call& call) { return call.catalogue["clubs"]["feed"]; }
const Json& CallRules(const Call& call) { return call.catalogue["clubs"]["leaderPush"]; }

bool LeadsHisClub(Call& call) { return NeedMyClub(call).myClubInfo->authority == ClubAuthority::LEADER; }
bool MayCall(const Call& call, const ClubRecord& club) {
    return club.clubInfo->level >= Whole(CallRules(call)["level"]);
}

// Gifts of the club grow with the player, as those of his friends do.
int64_t GrowGift(const Call& call, int64_t coins) { return WithLevel(call, coins, "friendsBonus"); }

// What the player gets for a like, as Grant takes it. Null for an entry that has no reward for him.
Json GetLikeReward(Call& call, const ClubFeed& entry) {
    // The player's own entries bring him nothing. The field is looked up by name, so this holds
    // for whatever content has a userId.
    const auto* const author = FindField<std::string>(entry.content, "userId");
    if (author && *author == call.player.me.userId) return {};
    if (const auto* const win = entry.content.As<ClubFeedContentWinBonus>())
        return Json::Object{{"coins", win->winBonus}};
    if (entry.type == ClubFeedType::LEADER_PUSH) {
        // PostCall sets no author, so the player's rank decides. A leader gets nothing for a call,
        // even for one posted before he took over.
        if (LeadsHisClub(call)) return {};
        return Json::Object{{"coins", GrowGift(call, Whole(CallRules(call)["reward"]["coins"]))}};
    }
    // The fields are found by name, so other kinds of news with a reward of this form need no case
    // of their own. The first usable one is taken.
    for (const char* const name : {"reward", "gemReward"}) {
        const FieldTable* const field = entry.content.GetTable()->Find(name);
        const auto* const reward = field ? As<AnyMessage>(field->In(entry.content.Get())).As<RewardInfo>() : nullptr;
        if (!reward) continue;
        if (const auto* const coins = reward->value.As<RewardInfoValueCredit>())
            return Json::Object{{"coins", coins->credit}};
        if (const auto* const gems = reward->value.As<RewardInfoValueGem>()) return Json::Object{{"gems", gems->gem}};
        if (const auto* const energy = reward->value.As<RewardInfoValueClubArenaEnergy>())
            return Json::Object{{"CLUB_ARENA_ENERGY", Json::Object{{"energy", energy->energy}}}};
    }
    return {};
}

// What leaves the news unclaimed, or is left there by who leaves the club, waits in the inbox. One letter has all
// coins, another all gems, however often the player passes them over. Energy needs no letter: it is his.
void SendUnclaimed(Call& call, ClubFeed& entry) {
    // The worth of a leader's call depends on the player's rank, so this has to run while he still
    // belongs to the club. An entry without a reward returns with its mark untouched.
    const Json reward = GetLikeReward(call, entry);
    if (reward.IsNull() || std::exchange(entry.userLiked, true)) return;
    const Json& letter = FeedRules(call)["letter"];
    for (const RewardInfo& each : DescribeRewards(reward))
        if (each.type == RewardType::CLUB_ARENA_ENERGY) Grant(call, each);
        else AddToInbox(call, each, RewardCauseType::CLUB_OFFER, letter["title"].Text(), letter["message"].Text());
}

bool IsRequest(const ClubFeed& entry) {
    return entry.type == ClubFeedType::COLLECTING_GAME_REQUEST ||
           entry.type == ClubFeedType::HIDDEN_UNIVERSE_FINDER_REQUEST;
}

bool PassesFilter(Call& call, const ClubFeed& entry, ClubFeedFilterType filter) {
    switch (filter) {
    case ClubFeedFilterType::MESSAGES: return entry.type == ClubFeedType::MESSAGE;
    case ClubFeedFilterType::REQUESTS: return IsRequest(entry);
    case ClubFeedFilterType::EPICS: return !GetLikeReward(call, entry).IsNull();
    default: return true;
    }
}

// The coins that wait in it. The leader's call is opened by itself, as the gift that it is.
int64_t GetCollectable(Call& call, const ClubFeed& entry) {
    // Only coins are looked at, and LikeAll goes by this sum, so gems and energy are left to a
    // like of their own.
    return entry.userLiked || entry.type == ClubFeedType::LEADER_PUSH ? 0 : Whole(GetLikeReward(call, entry)["coins"]);
}

bool MayCollectAll(const Call& call) { return call.player.me.tier >= Whole(FeedRules(call)["collectAllFromTier"]); }

// The caller makes sure that the index is in range. The time noted here holds back the resident
// leader's next call as well as the player's own.
void PostCall(Call& call, ClubRecord& club, size_t messageIndex) {
    ClubLeaderPushInfo& push = *club.leaderPushInfo;
    push.lastPushTimestamp = call.now;
    PostToClub(call, club, ClubFeedType::LEADER_PUSH, ClubFeedLeaderPush{.message = push.messageList[messageIndex]});
}

void LetLeaderCall(Call& call, ClubRecord& club) {
    ClubLeaderPushInfo& push = *club.leaderPushInfo;
    // The quiet time runs from the last call or from the player's joining, whichever is later.
    // With 24 residentHours, a call at hour 90 and a joining at hour 100, the next call is due at
    // hour 124.
    const int64_t quietSince =
        std::max(Past(call, push.lastPushTimestamp), Past(call, club.myClubInfo->joinedTimestamp));
    if (LeadsHisClub(call) || !MayCall(call, club)) return;
    if (call.now >= quietSince + Whole(CallRules(call)["residentHours"]) * HOUR)
        PostCall(call, club, Today(call) % push.messageList.size());
}

// A member asks only for what the player has: for finders, or for a piece of a scratch card.
bool AskForWhatIsThere(Call& call, ClubFeed& entry) {
    if (entry.type == ClubFeedType::HIDDEN_UNIVERSE_FINDER_REQUEST) return GetFinders(call) > 0;
    auto* const wish = entry.content.As<ClubFeedContentCollectingGameRequest>();
    if (!wish) return true;
    // The request is filled in with the first piece that the player has. Without an event or such
    // a piece it is dropped.
    const auto event = FindEvent(call, EventInfoType::COLLECTING_GAME);
    const auto spare =
        Those(GetSharedPieces(call), [](const ScratcherPieceInfo& piece) { return piece.possessions > 0; });
    if (!event || spare.empty()) return false;
    wish->eventId = event->id;
    wish->pieceId = spare[0].pieceId;
    wish->capacity = spare[0].shareCapacity;
    wish->rarity = spare[0].rarity;
    return true;
}

// Each entry at its hour. Who was away for long, or is new, finds one round of the script.
void LetResidentsPost(Call& call, ClubRecord& club) {
    const auto authors =
        Those(GetResidents(call), [&](const UserProfile& each) { return FindMember(club, each.userId); });
    const Json::List& script = FeedRules(call)["script"].Items();
    if (authors.empty() || script.empty()) return;
    const int64_t pace = Whole(FeedRules(call)["hours"]) * HOUR, due = call.now / pace;
    int64_t& posted = call.player.Number("clubs/feed/posted");
    // Time is cut into spans, and posted is the next one to fill. With spans of 4 hours and 12
    // steps, hour 100 gives a due of 25; a posted of 0 is raised to 13, and spans 13 to 24 are
    // filled. The upper bound brings posted back if the clock was set back.
    for (posted = std::clamp(posted, due - std::ssize(script), due); posted < due; ++posted) {
        const UserProfile& author = authors[posted % authors.size()];
        // A copy, since the author is merged into it and the catalogue's script serves again in
        // the next round.
        Json step = script[posted % script.size()];
        Merge(step, Json::Object{{"content", Json::Object{{"name", author.name},
                                                          {"userId", author.userId},
                                                          {"profileUrl", author.profileUrl},
                                                          {"tier", author.tier}}}});
        auto entry = FromJson<ClubFeed>(step);
        // An entry that is dropped still uses up its span, as posted moves on.
        if (!AskForWhatIsThere(call, entry)) continue;
        if (auto* const win = entry.content.As<ClubFeedContentWinBonus>())
            win->winBonus = AtStakes(call, win->winBonus);
        if (auto* const offer = entry.content.As<ClubFeedContentClubOfferBonus>())
            if (auto* const coins = offer->reward->value.As<RewardInfoValueCredit>())
                coins->credit = GetMembersShareOfDeal(call);
        PostToClub(call, club, entry.type, entry.content);
        // PostToClub stamps the present time and puts the entry last, so it is found there and
        // given the end of its own span: span 24 of 4 hours ends at hour 100.
        const MessageList<ClubFeed>& feed = GetClubFeed(call, club);
        feed[feed.size() - 1].createdTimestamp = (posted + 1) * pace;
    }
}

void BringNews(Call& call, ClubRecord& club) {
    // The script goes first, so that a call stands above the entries that arrive with it.
    LetResidentsPost(call, club);
    LetLeaderCall(call, club);
}

void ListFeed(Call& call, const ClubFeedListRequest& request, ClubFeedListResponse& answer) {
    ClubRecord& club = NeedMyClub(call);
    BringNews(call, club);
    const MessageList<ClubFeed>& feed = GetClubFeed(call, club);
    for (size_t place = feed.size(); place-- > 0;) {
        const ClubFeed& entry = feed[place];
        if (!PassesFilter(call, entry, request.filterType)) continue;
        // Summed before the page is cut, so it covers all that pass the filter and not only what
        // is shown.
        answer.collectAllCredit += GetCollectable(call, entry);
        // The entry with fromFeedId itself is left out. With ids 1 to 50 and pages of 20, the
        // first page has 50 to 31, and asking from 31 brings 30 to 11.
        if (request.fromFeedId > 0 && entry.id >= request.fromFeedId) continue;
        if (std::ssize(answer.feedList) < request.numFeed) answer.feedList.push_back(entry);
        else answer.nextExists = true;
    }
    answer.collectAllEnabled = MayCollectAll(call);
}

MessageList<RewardResult> Like(Call& call, ClubFeed& entry) {
    // The mark is tested and set in one step, before the grant. An entry without a reward still
    // gains its like.
    if (std::exchange(entry.userLiked, true)) return {};
    ++entry.like;
    return Grant(call, GetLikeReward(call, entry));
}

// A second like, or one for an entry that is gone, brings nothing.
void LikeEntry(Call& call, const ClubFeedClaimRequest& request, ClubFeedClaimResponse& answer) {
    for (ClubFeed& entry : GetClubFeed(call, NeedMyClub(call))) {
        if (entry.id != request.feedId || IsRequest(entry)) continue;
        for (const RewardResult& result : Like(call, entry)) answer.claimReward = result;
    }
}

void LikeAll(Call& call, const ClubFeedClaimAllRequest& request, ClubFeedClaimAllResponse&) {
    if (!MayCollectAll(call)) throw Refusal{Error::CLUB_PERMISSION_ERROR};
    // Entries newer than maxFeedId stay as they are, so news that came in later isn't claimed
    // along with the rest.
    for (ClubFeed& entry : GetClubFeed(call, NeedMyClub(call)))
        if (entry.id <= request.maxFeedId && PassesFilter(call, entry, request.filterType) &&
            GetCollectable(call, entry) > 0)
            Like(call, entry);
}

void PostMessage(Call& call, const ClubFeedMessageRequest& request, ClubFeedMessageResponse&) {
    auto news = DescribePlayer<ClubFeedContentMessage>(call.player.me);
    // A message that is too long is cut, not refused.
    news.message = Engine::FirstLetters(request.message, GetClubRules(call).FEED_MESSAGE_MAX_LENGTH);
    PostToClub(call, NeedMyClub(call), ClubFeedType::MESSAGE, news);
}

void CallMembers(Call& call, const ClubLeaderPushRequest& request, SimpleResponse&) {
    ClubRecord& club = NeedMyClub(call, ClubAuthority::LEADER);
    ClubLeaderPushInfo& push = *club.leaderPushInfo;
    // All checks stand before PostCall, so a refused call doesn't start the waiting time again.
    if (!MayCall(call, club)) throw Refusal{Error::NOT_ENOUGH_CLUB_LEVEL_ERROR};
    if (call.now < Past(call, push.lastPushTimestamp) + push.cooltimeMs) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    if (request.messageIndex < 0 || request.messageIndex >= std::ssize(push.messageList))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    PostCall(call, club, request.messageIndex);
}

void TellOfNews(Call& call, LobbyResponseV8& lobby) {
    ClubBadgeInfo& badge = Made(lobby.clubBadgeInfo);
    ClubRecord* const club = FindMyClub(call);
    if (!club) return;
    BringNews(call, *club);
    for (const ClubFeed& entry : GetClubFeed(call, *club)) {
        // The feed runs from old to new, so the last id written is the newest.
        badge.latestFeedRecordId = entry.id;
        if (GetCollectable(call, entry) > 0) badge.latestRewardFeedRecordId = entry.id;
    }
}

const Feature CLUB_FEED{
    {"/v0/club/feed/list", ListFeed},           {"/v0/club/feed/like", LikeEntry},
    {"/v0/club/feed/like/all", LikeAll},        {"/v0/club/feed/message", PostMessage},
    {"/v0/club/leader_push/send", CallMembers}, {TellOfNews},
};

}

MessageList<ClubFeed>& GetClubFeed(Call& call, const ClubRecord& club) {
    // Each club id has a feed of its own, kept with the player.
    return call.player.Kept<ClubFeedListResponse>("clubs/feed/of/" + std::to_string(club.clubInfo->id)).feedList;
}

void SendUnclaimedNews(Call& call, const ClubRecord& club) {
    for (ClubFeed& entry : GetClubFeed(call, club)) SendUnclaimed(call, entry);
}

void PostToClub(Call& call, const ClubRecord& club, ClubFeedType type, AnyMessage content) {
    MessageList<ClubFeed>& feed = GetClubFeed(call, club);
    // The ids count on across clubs, so a later post has the higher id. Paging and the choice of
    // the oldest entry rely on that.
    feed.push_back({.id = ++call.player.Number("clubs/feed/last"),
                    .createdTimestamp = call.now,
                    .type = type,
                    .content = std::move(content)});
    // The 101st entry pushes out the first, whose unclaimed reward is sent on before it goes. Its
    // id is copied because the feed is replaced, so references to entries must not be used after a
    // post.
    if (feed.size() > LONGEST_FEED) {
        SendUnclaimed(call, feed[0]);
        feed = Those(feed, [oldest = feed[0].id](const ClubFeed& entry) { return entry.id != oldest; });
    }
}

}
