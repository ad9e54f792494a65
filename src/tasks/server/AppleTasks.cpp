/*
 * Signs players in with Apple and links an Apple id to the player's account. Both tasks report
 * through a result string that names how it went. LoginWithApple takes the id, token and names
 * from the device's callback. ConnectApple sends its fields to the server and ends its action at
 * once; when the answer comes, it credits coins, stores the account data in the main blackboard
 * and picks the result.
 */
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "graph/runtime/tasks/ActionTask.h"
#include "net/GlobalErrorHandler.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "wire/copiers/ClientAPI2Blackboard.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

// Accounts of players who sign in with Apple.
namespace Korvane::Tasks::Actions {

using namespace ClientModels;
using namespace BlackboardUtils;
using GlobalErrorHandler::OpenErrorOKPopup;

namespace ClientAPI {

namespace {

// Signs in where the device can. Another device calls OnHandleResponseFromApple; this one has no such way.
class LoginWithApple : public ActionTask {
    OBJECT(LoginWithApple)

    Parameter<std::string> appleUserIdKeyValue;
    Parameter<std::string> appleUserIdTokenKeyValue;
    Parameter<std::string> appleUserEmailValue;
    Parameter<std::string> appleUserFirstNameValue;
    Parameter<std::string> appleUserLastNameValue;
    Parameter<std::string> result;
    StringTableType stringTableType = StringTableType::Global;

    std::string info() const override { return "Login With Apple"; }

    // An error text leads to Refuse and leaves the account fields alone. On success result is
    // written last, so whoever waits for it finds the fields filled.
    void OnHandleResponseFromApple(std::string userId, std::string idToken, std::string email, std::string firstName,
                                   std::string surname, std::string error) {
        if (!error.empty()) return Refuse();
        appleUserIdKeyValue = userId;
        appleUserIdTokenKeyValue = idToken;
        appleUserEmailValue = email;
        appleUserFirstNameValue = firstName;
        appleUserLastNameValue = surname;
        result = "OnSuccess";
    }

protected:
    // Refuses straight away, so a run shows the popup and ends with "OnError".
    void OnExecute() override {
        Refuse();
        EndAction();
    }

private:
    void Refuse() {
        OpenErrorOKPopup(StringTableUtils::GetString(stringTableType, "ERROR_APPLE_LOGIN"), "OK", nullptr);
        result = "OnError";
    }
};
DESCRIBE(LoginWithApple, ActionTask,
         FIELDS(appleUserIdKeyValue, appleUserIdTokenKeyValue, appleUserEmailValue, appleUserFirstNameValue,
                appleUserLastNameValue, result, stringTableType),
         OPERATIONS(OnHandleResponseFromApple))

}

}

namespace Sso {

namespace {

// Links the player's account to an Apple id. The graph doesn't wait for the task, but for its result.
class ConnectApple : public ActionOn<Blackboard> {
    OBJECT(ConnectApple)

    Parameter<std::string> appleUserIdKeyValue;
    Parameter<std::string> appleUserIdTokenKeyValue;
    Parameter<std::string> appleUserEmailValue;
    Parameter<std::string> appleUserFirstNameValue;
    Parameter<std::string> appleUserLastNameValue;
    Parameter<std::string> result;
    StringTableType stringTableType = StringTableType::Global;

    std::string info() const override { return "Connect Apple"; }

protected:
    void OnExecute() override {
        // Written before the request goes out, so that a value set by the answer or by an error is
        // the one that stays.
        result = "";
        KorvaneClientAPI::SsoConnectApple(
            {.email = appleUserEmailValue,
             .firstName = appleUserFirstNameValue,
             .lastName = appleUserLastNameValue,
             .idToken = appleUserIdTokenKeyValue,
             .contextId = Preferences::Current().GetText("VIP_CLUB_FUNNEL_CONTEXT_ID")},
            [task = Ref(this)](const SsoConnectResponse& answer) {
                // The coins are the player's even if the task or its agent is gone when the answer
                // comes. Storing the answer and choosing a result need both.
                BlackboardQueryUtils::AddCoins(answer.earnCredit);
                if (task && task->agent) task->result = task->Connect(answer);
            },
            Bind(this, &ConnectApple::OnError));
        EndAction();
    }

private:
    // Turns the answer into one result. The order of the checks matters: a first link, an
    // associated user, a repeated sign-in, and last the refusal with its popup.
    std::string Connect(const SsoConnectResponse& answer) {
        ClientAPI2Blackboard::Serialize(agent, answer);
        Blackboard* const main = MainBlackboard::Get();
        const auto account = FindVariable<Ref<Blackboard>>("/ssoAccountInfo").Or(nullptr);
        // A sign-in counts as new while the stored account has no appleId. This must be read
        // before the new account data is written, or the id just received would make the account
        // look old.
        if (answer.successSignIn && BlackboardQueryUtils::ReadValue<std::string>(account, "appleId").empty()) {
            ClientAPI2Blackboard::Serialize(GetOrCreateBlackboard(main, "ssoAccountInfo"), answer.ssoAccountInfo);
            if (answer.updatedUserInfo) UpdateMe(*answer.updatedUserInfo);
            return "OnNewJoin";
        }
        // Comes before the plain sign-in case, so an associated user gives "OnExistJoin" and
        // leaves the stored account data untouched even if successSignIn is set.
        if (answer.associatedUser) return "OnExistJoin";
        if (answer.successSignIn) {
            ClientAPI2Blackboard::Serialize(account, answer.ssoAccountInfo);
            return "OnSecondsValidate";
        }
        Tell("POPUP_JOIN_ALREADY_EMAIL");
        return "OnError";
    }
    // Keeps the server's data whole under "updatedUserInfo" and copies single fields to "me",
    // where profileUrl fills both picture fields.
    static void UpdateMe(const SsoConnectUpdatedUserInfo& user) {
        Blackboard* const main = MainBlackboard::Get();
        ClientAPI2Blackboard::Serialize(GetOrCreateBlackboard(main, "updatedUserInfo"), user);
        Blackboard* const me = GetOrCreateBlackboard(main, "me");
        SetOrCreateValue(me, "name", user.name);
        SetOrCreateValue(me, "profileUrl", user.profileUrl);
        SetOrCreateValue(me, "profileHighResolutionUrl", user.profileUrl);
        SetOrCreateValue(me, "gender", user.gender);
    }

    // Two codes have their own popup and set the result. Other errors go to the global handler,
    // and result keeps the value from OnExecute.
    void OnError(const KorvaneHTTPError& error) {
        if (error.errorCode == Error::APPLE_ERROR) Tell("ERROR_APPLE_LOGIN");
        else if (error.errorCode == Error::ALREADY_BOUND_ACCOUNT_ERROR) Tell("POPUP_JOIN_ALREADY_EMAIL");
        else return GlobalErrorHandler::GlobalError(error);
        result = "OnError";
    }
    void Tell(std::string_view textKey) {
        OpenErrorOKPopup(StringTableUtils::GetString(stringTableType, textKey), "OK", nullptr);
    }
};
DESCRIBE(ConnectApple, ActionTask,
         FIELDS(appleUserIdKeyValue, appleUserIdTokenKeyValue, appleUserEmailValue, appleUserFirstNameValue,
                appleUserLastNameValue, result, stringTableType))

}

}

}
