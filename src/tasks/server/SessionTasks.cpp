#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/files/Preferences.h"
#include "engine/object/Guard.h"
#include "graph/tasks/ActionTask.h"
#include "net/KorvaneClientAPI.h"
#include "net/KorvaneHTTP.h"
#include "tasks/server/ServerTask.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

// What a session is asked for once it is open, and how it ends.
namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using namespace GlobalErrorHandler;

namespace {

void ForgetEmailValidation() { Preferences::Current().Remove("VALIDATE_EMAIL"); }

void CloseTermsOfUse() {
    if (const auto isOpen = BlackboardUtils::FindVariable<bool>("/values/misc/ENABLE_TERMS_OF_USE")) isOpen.Set(false);
}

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
    Parameter<bool> isError;

    std::string info() const override { return "Poll"; }

protected:
    void OnExecute() override {
        KorvaneClientAPI::Poll({.lastReceivedId = lastReceiveID}, Bind(this, &Polling::OnAnswer),
                               Bind(this, &Polling::OnError));
    }

private:
    void OnAnswer(const PollResponseV1& answer) {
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
class RegisterUserGroup : public ActionOn<Blackboard> {
    OBJECT(RegisterUserGroup)

    Parameter<std::string> targetGroupIDValue;  // the variable that holds it
    Parameter<bool> ignorePopup;

    std::string info() const override { return "Register User Group"; }

protected:
    void OnExecute() override {
        const auto group = BlackboardUtils::FindVariable<int>(agent, targetGroupIDValue.Get());
        if (!group) return EndAction();
        KorvaneClientAPI::RegisterUserGroup({.userGroupId = *group}, Bind(this, &RegisterUserGroup::OnAnswer),
                                            Bind(this, &RegisterUserGroup::OnError));
    }

private:
    void OnAnswer(const SimpleResponse&) { Finish("POPUP_REGIST_GROUP_SUCCESS"); }
    void OnError(const KorvaneHTTPError& error) {
        if (error.errorCode == Error::ALREADY_EXIST_IN_USER_GROUP_ERROR) Finish("POPUP_REGIST_GROUP_ALREADY");
        else GlobalError(error);
    }
    void Finish(std::string_view textKey) {
        if (!ignorePopup) OpenAlertPopup(textKey);
        EndAction();
    }
};
DESCRIBE(RegisterUserGroup, ActionTask, FIELDS(targetGroupIDValue, ignorePopup))

}

}
