/*
 * Sends the player's email, Facebook or Apple details to the server and turns the answer into an
 * outcome on which a graph can branch. The answer is copied to the task's board, earned coins are
 * added, and the outcome is chosen by comparing the answer with the stored record
 * "ssoAccountInfo". That record is shared by all three ways, and must be compared before
 * UpdateAccount overwrites it. Email and Apple report through `result`, Facebook through events.
 * LoginWithApple gathers the same Apple fields that ConnectApple sends.
 */
#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "device/SocialManager.h"
#include "engine/files/Preferences.h"
#include "engine/text/Trim.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"
#include "net/KorvaneClientAPI.h"
#include "state/Changes.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/StateValue.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

// Links the player's account to one elsewhere. The graphs don't wait for these tasks, but for what they report.
namespace Korvane::Tasks::Actions {

using namespace ClientModels;
using namespace BlackboardUtils;
using GlobalErrorHandler::OpenErrorOKPopup;

namespace {

// Read from the preferences anew for each request, so all three ways of linking report the same
// saved context.
std::string GetFunnelContext() { return Preferences::Current().GetText("VIP_CLUB_FUNNEL_CONTEXT_ID"); }

// Gives null as long as no account record exists, which ConnectEmail takes as the sign of a first
// link.
Blackboard* FindAccount() { return FindVariable<Ref<Blackboard>>("/ssoAccountInfo").Or(nullptr); }
// Creates the record on the first link and fills it before telling of the change, so that
// listeners find the new values.
void UpdateAccount(const SsoConnectResponse& answer) {
    ClientAPI2Blackboard::Serialize(GetOrCreateBlackboard(MainBlackboard::Get(), "ssoAccountInfo"),
                                    answer.ssoAccountInfo);
    Changes::Tell();
}

// Whether no account of that kind has been linked before. Then the player takes over its name and picture.
bool IsFirstLink(const SsoConnectResponse& answer, std::string_view accountId) {
    // Must run before UpdateAccount, which would fill in the id and make a first link look like a
    // repeated one. With a sign-in and an empty stored "facebookId" this is true; with "123"
    // stored it is false.
    return answer.successSignIn && BlackboardQueryUtils::ReadValue<std::string>(FindAccount(), accountId).empty();
}
void TakeOver(const SsoConnectResponse& answer) {
    UpdateAccount(answer);
    // The account record is updated even if the answer brings no user details; only the profile is
    // then left as it was.
    if (!answer.updatedUserInfo) return;
    const SsoConnectUpdatedUserInfo& user = *answer.updatedUserInfo;
    Blackboard* const main = MainBlackboard::Get();
    ClientAPI2Blackboard::Serialize(GetOrCreateBlackboard(main, "updatedUserInfo"), user);
    Blackboard* const me = GetOrCreateBlackboard(main, "me");
    SetOrCreateValue(me, "name", user.name);
    SetOrCreateValue(me, "profileUrl", user.profileUrl);
    // Both sizes take the one address from the answer, so an old large picture doesn't stay beside
    // a new small one.
    SetOrCreateValue(me, "profileHighResolutionUrl", user.profileUrl);
    SetOrCreateValue(me, "gender", user.gender);
}

// What the tasks around an Apple id have in common: who the player is there, and what the graph waits for.
struct AppleParameters {
    Parameter<std::string> appleUserIdKeyValue;
    Parameter<std::string> appleUserIdTokenKeyValue;
    Parameter<std::string> appleUserEmailValue;
    Parameter<std::string> appleUserFirstNameValue;
    Parameter<std::string> appleUserLastNameValue;
    Parameter<std::string> result;
    StringTableType stringTableType = StringTableType::Global;

    // The graph waits for the result, so a refusal has to set it as well as open the popup. The
    // text comes from the table chosen by stringTableType, the global one by default.
    void Refuse(std::string_view textKey) {
        OpenErrorOKPopup(StringTableUtils::GetString(stringTableType, textKey), "OK", nullptr);
        result = "OnError";
    }
};
// Self is the task that the fields are described for, so both Apple tasks can share one list of
// the parameters they inherit.
template <class Self>
Fields GetAppleFields() {
    return FIELDS(appleUserIdKeyValue, appleUserIdTokenKeyValue, appleUserEmailValue, appleUserFirstNameValue,
                  appleUserLastNameValue, result, stringTableType);
}

}

namespace ClientAPI {

namespace {

// Signs in where the device can. Another device calls OnHandleResponseFromApple; this one has no such way.
class LoginWithApple : public ActionTask, public AppleParameters {
    OBJECT(LoginWithApple)

