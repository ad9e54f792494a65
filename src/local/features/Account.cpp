/*
 * Keeps what the player has settled about his account in records named "account/...", and gives it
 * back at login. The handlers refuse a bad request before they change anything, then write;
 * TellAccount reads the same records to fill the login answer. ConnectEmail and ConnectFacebook
 * share Link, which pays for a first link, and then tell the missions of the deed. A wish for
 * removal is just a time that one handler sets, another clears, and IsRemovalDue compares with the
 * clock.
 */
#include "local/features/Account.h"

#include "engine/text/Encoding.h"
#include "engine/text/Utf8.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "wire/messages/Account.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Reward.h"

// The player's options, his consent, his links, his invitation and his wish to be removed. No mail leaves this server:
// where one would bring a code, the catalogue has it, and a text that tells it.
namespace Korvane::Local {

namespace {

SsoAccountInfo& Links(Call& call) { return call.player.Kept<SsoAccountInfo>("account/links"); }
// Zero as long as no removal is wanted, otherwise the time when it falls due, in milliseconds like
// call.now.
int64_t& RemovalTime(Call& call) { return call.player.Number("account/removal"); }
const Json& LoginValues(const Call& call) { return call.catalogue.GetAnswer("LoginResponse")["values"]; }

void UpdateOptions(Call& call, const SystemOptionsUpdateRequest& request, SimpleResponse&) {
    // The options alone can't tell whether the client has ever sent them. Without this mark
    // TellAccount leaves them out.
    call.player.Number("account/hasOptions") = true;
    call.player.Kept<UserOptions>("account/options") = {.pushNotification = request.pushNotification,
                                                        .kudoJackpot = request.kudoJackpot,
                                                        .kudoTournament = request.kudoTournament,
                                                        .globalChat = request.globalChat,
                                                        .kudoNewUserWelcome = request.kudoNewUserWelcome,
                                                        .enablePipMode = request.enablePipMode};
}

void AgreeToTerms(Call& call, const TermsOfUseRequest& request, SimpleResponse&) {
    call.player.Number("account/terms") = request.version;
}

void ValidateEmail(Call&, const SsoValidateEmailRequestV1& request, SimpleResponse&) {
    if (request.email.find('@') == request.email.npos) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

// The account is a field of Links(call), so the id has to be written before the links are copied
// into the answer. Both refusals come first: a link that exists can't be replaced, nor its reward
// earned twice.
void Link(Call& call, std::string& account, const std::string& id, const char* reward, SsoConnectResponse& answer) {
    if (id.empty()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    if (!account.empty()) throw Refusal{Error::ALREADY_BOUND_ACCOUNT_ERROR};
    account = id;
    Earn(call, answer.earnCredit = Whole(LoginValues(call)["reward"][reward]["credit"]));
    answer.successSignIn = true;
    answer.ssoAccountInfo = Links(call);
}

void ConnectEmail(Call& call, const SsoConnectEmailRequestV1& request, SsoConnectResponse& answer) {
    // Only the typed code is turned to capitals, so the catalogue has to keep its own in capitals
    // for the two to match.
    if (Engine::ToUpper(request.validationCode) != call.catalogue["account"]["code"].Text())
        throw Refusal{Error::INVALID_VALIDATION_CODE};
    Link(call, Links(call).email, request.email, "EMAIL_CONNECT", answer);
    Tell(call, {Deed::EMAIL});
}

void ConnectFacebook(Call& call, const SsoConnectFacebookRequestV2& request, SsoConnectResponse& answer) {
    Link(call, Links(call).facebookId, request.facebookId, "FACEBOOK_CONNECT", answer);
    call.player.me.facebookId = request.facebookId;
    Tell(call, {Deed::FACEBOOK});
}

template <class Request, class Response>
void NoteInviter(Call& call, const Request& request, Response&) {
    // His own id is refused before the mark is touched, or the attempt would use up his one
    // invitation. The exchange sets the mark and gives its old value, so a second call is refused.
    if (request.inviterUserId == call.player.me.userId) throw Refusal{Error::INVALID_INVITER_USER_ID_ERROR};
    if (std::exchange(call.player.Number("account/isInvited"), true)) throw Refusal{Error::ALREADY_INVITED_ERROR};
}

void MailRemovalCode(Call& call, const AccountRemovalSendVerificationCodeRequest&,
                     AccountRemovalSendVerificationCodeResponse& answer) {
    answer.verificationCode = call.catalogue["account"]["code"].Text();
}

void RequestRemoval(Call& call, const SimpleRequest&, SimpleResponse&) {
    // Asking again starts the days of grace afresh.
    RemovalTime(call) = call.now + Whole(call.catalogue["account"]["graceDays"]) * DAY;
}

void WithdrawRemoval(Call& call, const AccountRemovalWithdrawRequest&, SimpleResponse&) { RemovalTime(call) = 0; }

std::string LinkTo(const Action& action) {
    // Base64 may hold +, / and =, which have a meaning of their own in a query, so the encoded
    // action is escaped too.
    return "korvane://adjust?action=" + Engine::EscapeUrl(Engine::ToBase64(action.Serialize()));
}

void TellAccount(Call& call, LoginResponse& login) {
    if (call.player.Number("account/hasOptions")) login.userOptions = call.player.Kept<UserOptions>("account/options");
    if (!Links(call).email.empty() || !Links(call).facebookId.empty()) login.ssoAccountInfo = Links(call);

    const int64_t agreed = call.player.Number("account/terms");
    auto& misc = Made(Made(login.values).misc);
    // This can turn the switch off but never on: with version 3 on offer, agreement to 2 leaves it
    // as it was, and agreement to 3 clears it.
    misc.ENABLE_TERMS_OF_USE &= agreed < misc.TERMS_OF_USE_VERSION;
    login.termsOfUseType = agreed == 0 ? TermsOfUseType::NEW_USER : TermsOfUseType::OLD_USER;

    // No removal means no entry at all. Otherwise the time left is cut to whole seconds: 90,500 ms
    // give 90.
    if (const int64_t removal = RemovalTime(call))
        login.accountRemovalInfo = AccountRemovalInfo{
            .accountRemovalRequested = true, .removalRemainingSec = static_cast<int>((removal - call.now) / 1000)};

    const std::string& me = call.player.me.userId;
    InviteInstallInfo& invitation = Made(login.inviteInstallInfo);
    invitation.snsUrl = LinkTo({.type = ActionType::SNS_INVITE, .data = ActionDataSnsInvite{.inviterUserId = me}});
    invitation.fbMessageUrl =
        LinkTo({.type = ActionType::FB_MESSAGE_INVITE, .data = ActionDataFbMessageInvite{.inviterUserId = me}});
}

// The reward is the link itself, with the promised tier in it; nothing is added to the player
// here.
RewardResultInviteInstallWithTier GiveVipInvitation(Call& call, const RewardInfoValueInviteInstallWithTier& promise) {
    const ActionDataSnsInviteWithTier invitation{.inviterUserId = call.player.me.userId,
                                                 .inviteInstallWithTierId = promise.targetTier};
    return {.snsInviteUrl = LinkTo({.type = ActionType::SNS_INVITE_WITH_TIER, .data = invitation})};
}

const RewardKinds ACCOUNT_REWARDS{{RewardType::INVITE_INSTALL_WITH_TIER, GiveVipInvitation}};

const Feature ACCOUNT{
    {"/v0/system/options/update", UpdateOptions},
    {"/v0/main/terms_of_use", AgreeToTerms},
    {"/v1/sso/validate_email", ValidateEmail},
    {"/v1/sso/connect/email", ConnectEmail},
    {"/v2/sso/connect/facebook", ConnectFacebook},
    {"/v0/invite_install/add", NoteInviter<InviteInstallRequest, SimpleResponse>},
    {"/v0/invite_install/add_with_tier", NoteInviter<InviteInstallWithTierRequest, InviteInstallWithTierResponse>},
    {"/v0/account_removal/send_verification_code", MailRemovalCode},
    {"/v0/account_removal/request", RequestRemoval},
    {"/v0/account_removal/withdraw", WithdrawRemoval},
    {TellAccount},
};

}

// Zero has to be ruled out, since as a time it would be long past and everyone without a wish
// would be due.
bool IsRemovalDue(Call& call) { return RemovalTime(call) != 0 && RemovalTime(call) <= call.now; }

}
