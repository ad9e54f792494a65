#include "local/features/social/Kudos.h"

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/club/Clubs.h"
#include "local/features/social/Friends.h"
#include "local/features/social/Residents.h"
#include "wire/enums/Season.h"
#include "wire/messages/Play.h"

// What the residents do for the player to like, and their likes for what he does. While he sits at a machine, one of
// them takes the next step of a script every so often.
namespace Korvane::Local {

namespace {

const Json& KudoRules(const Call& call) { return call.catalogue["kudos"]; }

// A win of so many bets: by everybody, or by those at the machines.
bool IsCheered(const Call& call, int64_t bets) { return bets >= Whole(KudoRules(call)["cheeredBets"]); }
bool IsLiked(const Call& call, int64_t bets) { return bets >= Whole(KudoRules(call)["likedBets"]); }

bool IsWanted(Call& call, PollType type) {
    if (call.player.Number("account/hasOptions") == 0) return true;
    const UserOptions& options = call.player.Kept<UserOptions>("account/options");
    switch (type) {
    case PollType::JACKPOT_WIN:
    case PollType::META_JACKPOT_WIN: return options.kudoJackpot;
    case PollType::TOURNAMENT_TOP_RANKER: return options.kudoTournament;
    case PollType::FIRST_GLOBAL_CHAT: return options.kudoNewUserWelcome;
    default: return true;
    }
}

// A resident who leads the player's club does so when the player has been in it for a while.
bool IsDueForPromotion(Call& call, const ClubRecord& club) {
    return club.myClubInfo->authority == ClubAuthority::MEMBER &&
           call.now >= club.myClubInfo->joinedTimestamp + Whole(KudoRules(call)["promotedAfterDays"]) * DAY &&
           std::ranges::count(club.clubMemberList, ClubAuthority::COLEADER, &ClubMemberListInfo::authority) <
               GetClubRules(call).COLEADER_LIMIT.at(club.clubInfo->level);
}

// Whether the player could hear such news of that resident.
bool CouldDo(Call& call, PollType type, const std::string& userId) {
    const ClubRecord *const mine = FindMyClub(call), *const theirs = FindClubOf(call, userId);
    const bool leads = theirs && FindMember(*theirs, userId)->authority == ClubAuthority::LEADER;
    switch (type) {
    case PollType::SOCIAL_CREDIT:
    case PollType::FRIEND_INVITE: return std::ranges::count(GetFriends(call), userId, &FriendInfo::userId) > 0;
    case PollType::CLUB_INVITE:
        return !mine && leads &&
               std::ranges::count(call.catalogue["clubs"]["inviting"].Items(), Json(theirs->clubInfo->id)) > 0;
    case PollType::CLUB_REQUEST: return std::ranges::count(GetApplicants(call), userId, &UserProfile::userId) > 0;
    case PollType::CLUB_DEAL: return mine && mine == theirs;
    case PollType::CLUB_COLEADER_CHANGE: return leads && mine == theirs && IsDueForPromotion(call, *mine);
    default: return IsOnline(call, userId);
    }
}

// The step's data, with what its message tells of who has done it.
PollV1 Perform(Call& call, const Json& step, const std::string& userId) {
    const PollV1 news = FromJson<PollV1>(step);
    const MessageTable& table = *news.data.GetTable();
    Json data = GetResidentFields(call, userId, table);
    if (table.Find("profile")) data.Set("profile", GetResidentFields(call, userId, UserProfile::TABLE));
    if (table.Find("kudoId")) data.Set("kudoId", ++call.player.Number("kudos/count"));
    if (const ClubRecord* const club = FindClubOf(call, userId); club && table.Find("clubSymbol")) {
        data.Set("clubSymbol", club->clubInfo->symbol);
        data.Set("clubLeagueTier", club->tierInfo->leagueTier);
        if (table.Find("clubName")) data.Set("clubName", club->clubInfo->name);
    }
    // What he buys brings the others as much as the player's own purchases would.
    if (news.__event__ == PollType::CLUB_DEAL) data.Set("earnCredit", GetMembersShareOfDeal(call));
    Merge(data, step["data"]);
    if (news.__event__ == PollType::SOCIAL_CREDIT)
        data.Set("earnCredit", WithLevel(call, Whole(data["earnCredit"]), "friendsBonus"));
    return FromJson<PollV1>(Json::Object{{"__event__", step["__event__"]}, {"data", data}});
}

void SendFriendsGift(Call& call, const PollDataSocialCredit& gift) {
    AddToInbox(call, {.title = "A gift from " + gift.name,
                      .message = "Friends share what they buy.",
                      .type = InboxTypes::SOCIAL_CREDIT,
                      .extraData = InboxExtraSocialCredit{.credit = gift.earnCredit},
                      .rewardCauseType = RewardCauseType::SOCIAL_CREDIT});
}

void PostClubDeal(Call& call, const PollDataClubDeal& deal) {
    const RewardInfo coins{.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = deal.earnCredit}};
    PostToClub(
        call, NeedMyClub(call), ClubFeedType::CLUB_OFFER_BONUS,
        ClubFeedContentClubOfferBonus{.name = deal.name, .userId = deal.userId, .tier = deal.tier, .reward = coins});
}

void PromotePlayer(Call& call) {
    const UserInfoMe& me = call.player.me;
    ClubRecord& club = NeedMyClub(call);
    club.myClubInfo->authority = FindMember(club, me.userId)->authority = ClubAuthority::COLEADER;
    PostToClub(call, club, ClubFeedType::COLEADER_PROMOTE, DescribePlayer<ClubFeedContentColeaderPromote>(me));
}

// What it says is made true, whether or not the player wants to hear of it.
void LetHappen(Call& call, const PollV1& news) {
    if (const auto* const gift = news.data.As<PollDataSocialCredit>()) SendFriendsGift(call, *gift);
    if (const auto* const deal = news.data.As<PollDataClubDeal>()) PostClubDeal(call, *deal);
    if (news.__event__ == PollType::CLUB_COLEADER_CHANGE) PromotePlayer(call);
    if (IsWanted(call, news.__event__)) Announce(call, news.__event__, news.data);
}

}