    std::string info() const override { return "Login With Apple"; }

    // On an error the Apple fields keep their values. Otherwise the result is set last, so a graph
    // that waits for it finds the other fields filled.
    void OnHandleResponseFromApple(std::string userId, std::string idToken, std::string email, std::string firstName,
                                   std::string surname, std::string error) {
        if (!error.empty()) return Refuse("ERROR_APPLE_LOGIN");
        appleUserIdKeyValue = userId;
        appleUserIdTokenKeyValue = idToken;
        appleUserEmailValue = email;
        appleUserFirstNameValue = firstName;
        appleUserLastNameValue = surname;
        result = "OnSuccess";
    }

protected:
    void OnExecute() override {
        Refuse("ERROR_APPLE_LOGIN");
        EndAction();
    }
};
DESCRIBE(LoginWithApple, ActionTask, GetAppleFields<LoginWithApple>(), OPERATIONS(OnHandleResponseFromApple))

class ConnectEmail : public InstantOn<Blackboard> {
    OBJECT(ConnectEmail)

    Parameter<std::string> email;
    // Input and output at once: Perform writes the trimmed code back.
    Parameter<std::string> validationCode;
    Parameter<std::string> result;
    // Written only together with a refusal. After a success it still holds the earlier text, so
    // read it only when the result is "OnRetry" or "OnError".
    Parameter<std::string> errorMessage;

    std::string info() const override { return "Connect Email"; }

protected:
    void Perform() override {
        // The graph waits for this to change, so the outcome of an earlier try, such as "OnRetry",
        // has to go before the request is sent.
        result = "";
        validationCode = TrimCode(validationCode.Get());
        KorvaneClientAPI::SsoConnectEmail(
            {.email = email, .validationCode = validationCode, .contextId = GetFunnelContext()},
            Bind(this, &ConnectEmail::OnAnswer), Bind(this, &ConnectEmail::OnError));
    }

private:
    void OnAnswer(const SsoConnectResponse& answer) {
        if (!agent) return;
        ClientAPI2Blackboard::Serialize(agent, answer);
        BlackboardQueryUtils::AddCoins(answer.earnCredit);
        // The order of the cases matters. A sign-in with no record yet is a new join. With a
        // record in place, an associated user comes first: if successSignIn and associatedUser are
        // both set, the result is "OnExistJoin" and the record stays unchanged. Only a sign-in
        // without an associated user gives "OnSecondsValidate" and updates the record.
        if (answer.successSignIn && !FindAccount()) {
            UpdateAccount(answer);
            result = "OnNewJoin";
        } else if (answer.associatedUser) {
            result = "OnExistJoin";
        } else if (answer.successSignIn) {
            UpdateAccount(answer);
            result = "OnSecondsValidate";
        } else {
            Refuse("POPUP_JOIN_ALREADY_EMAIL", "OnError");
        }
    }
    void OnError(const KorvaneHTTPError& error) {
        // A wrong code and other refusals let the player try again, while an address bound
        // elsewhere ends in "OnError". What isn't a refusal goes to the global handler, and the
        // result stays empty.
        if (error.errorCode == Error::INVALID_VALIDATION_CODE) Refuse("POPUP_EMAIL_JOIN_INVALID_CODE_TEXT", "OnRetry");
        else if (error.errorCode == Error::ALREADY_BOUND_ACCOUNT_ERROR) Refuse("POPUP_JOIN_ALREADY_EMAIL", "OnError");
        else if (GlobalErrorHandler::IsRefusal(error)) Refuse("ERROR_SOMETHING_WRONG", "OnRetry");
        else GlobalErrorHandler::GlobalError(error);
    }
    void Refuse(std::string_view textKey, const char* outcome) {
        // The message is set before the result, since the result is what sets the graph going.
        errorMessage = StringTableUtils::GetGlobalText(textKey);
        result = outcome;
    }
};
DESCRIBE(ConnectEmail, InstantTask, FIELDS(email, validationCode, result, errorMessage))

// Tells its graph by events.
class ConnectFacebook : public InstantOn<Blackboard> {
    OBJECT(ConnectFacebook)

    Parameter<std::string> id;

