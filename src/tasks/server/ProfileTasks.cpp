/*
 * Switches the device to another account, and reads, changes and rewards the player's profile. The
 * account switches need no more than a row in a table. The tasks that make a request themselves
 * check their input, write starting values to some outputs, and end in Serve. An answer then
 * passes through the steps given to Serve, in their order, while an error goes through its
 * Otherwise. Some tasks end in success though the request has failed, so a graph has to read their
 * outputs and not just the result.
 */
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/text/Trim.h"
#include "state/Changes.h"
#include "state/PlayerRecord.h"
#include "state/social/Friends.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"
#include "wire/messages/Social.h"

// Which account the device plays with, and what others see of the player.
namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// clang-format off
const ServerTask PROFILE_TASKS[] = {
    {"SwitchAccountApple", "Switch Account Apple", KorvaneClientAPI::SsoSwitchAccountApple,
        {{"idToken", "tokenID"}}, {Into("")}, TellAndSucceed},
    {"SwitchAccountEmail", "Switch Account Email", KorvaneClientAPI::SsoSwitchAccountEmail,
        {"email", "validationCode"}, {}, TellAndSucceed},
    {"SwitchAccountFacebook", "Switch Account Facebook", KorvaneClientAPI::SsoSwitchAccountFacebook,
        {{"facebookId", "id"}}, {Into("")}, TellAndSucceed},
};
// clang-format on
const ServerTasks<PROFILE_TASKS> PROFILE_CLASSES;

// With `useValidateEmail`, an address that has an account already is refused.
ACTION(ValidateEmail, "Validate Email", Text email, bool useValidateEmail, Out<Text> errorPopupStringKey) {
    // The empty text keeps Otherwise::Handle from opening a popup of its own. The task fails, and
    // the graph finds the key of the message in `errorPopupStringKey`.
    const auto refuse = [=](Error code, const char* key) {
        return Otherwise::Known(code, "", false, Assign(errorPopupStringKey, key));
    };
    return Serve(self, KorvaneClientAPI::SsoValidateEmail, {.email = email, .errorIfExists = useValidateEmail},
                 {Into("")},
                 {.known = {refuse(Error::INVALID_PARAM_FORMAT_ERROR, "POPUP_JOIN_FAIL_TO_EMAIL_FORMAT_ERROR"),
                            refuse(Error::ALREADY_EXIST_EMAIL_ERROR, "POPUP_JOIN_FAIL_TO_EXIST_EMAIL"),
                            refuse(Error::RATE_LIMIT_EXCEEDED_ERROR, "ERROR_SOMETHING_WRONG")}});
};

ACTION(EditUserProfile, "Edit user info", Text userName, Text countryCode, Text message, Gender gender, int age,
       Out<bool> isSuccess, Out<Error> error) {
    isSuccess = false;
    // Only the check trims: " Ann " is sent with its blanks, while a name of blanks alone ends
    // here without a request. The result is success even so; `isSuccess` and `error` tell the
    // graph otherwise.
    if (Trim(userName).empty()) return error = Error::UNKNOWN, EndNow(true);
    // An error that isn't listed ends the task in success too, because of `.success`. Then
    // `isSuccess` is still false and `error` keeps what it held before.
    return Serve(self, KorvaneClientAPI::EditUserProfile,
                 {.name = userName, .gender = gender, .age = age, .message = message, .country = countryCode},
                 {Into("/"), Assign(isSuccess, true), Changes::Tell},
                 {.known = {{Error::UTF8_FORMAT_ERROR, Assign(error, Error::UTF8_FORMAT_ERROR)}}, .success = true});
};

// Copies the whole answer to a board below the agent's, then lifts single values to the agent's
// own board, where the graph reads them.
void ShowProfile(const UserInfoProfileResponse& answer, Blackboard* agent) {
    if (!agent) return;
    Blackboard* const profile = GetOrCreateBlackboard(agent, "userInfoResponse");
    Serialize(profile, answer);
    // Read back from the board, so this has to follow Serialize, which turns the records into a
    // list of blackboards.
    SetOrCreateValue(agent, "recordList", ReadValue<BlackboardList>(profile, "recordList"));
    SetOrCreateValue(agent, "facebookFriendCount", answer.facebookFriendCount);
    // Counted from the friend list in the state, not taken from the answer.
    SetOrCreateValue(agent, "acceptedFriendCount", static_cast<int>(GetFriendList(true).size()));
    SetOrCreateValue(agent, "isBlocked", answer.isBlocked);
    SetOrCreateValue(agent, "_userInfo", GetOrCreateBlackboard(profile, "user"));
}
ACTION(GetUserProfile, "Request userinfo {0}", Text userId) {
    if (userId.empty()) return EndNow(false);
    return Serve(self, KorvaneClientAPI::GetUserProfile, {.targetUserId = userId}, {ShowProfile});
};

