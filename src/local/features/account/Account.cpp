/*
 * Answers the requests about a player's options, consent, rating, links, inviter and removal, and
 * adds what is kept of them to each login. Nearly all of it lies in the player's own store under
 * "account/", so that the handlers share it without calling each other. TellAccount leaves the
 * rewards it has promised there, and Rate and Link pay from that copy later. Linking and switching
 * both make an Identity and look through the other players with FindOwner. A removal is a date
 * that a request sets and a withdrawal clears, and each login moves it along.
 */
#include "local/features/account/Account.h"

#include "engine/text/Encoding.h"
#include "engine/text/Utf8.h"
#include "local/features/Growth.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Account.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Reward.h"

// The player's options, his consent, his links, his invitation and his wish to be removed. No mail leaves this server:
// where one would bring a code, the catalogue has it, and a text that tells it.
namespace Korvane::Local {

namespace {

// A reference into the store: who writes to it has linked. An empty text means that nothing of
// that kind is linked.
SsoAccountInfo& Links(Player& player) { return player.Kept<SsoAccountInfo>("account/links"); }
bool HasLinks(Player& player) { return !Links(player).email.empty() || !Links(player).facebookId.empty(); }
// In milliseconds, when the grace ends. 0 stands for no request, so every comparison with the
// present has to rule it out first.
int64_t& RemovalTime(Player& player) { return player.Number("account/removal"); }
bool IsGraceOver(Player& player, int64_t now) { return RemovalTime(player) != 0 && RemovalTime(player) <= now; }
// The first login after it. The date may be wrong, so that alone removes nobody: he has another day from there.
int64_t& LateLogin(Player& player) { return player.Number("account/lateLogin"); }
// As the last login has told them.
Reward& PromisedRewards(Call& call) { return call.player.Kept<Reward>("account/rewards"); }

void UpdateOptions(Call& call, const SystemOptionsUpdateRequest& request, SimpleResponse&) {
    // TellAccount sends the kept options only with this mark. Until then the login keeps the ones
    // it came with.
    call.player.Number("account/hasOptions") = true;
    // All of them are replaced at once: a field that isn't named here goes back to its default.
    call.player.Kept<UserOptions>("account/options") = {.pushNotification = request.pushNotification,
                                                        .kudoJackpot = request.kudoJackpot,
                                                        .kudoTournament = request.kudoTournament,
                                                        .globalChat = request.globalChat,
                                                        .kudoNewUserWelcome = request.kudoNewUserWelcome,
                                                        .enablePipMode = request.enablePipMode};
}

void AgreeToTerms(Call& call, const TermsOfUseRequest& request, SimpleResponse&) {
    // TellAccount compares it with the version in the login: an older one has the terms shown
    // again, and 0 means that he never agreed.
    call.player.Number("account/terms") = request.version;
}

void AgreeToPolicy(Call& call, const ConsentRequest& request, SimpleResponse&) {
    call.player.Number("account/policy") = request.version;
}

// The first rating is paid.
void Rate(Call& call, const RateRequest& request, RateResponse& answer) {
    if (request.rating < 1 || request.rating > 5) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    // A reference into the player's record, where 0 means that he hasn't rated yet.
    int& rated = call.player.me.lastRatedClientNumberVersion;
    // Has to come before the next line, which ends the state of 0 and with it the claim to be
    // paid.
    if (rated == 0) Earn(call, answer.earnCredit = Made(PromisedRewards(call).RATE).credit);
    // At least 1, as a client version of 0 would leave the mark at 0 and the next rating would be
    // paid again.
    answer.lastRatedClientNumberVersion = rated = std::max(static_cast<int>(call.player.Number("login/version")), 1);
}

void ValidateEmail(Call&, const SsoValidateEmailRequestV1& request, SimpleResponse&) {
    if (request.email.find('@') == request.email.npos) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

// Somewhere else the player may have an account: by an address, or by Facebook.
struct Identity {
    // Which of the two links is meant, as a pointer to the member. With it Link and FindOwner need
    // no case for either kind.
    std::string SsoAccountInfo::* kind;
    std::string id;
    Nested<SocialReward> Reward::* reward;
    Deed deed;
};
Identity ByEmail(Call& call, const std::string& email, const std::string& code) {
    // Only the typed code is put in capitals, so the one in the catalogue has to be written in
    // capitals.
    if (Engine::ToUpper(code) != call.catalogue["account"]["code"].Text())
        throw Refusal{Error::INVALID_VALIDATION_CODE};
    return {.kind = &SsoAccountInfo::email, .id = email, .reward = &Reward::EMAIL_CONNECT, .deed = {Deed::EMAIL}};
}
Identity ByFacebook(const std::string& id) {
    return {
        .kind = &SsoAccountInfo::facebookId, .id = id, .reward = &Reward::FACEBOOK_CONNECT, .deed = {Deed::FACEBOOK}};
}

// The number of the other player who has linked it.
std::optional<int> FindOwner(Call& call, const Identity& identity) {
    // The numbers are tried from 0 until one has no user id, which counts as the end. A player
    // behind such a gap wouldn't be found.
    for (int number = 0;; ++number) {
        Player player = call.player.Other(number);
        if (player.me.userId.empty()) return {};
        // Passes over the player himself, and over those whose grace has ended: their address is
        // free for another. Case makes no difference. An empty id would match whoever has linked
        // nothing, so the callers have to refuse it.
        if (number != call.player.number && !IsGraceOver(player, call.now) &&
            Engine::ToUpper(Links(player).*identity.kind) == Engine::ToUpper(identity.id))
            return number;
    }
}

// Ends in one of three ways: a refusal, the description of the player who has the link already, or
// a new link with its reward.
void Link(Call& call, const Identity& identity, SsoConnectResponse& answer) {
    if (identity.id.empty()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    std::string& linked = Links(call.player).*identity.kind;
    // A link isn't replaced, not even by the same id. So the reward below can't be had twice for
    // one kind.
    if (!linked.empty()) throw Refusal{Error::ALREADY_BOUND_ACCOUNT_ERROR};
    // No refusal: the answer describes the other player and nothing is linked or paid. The client
    // can then ask for a switch, which finds the same owner.
    if (const auto owner = FindOwner(call, identity)) {
        const Player player = call.player.Other(*owner);
        auto user = DescribePlayer<SsoUserInfo>(player.me);
        user.credit = player.me.credit;
        answer.associatedUser = SsoAssociatedUser{.user = user};
        return;
    }
    linked = identity.id;
    // The record has the Facebook id a second time, and DescribeWhole in the profiles reads it
    // there. After an email it copies what was linked before, maybe nothing.
    call.player.me.facebookId = Links(call.player).facebookId;
    // What the last login promised, not what the catalogue would give by now.
    Earn(call, answer.earnCredit = Made(PromisedRewards(call).*identity.reward).credit);
    answer.successSignIn = true;
    answer.ssoAccountInfo = Links(call.player);
    Tell(call, identity.deed);
}

void ConnectEmail(Call& call, const SsoConnectEmailRequestV1& request, SsoConnectResponse& answer) {
    Link(call, ByEmail(call, request.email, request.validationCode), answer);
}
void ConnectFacebook(Call& call, const SsoConnectFacebookRequestV2& request, SsoConnectResponse& answer) {
    Link(call, ByFacebook(request.facebookId), answer);
}

// Changes nothing for the session that is open: it notes which player the next login is to open.
// An id that nobody else has linked is refused, so a switch to oneself is too.
void SwitchTo(Call& call, const Identity& identity) {
    const auto owner = FindOwner(call, identity);
    if (!owner || identity.id.empty()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    call.player.NextLogin() = *owner;
}
void SwitchByEmail(Call& call, const SsoSwitchAccountEmailRequest& request, SimpleResponse&) {
    SwitchTo(call, ByEmail(call, request.email, request.validationCode));
}
void SwitchByFacebook(Call& call, const SsoSwitchAccountFacebookRequest& request, SimpleResponse&) {
    SwitchTo(call, ByFacebook(request.facebookId));
}

// Whoever has linked nothing couldn't come back otherwise. Without such a player there is a new one.
void LogOut(Call& call, const SimpleRequest&, SimpleResponse&) {
    // The first number without links, counted from 0. With 0 and 1 linked and 2 unused, it is 2.
    // He himself isn't passed over, so a guest may come back as the same guest.
    int guest = 0;
    for (;; ++guest)
        if (Player player = call.player.Other(guest); !HasLinks(player)) break;
    call.player.NextLogin() = guest;
}

// One body for both invitations, as each request has an inviterUserId. The answer stays as it is.
template <class Request, class Response>
void NoteInviter(Call& call, const Request& request, Response&) {
    // Tested before the mark below is set, so that his own id doesn't use up his one invitation.
    if (request.inviterUserId == call.player.me.userId) throw Refusal{Error::INVALID_INVITER_USER_ID_ERROR};
    // Sets the mark and tests the old one in a single step: the first call finds 0 and passes, the
    // next is refused.
    if (std::exchange(call.player.Number("account/isInvited"), true)) throw Refusal{Error::ALREADY_INVITED_ERROR};
}

// To the address that he has linked, if there is one.
void MailRemovalCode(Call& call, const AccountRemovalSendVerificationCodeRequest& request,
                     AccountRemovalSendVerificationCodeResponse& answer) {
    const std::string& linked = Links(call.player).email;
    if (!linked.empty() && Engine::ToUpper(request.email) != Engine::ToUpper(linked))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    answer.verificationCode = call.catalogue["account"]["code"].Text();
}

void RequestRemoval(Call& call, const SimpleRequest&, SimpleResponse&) {
    // Asking again starts the grace anew from now.
    RemovalTime(call.player) = call.now + Whole(call.catalogue["account"]["graceDays"]) * DAY;
    // Otherwise the late login of an earlier request, which a withdrawal leaves in place, would
    // count for this one and take away the extra day.
    LateLogin(call.player) = 0;
}

void WithdrawRemoval(Call& call, const AccountRemovalWithdrawRequest&, SimpleResponse&) {
    // Enough by itself, since IsGraceOver is false for 0 whatever the late login says.
    RemovalTime(call.player) = 0;
}

// Base64 may contain "+", "/" and "=", which mean something else in a query, so it is escaped
// after it is encoded.
std::string LinkTo(const Action& action) {
    return "korvane://adjust?action=" + Engine::EscapeUrl(Engine::ToBase64(action.Serialize()));
}

void TellAccount(Call& call, LoginResponse& login) {
    if (call.player.Number("account/hasOptions")) login.userOptions = call.player.Kept<UserOptions>("account/options");
    if (HasLinks(call.player)) login.ssoAccountInfo = Links(call.player);

    const int64_t agreed = call.player.Number("account/terms");
    const Json& rewards = call.catalogue.GetAnswer("LoginResponse")["values"]["reward"];
    // One value for both the answer and the store, so that Rate and Link pay just what the client
    // shows.
    Made(login.values).reward = PromisedRewards(call) = FromJson<Reward>(Grow(call, rewards, Growth::GIFT));
    auto& misc = Made(Made(login.values).misc);
    // Can only switch the terms off: they show if the catalogue wants them and he agreed to an
    // older version. With version 3, an agreed 2 leaves them on and a 3 turns them off.
    misc.ENABLE_TERMS_OF_USE &= agreed < misc.TERMS_OF_USE_VERSION;
    login.showConsentPopup = call.player.Number("account/policy") < misc.POLICY_VERSION;
    login.termsOfUseType = agreed == 0 ? TermsOfUseType::NEW_USER : TermsOfUseType::OLD_USER;

    if (const int64_t removal = RemovalTime(call.player)) {
        // If the grace ended on day 7 and he logs in on day 10, late becomes day 10 and the end
        // day 11. Further logins on day 10 leave it there, as late isn't 0 any more.
        int64_t& late = LateLogin(call.player);
        // A login before the end clears it, so one that was noted while the clock ran ahead
        // doesn't count once the clock is right again.
        if (!IsGraceOver(call.player, call.now)) late = 0;
        else if (late == 0) late = call.now;
        const int64_t end = late == 0 ? removal : late + DAY;
        login.accountRemovalInfo = AccountRemovalInfo{.accountRemovalRequested = true,
                                                      .removalRemainingSec = static_cast<int>((end - call.now) / 1000)};
    }

    const std::string& me = call.player.me.userId;
    InviteInstallInfo& invitation = Made(login.inviteInstallInfo);
    invitation.snsUrl = LinkTo({.type = ActionType::SNS_INVITE, .data = ActionDataSnsInvite{.inviterUserId = me}});
    invitation.fbMessageUrl =
        LinkTo({.type = ActionType::FB_MESSAGE_INVITE, .data = ActionDataFbMessageInvite{.inviterUserId = me}});
}

RewardResultInviteInstallWithTier GiveVipInvitation(Call& call, const RewardInfoValueInviteInstallWithTier& promise) {
    const ActionDataSnsInviteWithTier invitation{.inviterUserId = call.player.me.userId,
                                                 .inviteInstallWithTierId = promise.targetTier};
    // Pays nothing: the reward is the link itself, which carries his id and the promised tier.
    return {.snsInviteUrl = LinkTo({.type = ActionType::SNS_INVITE_WITH_TIER, .data = invitation})};
}

const RewardKinds ACCOUNT_REWARDS{{RewardType::INVITE_INSTALL_WITH_TIER, GiveVipInvitation}};

// The last entry has no path, as it answers no request of its own but adds to the login.
const Feature ACCOUNT{
    {"/v0/system/options/update", UpdateOptions},
    {"/v0/main/terms_of_use", AgreeToTerms},
    {"/v0/main/consent", AgreeToPolicy},
    {"/v0/main/rate", Rate},
    {"/v1/sso/validate_email", ValidateEmail},
    {"/v1/sso/connect/email", ConnectEmail},
    {"/v2/sso/connect/facebook", ConnectFacebook},
    {"/v0/sso/switch_account/email", SwitchByEmail},
    {"/v0/sso/switch_account/facebook", SwitchByFacebook},
    {"/v0/sso/logout", LogOut},
    {"/v0/invite_install/add", NoteInviter<InviteInstallRequest, SimpleResponse>},
    {"/v0/invite_install/add_with_tier", NoteInviter<InviteInstallWithTierRequest, InviteInstallWithTierResponse>},
    {"/v0/account_removal/send_verification_code", MailRemovalCode},
    {"/v0/account_removal/request", RequestRemoval},
    {"/v0/account_removal/withdraw", WithdrawRemoval},
    {TellAccount},
};

}

// Needs a login after the grace and a whole day since. Whoever stays away is not due, however old
// his request is.
bool IsRemovalDue(Player& player, int64_t now) {
    return IsGraceOver(player, now) && LateLogin(player) != 0 && LateLogin(player) + DAY <= now;
}

bool HasLinkedEmail(Call& call) { return !Links(call.player).email.empty(); }

}
