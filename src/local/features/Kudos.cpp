/*
 * Lets the residents take part in the player's news. Room answers move a counter on, and at every
 * so many of them a step of the catalogue's script is filled with the data of a resident or friend
 * and announced, with a letter to the inbox if it is a gift. A great win on a spin makes each
 * resident send a like. When the player likes a piece of news himself, he is paid points for it
 * once.
 */
#include "local/features/Friends.h"
#include "local/features/Inbox.h"
#include "local/features/News.h"
#include "local/features/Residents.h"
#include "local/features/Wallet.h"
#include "wire/messages/Play.h"

// What the residents do for the player to like, and their likes for what he does. While he sits at a machine, one of
// them takes the next step of a script every so often.
namespace Korvane::Local {

namespace {

const Json& KudoRules(const Call& call) { return call.catalogue["kudos"]; }

// Until the player has stored options he is told of everything, and kinds of news that no option
// covers are told in any case.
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

// The step's data, with what its message tells of who has done it.
PollV1 Perform(Call& call, const Json& step, const std::string& userId) {
    // Parsed first only to learn which message the step's event carries: its table says which
    // fields are to be filled from the resident.
    const PollV1 news = FromJson<PollV1>(step);
    const MessageTable& table = *news.data.GetTable();
    Json data = GetResidentFields(call, userId, table);
    if (table.Find("profile")) data.Set("profile", GetResidentFields(call, userId, UserProfile::TABLE));
    // Only a message with this field uses up a number, and it gets a new one each time, since
    // TakeKudo pays by kind and number.
    if (table.Find("kudoId")) data.Set("kudoId", ++call.player.Number("kudos/count"));
    Merge(data, step["data"]);
    return FromJson<PollV1>(Json::Object{{"__event__", step["__event__"]}, {"data", data}});
}

void TellOfOthers(Call& call, RoomMetaInfoResponse&) {
    const int64_t looks = ++call.player.Number("kudos/looks"), every = Whole(KudoRules(call)["looks"]);
    const Json::List& script = KudoRules(call)["script"].Items();
    // The look is counted even if nothing is told. If every is 3, looks 3 and 6 give turns 0 and
    // 1, and after its last step the script starts over.
    if (script.empty() || looks % every != 0) return;
    const int64_t turn = looks / every - 1;
    const Json& step = script[turn % script.size()];
    const bool isOfFriend = step["__event__"].Text() == "SOCIAL_CREDIT" || step["__event__"].Text() == "FRIEND_INVITE";
    const auto friends = GetFriends(call);
    const auto residents = GetResidents(call);
    // Without friends the step is dropped, not put off: the turn follows from the count of looks,
    // so the next one takes the following step.
    if (isOfFriend && friends.empty()) return;

    const PollV1 news = Perform(
        call, step, isOfFriend ? friends[turn % friends.size()].userId : residents[turn % residents.size()].userId);
    // The letter doesn't depend on IsWanted, which decides only on the announcement below.
    if (const auto* const gift = news.data.As<PollDataSocialCredit>())
        SendToInbox(call, {.title = "A gift from " + gift->name,
                           .message = "Friends share what they buy.",
                           .type = InboxTypes::SOCIAL_CREDIT,
                           .extraData = InboxExtraSocialCredit{.credit = gift->earnCredit},
                           .rewardCauseType = RewardCauseType::SOCIAL_CREDIT});
    if (IsWanted(call, news.__event__)) Announce(call, news.__event__, news.data);
}

void LikeGreatWin(Call& call, SlotSpinResponseV3&) {
    // Whole division: if likedBets is 20, a win of 1990 at a bet of 100 counts as 19 and isn't
    // liked. A turn without a bet has to leave first, or it would divide by zero.
    if (call.turn.bet == 0 || call.turn.win / call.turn.bet < Whole(KudoRules(call)["likedBets"])) return;
    for (const UserProfile& resident : GetResidents(call)) {
        auto like = DescribeResident<PollDataKudoReceive>(call, resident.userId);
        like.kudoLikeType = KudoLikeType::JACKPOT_WIN;
        Announce(call, PollType::KUDO_RECEIVE, like);
    }
}

// Each piece of news pays for one like.
void TakeKudo(Call& call, const UserKudoRequest& request, UserKudoResponse& answer) {
    // The count before this request decides: 0 pays, and anything higher leaves the answer without
    // points.
    if (call.player.Number("kudos/liked/" + request.kudoType + std::to_string(request.kudoId))++ > 0) return;
    answer.earnRp = Whole(call.catalogue.GetAnswer("LoginResponse")["values"]["reward"]["SEND_KUDO"]["rp"]);
    EarnPoints(call, answer.earnRp);
}

const Feature KUDOS{{"/v0/user/kudo", TakeKudo}, {TellOfOthers}, {LikeGreatWin}};

}

}