ACTION(UploadImage, "Request Upload Image", Text bytes, bool isAsync) {
    // An asynchronous upload has no steps and doesn't wait: Serve reports success as soon as the
    // request is sent, whatever becomes of it. Otherwise the task lasts until the answer is on the
    // agent's board.
    return Serve(self, KorvaneClientAPI::UploadImage, {.screenshot = bytes},
                 isAsync ? std::vector<Step>() : std::vector{Into("")}, {.waits = !isAsync});
};

// The first picture is rewarded, which `isUpdateProfile` asks for.
ACTION(UploadProfilePicture, "Upload user pic", Text imageBytes, bool isUpdateProfile, Out<int64_t> rewardCoin) {
    Log::Info("UploadProfilePicture");
    // Stays 0 if the upload fails, which is how a graph can tell, since the task ends in success
    // either way.
    rewardCoin = 0;
    const auto takeOver = [=](const UserProfileUploadResponse& answer) {
        // Both addresses are written before Changes::Tell, so that whoever is told finds the new
        // pair and not one new and one old.
        StateValue<Text>{"/me/profileUrl"}.Set(answer.profileUrl);
        StateValue<Text>{"/me/profileHighResolutionUrl"}.Set(answer.profileHighResolutionUrl);
        Changes::Tell();
        AddCoins(answer.rewardCredit);
        rewardCoin = answer.rewardCredit;
    };
    const auto log = [](const KorvaneHTTPError& error) { Log::Info("Upload Profile Fail {}", error.error); };
    return Serve(self, KorvaneClientAPI::UploadProfile,
                 {.imageHighResolution = imageBytes, .isRewardNeeded = isUpdateProfile}, {takeOver},
                 {.tells = false, .success = true, .first = log});
};

// The player isn't asked again before the next version.
ACTION(RateUs, "Rate Us", int rating) {
    // Noted before the request, so it holds even if the rating never reaches the server.
    SetIfThere("/me/lastRatedClientNumberVersion", ApplicationSettings::GetClientVersionNumber());
    return Serve(self, KorvaneClientAPI::Rate, {.rating = rating}, {Into(""), SyncUser, EarnCoins});
};

// `mainFSM` is who has opened the survey's popup.
ACTION(RequestSurvey, "RequestSurvey", Text hash, Out<bool> isSuccess, Out<int64_t> rewardCredit, Out<Error> errorCode,
       Out<Ref<SceneObject>> mainFSM) {
    isSuccess = false;
    // Two hops: the agent's "caller" is the popup, and the "caller" on the popup's own board is
    // the one wanted.
    const auto findOpener = [=, agent = self.board] {
        const auto popup = ReadValue<Ref<SceneObject>>(agent, "caller");
        mainFSM = ReadValue<Ref<SceneObject>>(popup ? Blackboard::Of(*popup) : nullptr, "caller");
    };
    // ApplyUser has to follow SyncUser, whose data it applies. A survey claimed before also looks
    // up the opener, so the graph has `mainFSM` in that case too, with `isSuccess` false and the
    // code in `errorCode`.
    return Serve(self, KorvaneClientAPI::SurveyRequest, {.surveyHash = hash},
                 {Assign(isSuccess, true), [=](const SurveyResponse& answer) { rewardCredit = answer.rewardCredit; },
                  SyncUser, ApplyUser, findOpener},
                 {.known = {{Error::ALREADY_CLAIMED_SURVEY_ERROR, findOpener}}, .first = AssignCode(errorCode)});
};

ACTION(RemoveRichText, "", Out<Text> text) {
    Text plain = text.Get();
    // `begin` stays in place after an erasure, as the text behind the tag has moved up to it. In
    // "a<b>c</b>" the first tag is at 1 to 3, so 3 characters go and leave "ac</b>"; the search
    // goes on from 1, finds the next at 2, and leaves "ac".
    for (size_t begin = 0; (begin = plain.find('<', begin)) != plain.npos;) {
        const size_t end = plain.find('>', begin);
        // A '<' that is never closed is ordinary text: "1 < 2" stays whole.
        if (end == plain.npos) break;
        plain.erase(begin, end + 1 - begin);
    }
    text = plain;
};

// Graphs still have these two, which do nothing.
ACTION(UserTutorialClaim, "", [[maybe_unused]] Text key){};

ACTION(UserTutorialSkip, "", [[maybe_unused]] Text key){};

}

}
