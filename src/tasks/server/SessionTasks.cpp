/*
 * Asks the server for what belongs to an open session: logging out, consents, notification
 * options, polling and joining a user group. The plain requests are rows of SESSION_TASKS, and
 * constructing SESSION_CLASSES registers a class for each row. Polling is written by hand because
 * it has to end after every answer or error, so that the graph can ask again.
 */
#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/files/Preferences.h"
#include "engine/object/Guard.h"
#include "graph/tasks/ActionTask.h"
#include "net/KorvaneClientAPI.h"
#include "net/KorvaneHTTP.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

// What a session is asked for once it is open, and how it ends.
namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// A step of both logout rows. In MainLogout it stands before KorvaneHTTP::Reset, and steps run in
// the order of the row.
void ForgetEmailValidation() { Preferences::Current().Remove("VALIDATE_EMAIL"); }

// Stands before Into("/") in its row, so the flag is already false when the answer is copied to
// the main blackboard.
void CloseTermsOfUse() { SetIfThere("/values/misc/ENABLE_TERMS_OF_USE", false); }

// clang-format off
const ServerTask SESSION_TASKS[] = {
    {"Logout", "Request Logout", KorvaneClientAPI::SsoLogout, {}, {ForgetEmailValidation}, Fail},
    {"MainLogout", "Request Logout", KorvaneClientAPI::Logout, {}, {ForgetEmailValidation, KorvaneHTTP::Reset}, Succeed},
    {"GDPRConsent", "Request GDPR Consent", KorvaneClientAPI::Consent,
        {{"version", "/values/misc/POLICY_VERSION"}}, {Into("/")}, TellAndFail},
    {"TermsOfUse", "Request TOU", KorvaneClientAPI::TermsOfUse,
        {{"contextId", "contextID"}, {"version", "/values/misc/TERMS_OF_USE_VERSION"}, {"termsOfUseType", "/termsOfUseType"}},
        {CloseTermsOfUse, Into("/")}, TellAndFail},
    {"RequestSystemOptionsUpdate", "Request System Options Update", KorvaneClientAPI::SystemOptionsUpdateRequest,
        {"pushNotification", "kudoJackpot", "kudoTournament", {"globalChat", "globalChatNotification"},
         {"kudoNewUserWelcome", "kudoNewUserNotification"}, "enablePipMode"}, {}, DontWait},
};
// clang-format on
const ServerTasks<SESSION_TASKS> SESSION_CLASSES;

// Waits for the next notifications.
class Polling : public ActionOn<Blackboard> {
    OBJECT(Polling)

    Parameter<int64_t> lastReceiveID;
    // Says how the last poll went. The task ends the same way after an answer and after an error,
    // so a graph has to read this to tell them apart.
    Parameter<bool> isError;

    std::string info() const override { return "Poll"; }

protected:
    // The task stays open after this returns; OnAnswer or OnError ends it.
    void OnExecute() override {
        KorvaneClientAPI::Poll({.lastReceivedId = lastReceiveID}, Bind(this, &Polling::OnAnswer),
                               Bind(this, &Polling::OnError));
    }

private:
    void OnAnswer(const PollResponseV1& answer) {
        // Set before the copying and cleared as its last step: if either copy throws, the clearing
        // is skipped and the poll counts as failed.
        isError = true;
        Guarded(*this, [&] {
            ClientAPI2Blackboard::Serialize(agent, answer);
            ClientAPI2Blackboard::Serialize(BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "common"),
                                            answer.common);
            isError = false;
        });
        EndAction();  // in any case, or nobody would ask again
    }
    void OnError(const KorvaneHTTPError&) {
        isError = true;
        EndAction();
    }
};
DESCRIBE(Polling, ActionTask, FIELDS(lastReceiveID, isError))

// Makes the player a member of a group that gets offers of its own.
ACTION(RegisterUserGroup, "Register User Group", At<int> targetGroupIDValue, bool ignorePopup) {
    // Without a group there is nothing to join; this counts as success and sends no request.
    if (!targetGroupIDValue) return EndNow(true);
    // Captures by value, because it runs when the answer comes, after this body has returned.
    const auto tell = [=] {
        if (!ignorePopup) OpenAlertPopup("POPUP_REGIST_GROUP_SUCCESS");
    };
    // Being a member already ends the task with success, the default of Known; ignorePopup only
    // empties the text. Any other error follows the defaults of Otherwise: the player is told, and
    // unless it is a refusal the graph stays here.
    return Serve(
        self, KorvaneClientAPI::RegisterUserGroup, {.userGroupId = *targetGroupIDValue}, {tell},
        {.known = {{Error::ALREADY_EXIST_IN_USER_GROUP_ERROR, ignorePopup ? "" : "POPUP_REGIST_GROUP_ALREADY"}}});
};

}

}
