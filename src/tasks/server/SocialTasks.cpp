// What players do to each other: invitations, likes and reports; the leaderboard and the wall of epic wins.

#include "app/requests/FriendRequests.h"
#include "state/games/EpicAlbum.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/Leaderboard.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// Follows SyncUser in its row. That one only parks the player's state, while this writes the
// reward points to the state directly. An answer without userSyncInfo leaves them as they were.
void TakeRewardPoints(const InviteInstallWithTierResponse& answer) {
    if (answer.userSyncInfo) SetIfThere("/me/accRp", answer.userSyncInfo->accRp);
}

// Both errors end the task with success and without a text, since Known takes success as its
// default. The end of the task alone therefore doesn't tell an accepted invitation from one of
// these two.
const Otherwise NOT_INVITED{.known = {{{Error::ALREADY_INVITED_ERROR, Error::INVALID_INVITER_USER_ID_ERROR}, ""}}};

// clang-format off
const ServerTask SOCIAL_TASKS[] = {
    {"UserInvitableList", "Request InvitableUserList", KorvaneClientAPI::InvitableUserList, {}, {Into("invitableResponse")}, Fail},
    {"RequestInviterUser", "Request Inviter User", KorvaneClientAPI::RequestInviterUser,
        {{"contextId", "contextID"}, {"inviterUserId", "userID"}, {"inviteType", "type"}}, {Success("isSuccess")}, NOT_INVITED},
    {"RequestVIPInviteInstallUser", "Request VIP Invite Install User", KorvaneClientAPI::RequestVIPInviteInstallUser,
        {{"contextId", "contextID"}, {"inviterUserId", "userID"}, {"inviteType", "type"}, "inviteInstallWithTierId"},
        {SyncUser, TakeRewardPoints, Success("isSuccess")}, NOT_INVITED},
    {"BoastFacebook", "Boast Facebook", KorvaneClientAPI::ShareFacebook, {}, {Into("")}, Fail},
    {"WallOfEpic", "Request WallOfEpic", KorvaneClientAPI::WallOfEpicList, {}, {KeepWallOfEpic}},
    {"WallOfEpicLike", "Request WallOfEpic Like", KorvaneClientAPI::WallOfEpicLike, {"id"}, {}, DontWait},
};
// clang-format on
const ServerTasks<SOCIAL_TASKS> SOCIAL_CLASSES;

// Type 0 invites as friends, 1 into the club.
ACTION(Invite, "Request Invite", At<List<Text>> invitableList, int type) {
    // Fails before anything is asked. The check of the range matters for the next line, which
    // takes every type but 0 for the club: without it, a type of 2 would invite there too.
    if (!invitableList || invitableList->empty() || type < 0 || type > 1) return false;
    FriendRequests::InviteToMachine(*invitableList, type == 0 ? InviteType::FRIEND : InviteType::CLUB);
    // Success means only that the invitations were handed over; no answer is waited for here.
    return true;
};

// With DontWait the task ends as soon as it has asked, so the tasks after it can't count on
// SyncUser having run. An empty target also ends with success, but sends nothing.
ACTION(Kudo, "Kudo {0}, {1}, {2}, {3}", Text targetUserID, int kudoID, KudoLikeType likeType, Text biKudoType) {
    if (targetUserID.empty()) return EndNow(true);
    return Serve(self, KorvaneClientAPI::Kudo,
                 {.targetUserId = targetUserID, .kudoId = kudoID, .kudoLikeType = likeType, .kudoType = biKudoType},
                 {SyncUser}, DontWait);
};

ACTION(UserLike, "Like {0}", Text userId, Out<int> like) {
    if (userId.empty()) return EndWithout(self, "UserId");
    // The count is raised here by one, not taken from the answer: if it is 41 when the answer
    // comes, it becomes 42. After an error it stays as it was, and the task fails without telling
    // the player.
    return Serve(self, KorvaneClientAPI::UserLike, {.targetUserId = userId}, {[=] { like = like.Get() + 1; }}, Fail);
};

ACTION(UserReport, "Block {0} {1}", Text userId, BlockType blockType = BlockType::USER) {
    if (userId.empty()) return EndWithout(self, "UserId");
    // The user joins the local list of blocked ones only as a step on the answer, so a request
    // that fails leaves that list unchanged.
    return Serve(self, KorvaneClientAPI::UserBlock, {.targetUserId = userId, .blockType = blockType},
                 {[=] { AppendBlockedUserID(userId); }}, Fail);
};

ACTION(Leaderboard, "Reqeust Leaderboard", int priodType, int sortType) {
    // Carries the requested sort and period along, so that the answer is kept under what was asked
    // for, even if the graph's parameters have changed since.
    const auto keep = [=](const LeaderboardResponse& answer) { KeepLeaderboard(answer, sortType, priodType); };
    return Serve(self, KorvaneClientAPI::Leaderboard,
                 {.periodType = PeriodTypes(priodType), .sortType = SortTypes(sortType)}, {keep}, Fail);
};

ACTION(RequestWallOfEpicRegister, "Request Wall Of Epic Register", int gameID, int64_t betCoins, int64_t winCoins,
       Out<int> woeId) {
    const auto keep = [=](const WallOfEpicRegisterResponseV1& answer) {
        woeId = answer.woeInfo->id;
        KeepEpicWin(answer, winCoins);
    };
    // No Otherwise is given, so its defaults hold: an error is told to the player, and only a
    // refusal ends the task with failure. woeId is written by the step alone and keeps its earlier
    // value until then.
    return Serve(self, KorvaneClientAPI::WallOfEpicRegister,
                 {.winCredit = winCoins, .betCredit = betCoins, .gameId = gameID}, {keep});
};

ACTION(RequestWallOfEpicUploadImage, "Request Wall Of Epic Upload Image", int id, Text bytes, bool isAsync) {
    // When isAsync is set, the task ends once it has asked, and nothing is copied from the answer.
    // Otherwise it waits and copies the answer to its own blackboard. Unlike DontWait, this leaves
    // `tells` on in both cases, so an error can still reach the player.
    return Serve(self, KorvaneClientAPI::WallOfEpicUploadImage, {.id = id, .screenshot = bytes},
                 isAsync ? std::vector<Step>() : std::vector{Into("")}, {.waits = !isAsync});
};

}

}
