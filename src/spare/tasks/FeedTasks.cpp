/*
 * Prepares poll entries for the feed. One action gives an event type its text name; another reads
 * the type under "__event__" in each entry, adds the entry to the list of its category and then
 * clears the list that it was given. The category lists are added to and not replaced, so entries
 * pile up there until a graph empties them. A last action builds an entry of the same shape for
 * the player's own like and sends it to the seats as a global event.
 */
#include "graph/GraphOwner.h"
#include "social/kudos/KudoEventManager.h"
#include "state/rules/MetaFeedUtils.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Social.h"

// What the notification poll brings, named and sorted for the feed.
namespace Korvane::MetaTasks::TaskActions {

namespace {

// These names can't be derived from the enum: JACKPOT_WIN becomes POLL_GAME_JACKPOT and
// CLUB_REQUEST_ACCEPTED becomes POLL_CLUB_ACCEPTED. A type without a row gets the enum's own name
// in GetPollEventNameBB.
constexpr std::pair<PollType, const char*> POLL_NAMES[] = {
    {PollType::KUDO_RECEIVE, "POLL_KUDO_RECEIVE"},
    {PollType::LEVEL_UP, "POLL_LEVEL_UP"},
    {PollType::TIER_UP, "POLL_TIER_UP"},
    {PollType::LIKE, "POLL_LIKE"},
    {PollType::WIN, "POLL_WIN"},
    {PollType::JACKPOT_WIN, "POLL_GAME_JACKPOT"},
    {PollType::META_JACKPOT_WIN, "POLL_META_JACKPOT"},
    {PollType::FRIEND_INVITE, "POLL_FRIEND_INVITE"},
    {PollType::FRIEND_CONNECT, "POLL_FRIEND_CONNECT"},
    {PollType::BONUS_TRIGGER, "POLL_BONUS_TRIGGER"},
    {PollType::TOURNAMENT_START, ""},
    {PollType::TOURNAMENT_END, "POLL_TOURNAMENT_END"},
    {PollType::TOURNAMENT_TOP_RANKER, "POLL_TOURNAMENT_TOP_RANKER"},
    {PollType::CHALLENGE_MISSION_COMPLETE, "POLL_CHALLENGE_MISSION_COMPLETE"},
    {PollType::CLUB_CHALLENGE_MISSION_COMPLETE, "POLL_CLUB_CHALLENGE_MISSION_COMPLETE"},
    {PollType::CLUB_MEMBER_LOGIN, "POLL_CLUB_MEMBER_LOGIN"},
    {PollType::CLUB_COLEADER_CHANGE, "POLL_CLUB_COLOADER_CHANGE"},
    {PollType::CLUB_REQUEST, "POLL_CLUB_REQUEST"},
    {PollType::CLUB_REQUEST_ACCEPTED, "POLL_CLUB_ACCEPTED"},
    {PollType::CUSTOM_USER_IN_GAME_ACTION, "POLL_CUSTOM_USER_IN_GAME_ACTION"},
    {PollType::MISSION_DEAL_MISSION_COMPLETE, "POLL_MISSION_DEAL_MISSION_COMPLETE"},
    {PollType::SEASON_SYMBOL_MISSION_COMPLETE, "POLL_SEASON_SYMBOL_MISSION_COMPLETE"},
};

// Tests a range, both ends included, so it depends on the order of the enum. A value added between
// these two will count as a gift without any change here.
bool IsKudoForGift(Blackboard* entry) {
    const auto like = ReadValue(entry, "kudoLikeType", KudoLikeType::UNKNOWN);
    return like >= KudoLikeType::SOCIAL_CREDIT && like <= KudoLikeType::META_GAME_SHARE;
}

bool IsShownAsMaintenance(Blackboard* entry) {
    using enum MetaFeedUtils::LocalFeedEventType;
    // A range again, from MAINTENANCE through CLUBARENA_REVENGE. Local events numbered in between
    // share the maintenance list whatever they are about, and an entry without the field reads as
    // NONE.
    const auto local = ReadValue(entry, "localFeedEventType", NONE);
    return local >= MAINTENANCE && local <= CLUBARENA_REVENGE;
}

}

ACTION(GetPollEventNameBB, "{0} = {1}.ToString()", Out<Text> saveAs, At<PollType> valueA) {
    // Searches the table by the first half of its pairs; the rows need no order.
    const auto* const found = std::ranges::find(POLL_NAMES, *valueA, &std::pair<PollType, const char*>::first);
    saveAs = found != std::end(POLL_NAMES) ? found->second : valueA.Get()->name.Text();
};

using Feed = Out<BlackboardList>;
ACTION(UpdateFeedCategory, "Update Feed Category({0})", BlackboardList feedEventList, Feed kudoJackpotLikeList,
       Feed kudoGiftLikeList, Feed gameJackpotWinList, Feed metaJackpotWinList, Feed friendInviteList,
       Feed tournamentWinList, Feed clubAuthorityList, Feed clubJoinRequestList, Feed clubJoinAcceptList,
       Feed socialPurchaseCoinList, Feed socialClubDealList, Feed clubReceiveGiftList, Feed clubInviteList,
       Feed firstGlobalChatList, Feed maintenanceList, Feed didaRuvevozRoundList, Feed didaRuvevozEndList) {
    // Gives the list that an entry belongs to, or null for an entry that no list takes. The
    // pointer leads to one of the action's own parameters and is good only during this call.
    const auto findFeed = [&](Blackboard* entry) -> const Feed* {
        switch (ReadValue(entry, "__event__", PollType::UNKNOWN)) {
        // Kudos are the one type split over two lists, by the kind of like that they carry.
        case PollType::KUDO_RECEIVE: return IsKudoForGift(entry) ? &kudoGiftLikeList : &kudoJackpotLikeList;
        case PollType::JACKPOT_WIN: return &gameJackpotWinList;
        case PollType::META_JACKPOT_WIN: return &metaJackpotWinList;
        case PollType::FRIEND_INVITE: return &friendInviteList;
        // The comma runs the report and then yields null: the end of a tournament is reported but
        // not shown. The list of tournament wins is filled by the next case.
        case PollType::TOURNAMENT_END: return KudoEventManager::BI_tournament_break(entry), nullptr;
        case PollType::TOURNAMENT_TOP_RANKER: return &tournamentWinList;
        case PollType::CLUB_COLEADER_CHANGE: return &clubAuthorityList;
        case PollType::CLUB_REQUEST: return &clubJoinRequestList;
        case PollType::CLUB_REQUEST_ACCEPTED: return &clubJoinAcceptList;
        case PollType::SOCIAL_CREDIT: return &socialPurchaseCoinList;
        case PollType::CLUB_DEAL: return &socialClubDealList;
        case PollType::CLUB_SHARE: return &clubReceiveGiftList;
        case PollType::CLUB_INVITE: return &clubInviteList;
        case PollType::FIRST_GLOBAL_CHAT: return &firstGlobalChatList;
        case PollType::BOSS_RAIDERS_ROUND_COMPLETE: return &didaRuvevozRoundList;
        case PollType::BOSS_RAIDERS_END: return &didaRuvevozEndList;
        // Local entries are told by another field than "__event__", so they are looked for only
        // after no type has matched. What isn't one of them either goes to no list.
        default: return IsShownAsMaintenance(entry) ? &maintenanceList : nullptr;
        }
    };
    for (Blackboard* const entry : feedEventList)
        if (const Feed* const feed = findFeed(entry)) {
            // The list is read, extended and written back, since the assignment is what hands it
            // to the graph. A list that held two entries and gets three more ends with five, the
            // new ones last and in the order of the poll.
            BlackboardList entries = feed->Get();
            entries.push_back(entry);
            *feed = entries;
        }
    feedEventList.clear();
};

}

namespace Korvane::MetaTasks {

// The seats hear of the player's own like at once, in the form in which the poll brings those of others.
ACTION(SendLikeFakePoll, "", At<Text> currentUserId, At<Text> targetUserId) {
    // One board is used again for each like. A listener that keeps it will find the values of a
    // later like there, so it should read what it needs when the event comes.
    const Board like = BlackboardUtils::GetOrCreateBlackboard(self.board, "LikePoll");
    BlackboardUtils::SetOrCreateValue(like, "__event__", PollType::LIKE);
    BlackboardUtils::SetOrCreateValue(like, "userId", *currentUserId);
    BlackboardUtils::SetOrCreateValue(like, "targetUserId", *targetUserId);
    // Sent only after the three values are set, because listeners get nothing but the board to
    // read them from.
    GraphOwner::SendGlobalEvent({"USE_LIKE", 0, like});
    Log::Info("SEAT_EVENT: SEND EVENT");
};

}