    std::string info() const override { return "Connect Facebook"; }

protected:
    void Perform() override {
        KorvaneClientAPI::SsoConnectFacebook(
            {.facebookId = id, .contextId = GetFunnelContext()},
            [task = Ref(this)](const SsoConnectResponse& answer) {
                // Coins are added before the task is checked, so they count even if the task or
                // its board is gone when the answer comes.
                BlackboardQueryUtils::AddCoins(answer.earnCredit);
                if (task && task->agent) task->Connect(answer);
            },
            Bind(this, &ConnectFacebook::OnError));
    }

private:
    // A first link is tested first, while the stored record is still the old one. After that,
    // either a repeated sign-in or an associated user gives "OnExistJoin", without touching the
    // account record. Only an answer with neither is refused.
    void Connect(const SsoConnectResponse& answer) {
        ClientAPI2Blackboard::Serialize(agent, answer);
        if (IsFirstLink(answer, "facebookId")) {
            TakeOver(answer);
            // TakeOver copies only name, pictures and gender to the player's own record, so the
            // upload count has to be set here.
            if (answer.updatedUserInfo)
                BlackboardQueryUtils::StateValue<int>{"/me/profileImageUploadCount"}.Set(
                    answer.updatedUserInfo->profileImageUploadCount);
            Tell({"OnNewJoin"});
        } else if (!answer.successSignIn && !answer.associatedUser) {
            Refuse("POPUP_JOIN_ALREADY_FACEBOOK");
        } else {
            Tell({"OnExistJoin"});
        }
    }
    // Unlike the other two ways, every error here ends in Refuse, so the graph gets its "Error"
    // event for failures of the connection too.
    void OnError(const KorvaneHTTPError& error) {
        if (error.errorCode == Error::ALREADY_BOUND_ACCOUNT_ERROR) Refuse("POPUP_JOIN_ALREADY_FACEBOOK");
        else if (error.errorCode == Error::FACEBOOK_ERROR) Refuse("ERROR_CONNECT_FACEBOOK_FAILED");
        else Refuse("POPUP_JOIN_FAIL_TO_FACEBOOK");
    }
    // The device doesn't stay signed in with an account that isn't linked.
    void Refuse(const char* textKey) {
        if (SocialManager::Instance()) SocialManager::LogoutFB();
        Tell({"Error", 0, textKey});
    }
    void Tell(const EventData& event) {
        // Without an agent, or without a graph on its object, the event is dropped.
        if (auto* const owner = GetAgent() ? GetAgent()->sceneObject->Get<GraphOwner>() : nullptr)
            owner->SendEvent(event);
    }
};
DESCRIBE(ConnectFacebook, InstantTask, FIELDS(id))

}

}

namespace Sso {

namespace {

// Links the player's account to an Apple id. The graph doesn't wait for the task, but for its result.
class ConnectApple : public ActionOn<Blackboard>, public AppleParameters {
    OBJECT(ConnectApple)

    std::string info() const override { return "Connect Apple"; }

protected:
    void OnExecute() override {
        result = "";
        KorvaneClientAPI::SsoConnectApple(
            {.email = appleUserEmailValue,
             .firstName = appleUserFirstNameValue,
             .lastName = appleUserLastNameValue,
             .idToken = appleUserIdTokenKeyValue,
             .contextId = GetFunnelContext()},
            [task = Ref(this)](const SsoConnectResponse& answer) {
                // Added even if the task is gone by now, as with Facebook.
                BlackboardQueryUtils::AddCoins(answer.earnCredit);
                if (task && task->agent) task->Connect(answer);
            },
            Bind(this, &ConnectApple::OnError));
        EndAction();
    }

private:
    // A first link is judged by the stored "appleId", not by whether a record exists at all. A
    // player who has linked only an email so far therefore gets "OnNewJoin" here, where
    // ConnectEmail would no longer give it.
    void Connect(const SsoConnectResponse& answer) {
        ClientAPI2Blackboard::Serialize(agent, answer);
        if (IsFirstLink(answer, "appleId")) {
            TakeOver(answer);
            result = "OnNewJoin";
        } else if (answer.associatedUser) {
            result = "OnExistJoin";
        } else if (answer.successSignIn) {
            UpdateAccount(answer);
            result = "OnSecondsValidate";
        } else {
            Refuse("POPUP_JOIN_ALREADY_EMAIL");
        }
    }
    // Refusals open a popup and set "OnError". Other errors go to the global handler and leave the
    // result empty.
    void OnError(const KorvaneHTTPError& error) {
        if (error.errorCode == Error::ALREADY_BOUND_ACCOUNT_ERROR) Refuse("POPUP_JOIN_ALREADY_EMAIL");
        else if (GlobalErrorHandler::IsRefusal(error)) Refuse("ERROR_APPLE_LOGIN");
        else GlobalErrorHandler::GlobalError(error);
    }
};
DESCRIBE(ConnectApple, ActionTask, GetAppleFields<ConnectApple>())

}

}

}