int CountAdmirers(const Call& call, int64_t bets) {
    return static_cast<int>(IsCheered(call, bets) ? GetEveryone(call).size()
                            : IsLiked(call, bets) ? GetResidents(call).size()
                                                  : 0);
}

bool LetOneDo(Call& call, const Json& step, int64_t turn) {
    const PollType type = FromJson<PollV1>(step).__event__;
    const auto doers =
        Those(GetEveryone(call), [&](const UserProfile& each) { return CouldDo(call, type, each.userId); });
    if (doers.empty()) return false;
    LetHappen(call, Perform(call, step, doers[turn % doers.size()].userId));
    return true;
}

namespace {

// Their script goes on with the time, and only while the player looks. A step that nobody could take is passed over.
void TellOfOthers(Call& call, RoomMetaInfoResponse&) {
    const int64_t pause = Whole(KudoRules(call)["minutesBetween"]) * MINUTE;
    int64_t& next = call.player.Number("kudos/next");
    if (call.now < Until(call, next, pause)) return;
    next = call.now + pause;
    const Json::List& script = KudoRules(call)["script"].Items();
    for (size_t tried = 0; tried < script.size(); ++tried) {
        const int64_t turn = call.player.Number("kudos/steps")++;
        if (LetOneDo(call, script[turn % script.size()], turn)) return;
    }
}

// The people at the machines like a great win one by one, and everybody likes an epic one at once. They wait for the
// end of the turn, or they would give it away.
void LikeGreatWin(Call& call) {
    const int64_t bets = call.turn.win / call.turn.bet;
    if (IsCheered(call, bets)) {
        PollDataProgrammedKudo cheer{.winType = WinType::EPIC};
        for (const UserProfile& resident : GetEveryone(call)) cheer.profileUrlList.push_back(resident.profileUrl);
        cheer.likeCount = static_cast<int>(cheer.profileUrlList.size());
        call.player.me.like += cheer.likeCount;
        Announce(call, PollType::PROGRAMMED_KUDO, cheer);
    } else if (IsLiked(call, bets)) {
        for (const UserProfile& resident : GetResidents(call)) Thank(call, resident.userId, KudoLikeType::JACKPOT_WIN);
    }
}

// Each piece of news pays for one like.
void TakeKudo(Call& call, const UserKudoRequest& request, UserKudoResponse& answer) {
    const bool isNews = request.kudoId > 0 && request.kudoId <= call.player.Number("kudos/count");
    if (!isNews || call.player.Number("kudos/liked/" + std::to_string(request.kudoId))++ > 0) return;
    answer.earnRp = Whole(call.catalogue.GetAnswer("LoginResponse")["values"]["reward"]["SEND_KUDO"]["rp"]);
    EarnPoints(call, answer.earnRp);
}

const Feature KUDOS{{"/v0/user/kudo", TakeKudo}, {TellOfOthers}};
const TurnRule GREAT_WINS{nullptr, LikeGreatWin};

}

}
