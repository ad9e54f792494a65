/*
 * Answers requests for profiles, lets the player edit his own, and keeps his best win of each game
 * and his blocked users. Both of these are JSON documents in his store, written through Note. A
 * turn rule fills the wins and TellProfile lists them, while the block requests fill the other,
 * which the lobby and HasBlocked read.
 */
#include "local/features/account/Profiles.h"

#include "engine/text/Trim.h"
#include "engine/text/Utf8.h"
#include "local/features/Turns.h"
#include "local/features/club/Clubs.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Lobby.h"

// What players see of each other, the player's best wins, and whom he has blocked.
namespace Korvane::Local {

namespace {

// By game, as texts: {"3": 48000}.
Json& BestWins(Call& call) { return call.player.Document("profile/bestWins"); }
// By user id: whether he is blocked now.
Json& Blocks(Call& call) { return call.player.Document("profile/blocks"); }

// Merged and not assigned, so that the other names in the document stay.
void Note(Json& document, const std::string& name, Json value) {
    Merge(document, Json::Object{{name, std::move(value)}});
}

// For the player's own eyes: both callers pass his own record, with his balances and what he wrote
// about himself.
UserInfo DescribeWhole(const UserInfoMe& me) {
    auto user = DescribePlayer<UserInfo>(me);
    user.credit = me.credit;
    user.facebookId = me.facebookId;
    user.rp = me.rp;
    user.accRp = me.accRp;
    user.age = me.age;
    user.message = me.message;
    user.like = me.like;
    user.gender = me.gender;
    user.gem = me.gem;
    return user;
}

void TellProfile(Call& call, const UserInfoSimpleRequest& request, UserInfoProfileResponse& answer) {
    // The state unless the player asked about turns out to be offline below.
    answer.userState = UserState::LOBBY;
    answer.isBlocked = HasBlocked(call, request.targetUserId);
    if (request.targetUserId != call.player.me.userId) {
        // An id that nobody has isn't refused: it gets a guest of level 1, with the id that was
        // asked for.
        answer.user = FindResident(call, request.targetUserId)
                          ? DescribeResident<UserInfo>(call, request.targetUserId)
                          : UserInfo{.userId = request.targetUserId, .name = "Guest", .level = 1};
        if (!IsOnline(call, request.targetUserId)) answer.userState = UserState::OFFLINE;
        if (const ClubRecord* const club = FindClubOf(call, request.targetUserId))
            answer.user->clubId = club->clubInfo->id;
        // For others it ends here, so the list of wins is sent for the player himself alone.
        return;
    }
    answer.user = DescribeWhole(call.player.me);
    std::vector<Record> records;
    // The names have to be numbers, or stoi throws. KeepBestWin makes them with to_string.
    for (const auto& [gameId, win] : BestWins(call).Members())
        records.push_back({.maxWin = Whole(win), .gameId = std::stoi(gameId)});
    // The largest win comes first.
    std::ranges::sort(records, std::greater(), &Record::maxWin);
    for (const Record& record : records) answer.recordList.push_back(record);
}

// Those that nobody has are left out.
void ListProfiles(Call& call, const UserProfileListRequest& request, UserProfileListResponse& answer) {
    const UserInfoMe& me = call.player.me;
    // The answer keeps the order of the request, and an id that is in it twice is answered twice.
    for (const std::string& userId : request.userIdList)
        if (userId == me.userId) answer.userProfileList.push_back(DescribePlayer<UserProfile>(me));
        else if (FindResident(call, userId))
            answer.userProfileList.push_back(DescribeResident<UserProfile>(call, userId));
}

void EditProfile(Call& call, const UserEditMeRequestV1& request, UserEditMeResponse& answer) {
    using Engine::FirstLetters;
    // Tested before any field changes. The trimming serves this test alone: the name is kept with
    // its spaces.
    if (Engine::Trim(request.name).empty()) throw Refusal{Error::UTF8_FORMAT_ERROR};
    UserInfoMe& me = call.player.me;
    me.name = FirstLetters(request.name, 20);
    me.message = FirstLetters(request.message, 30);
    me.gender = request.gender;
    // An age of 1200 becomes 999 and one of -5 becomes 0, without a refusal.
    me.age = std::clamp(request.age, 0, 999);
    me.countrySelected = FirstLetters(request.country, 2);
    answer.me = DescribeWhole(me);
}

void KeepBestWin(Call& call) {
    const std::string game = std::to_string(call.turn.gameId);
    // Only a larger win is written: with 48000 kept, 50000 replaces it and another 48000 changes
    // nothing.
    if (call.turn.win > Whole(std::as_const(BestWins(call))[game])) Note(BestWins(call), game, call.turn.win);
}

template <class Request, bool IS_BLOCKED>
void SetBlocked(Call& call, const Request& request, SimpleResponse&) {
    // Unblocking writes false and leaves the name in the document. So the readers have to compare
    // the value with true: a name alone doesn't mean blocked.
    Note(Blocks(call), request.targetUserId, IS_BLOCKED);
}

void TellBlocked(Call& call, LobbyResponseV8& lobby) {
    for (const auto& [userId, isBlocked] : Blocks(call).Members())
        if (isBlocked == Json(true)) lobby.blockedUserIdList.push_back(userId);
}

const Feature PROFILES{{"/v0/user/info/profile", TellProfile},
                       {"/v0/user/profile_list", ListProfiles},
                       {"/v1/user/edit/me", EditProfile},
                       {"/v0/user/block", SetBlocked<UserBlockRequest, true>},
                       {"/v0/user/unblock", SetBlocked<UserUnblockRequest, false>},
                       {TellBlocked}};
const TurnRule BEST_WINS{KeepBestWin};

}

// Whoever was never blocked has no true here, so he counts as not blocked.
bool HasBlocked(Call& call, const std::string& userId) { return std::as_const(Blocks(call))[userId] == Json(true); }

}
