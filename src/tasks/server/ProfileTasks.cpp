#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/text/Trim.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/social/Friends.h"
#include "tasks/server/ServerTask.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

// Which account the device plays with, and what others see of the player.
namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using GlobalErrorHandler::GlobalError;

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

class ValidateEmail : public ActionOn<Blackboard> {
    OBJECT(ValidateEmail)

    Parameter<std::string> email;
    Parameter<bool> useValidateEmail;  // one that has an account already is refused
    Parameter<std::string> errorPopupStringKey;

    std::string info() const override { return "Validate Email"; }

protected:
    void OnExecute() override {
        KorvaneClientAPI::SsoValidateEmail({.email = email, .errorIfExists = useValidateEmail},
                                           Bind(this, &ValidateEmail::OnAnswer), Bind(this, &ValidateEmail::OnError));
    }

private:
    void OnAnswer(const SimpleResponse& answer) {
        ClientAPI2Blackboard::Serialize(agent, answer);
        EndAction();
    }
    void OnError(const KorvaneHTTPError& error) {
        if (error.errorCode == Error::INVALID_PARAM_FORMAT_ERROR) Refuse("POPUP_JOIN_FAIL_TO_EMAIL_FORMAT_ERROR");
        else if (error.errorCode == Error::ALREADY_EXIST_EMAIL_ERROR) Refuse("POPUP_JOIN_FAIL_TO_EXIST_EMAIL");
        else GlobalError(error);
    }
    void Refuse(const char* textKey) {
        errorPopupStringKey = textKey;
        EndAction(false);
    }
};
DESCRIBE(ValidateEmail, ActionTask, FIELDS(email, useValidateEmail, errorPopupStringKey))

class EditUserProfile : public ActionOn<Blackboard> {
    OBJECT(EditUserProfile)

    Parameter<std::string> userName;
    Parameter<std::string> countryCode;
    Parameter<std::string> message;
    Parameter<Gender> gender;
    Parameter<int> age;
    Parameter<bool> isSuccess;
    Parameter<Error> error;

    std::string info() const override { return "Edit user info"; }

protected:
    void OnExecute() override {
        if (Trim(userName.Get()).empty()) return Refuse(Error::UNKNOWN);
        KorvaneClientAPI::EditUserProfile(
            {.name = userName, .gender = gender, .age = age, .message = message, .country = countryCode},
            Bind(this, &EditUserProfile::OnAnswer), Bind(this, &EditUserProfile::OnError));
    }

private:
    void OnAnswer(const UserEditMeResponse& answer) {
        ClientAPI2Blackboard::Serialize(MainBlackboard::Get(), answer);
        isSuccess = true;
        EndAction();
    }
    void OnError(const KorvaneHTTPError& httpError) {
        if (httpError.errorCode == Error::UTF8_FORMAT_ERROR) Refuse(httpError.errorCode);
        else GlobalError(httpError);
    }
    void Refuse(Error why) {
        error = why;
        isSuccess = false;
        EndAction();
    }
};
DESCRIBE(EditUserProfile, ActionTask, FIELDS(userName, countryCode, message, gender, age, isSuccess, error))

class GetUserProfile : public ActionOn<Blackboard> {
    OBJECT(GetUserProfile)

    Parameter<std::string> userId;

    std::string info() const override { return "Request userinfo " + userId.Text(); }

protected:
    void OnExecute() override {
        if (userId.Get().empty()) return EndAction(false);
        KorvaneClientAPI::GetUserProfile({.targetUserId = userId}, Bind(this, &GetUserProfile::OnAnswer), GlobalError);
    }

private:
    void OnAnswer(const UserInfoProfileResponse& answer) {
        if (!agent) return;
        Blackboard* const profile = GetOrCreateBlackboard(agent, "userInfoResponse");
        ClientAPI2Blackboard::Serialize(profile, answer);
        SetOrCreateValue(agent, "recordList", ReadValue<BlackboardList>(profile, "recordList"));
        SetOrCreateValue(agent, "facebookFriendCount", answer.facebookFriendCount);
        SetOrCreateValue(agent, "acceptedFriendCount", static_cast<int>(GetFriendList(true).size()));
        SetOrCreateValue(agent, "isBlocked", answer.isBlocked);
        SetOrCreateValue(agent, "_userInfo", GetOrCreateBlackboard(profile, "user"));
        EndAction();
    }
};
DESCRIBE(GetUserProfile, ActionTask, FIELDS(userId))

class UploadImage : public ActionOn<Blackboard> {
    OBJECT(UploadImage)

    Parameter<std::string> bytes;
    Parameter<bool> isAsync;  // doesn't wait for the answer

    std::string info() const override { return isAsync ? "Request Upload Image - Async" : "Request Upload Image"; }

protected:
    void OnExecute() override {
        if (isAsync) {
            KorvaneClientAPI::UploadImage({.screenshot = bytes}, nullptr, GlobalError);
            EndAction();
        } else {
            KorvaneClientAPI::UploadImage({.screenshot = bytes}, Bind(this, &UploadImage::OnAnswer), GlobalError);
        }
    }

private:
    void OnAnswer(const UploadImageResponse& answer) {
        ClientAPI2Blackboard::Serialize(agent, answer);
        EndAction();
    }
};
DESCRIBE(UploadImage, ActionTask, FIELDS(bytes, isAsync))

class UploadProfilePicture : public ActionTask {
    OBJECT(UploadProfilePicture)

    Parameter<std::string> imageBytes;
    Parameter<bool> isUpdateProfile;  // the first one is rewarded
    Parameter<int64_t> rewardCoin;

    std::string info() const override { return "Upload user pic"; }

protected:
    void OnExecute() override {
        Log::Info("UploadProfilePicture");
        rewardCoin = 0;
        KorvaneClientAPI::UploadProfile(
            {.imageHighResolution = imageBytes, .isRewardNeeded = isUpdateProfile},
            [task = Ref(this)](const UserProfileUploadResponse& answer) {
                TakeOver(answer);
                if (task) task->Finish(answer.rewardCredit);
            },
            Bind(this, &UploadProfilePicture::OnError));
    }

private:
    static void TakeOver(const UserProfileUploadResponse& answer) {
        StateValue<std::string>{"/me/profileUrl"}.Set(answer.profileUrl);
        StateValue<std::string>{"/me/profileHighResolutionUrl"}.Set(answer.profileHighResolutionUrl);
        AddCoins(answer.rewardCredit);
    }
    void Finish(int64_t reward) {
        rewardCoin = reward;
        EndAction();
    }
    void OnError(const KorvaneHTTPError& error) {
        Log::Info("Upload Profile Fail {}", error.error);
        EndAction();
    }
};
DESCRIBE(UploadProfilePicture, ActionTask, FIELDS(imageBytes, isUpdateProfile, rewardCoin))

class RateUs : public ActionOn<Blackboard> {
    OBJECT(RateUs)

    Parameter<int> rating;

    std::string info() const override { return "Rate Us"; }

protected:
    void OnExecute() override {
        // The player isn't asked again before the next version.
        if (const auto version = FindVariable<int>("/me/lastRatedClientNumberVersion"))
            version.Set(ApplicationSettings::GetClientVersionNumber());
        KorvaneClientAPI::Rate(
            {.rating = rating},
            [task = Ref(this)](const RateResponse& answer) {
                if (task) ClientAPI2Blackboard::Serialize(task->agent, answer);
                UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
                AddCoins(answer.earnCredit);
                if (task) task->EndAction();
            },
            GlobalError);
    }
};
DESCRIBE(RateUs, ActionTask, FIELDS(rating))

class RequestSurvey : public ActionOn<Blackboard> {
    OBJECT(RequestSurvey)

    Parameter<std::string> hash;
    Parameter<bool> isSuccess;
    Parameter<int64_t> rewardCredit;
    Parameter<Error> errorCode;
    Parameter<Ref<SceneObject>> mainFSM;  // who has opened the survey's popup

    std::string info() const override { return "RequestSurvey"; }

protected:
    void OnExecute() override {
        KorvaneClientAPI::SurveyRequest(
            {.surveyHash = hash},
            [task = Ref(this)](const SurveyResponse& answer) {
                UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
                ApplyUserSyncInfo(true);
                if (task) task->Succeed(answer.rewardCredit);
            },
            Bind(this, &RequestSurvey::OnError));
    }

private:
    void Succeed(int64_t reward) {
        isSuccess = true;
        rewardCredit = reward;
        Finish();
    }
    void OnError(const KorvaneHTTPError& error) {
        isSuccess = false;
        errorCode = error.errorCode;
        if (error.errorCode == Error::ALREADY_CLAIMED_SURVEY_ERROR) Finish();
        else GlobalError(error);
    }
    void Finish() {
        const Ref<SceneObject> popup = ReadValue<Ref<SceneObject>>(agent, "caller");
        mainFSM = popup ? ReadValue<Ref<SceneObject>>(Blackboard::Of(*popup), "caller") : nullptr;
        EndAction();
    }
};
DESCRIBE(RequestSurvey, ActionTask, FIELDS(hash, isSuccess, rewardCredit, errorCode, mainFSM))

class RemoveRichText : public InstantTask {
    OBJECT(RemoveRichText)

    Parameter<std::string> text;

protected:
    void Perform() override {
        std::string plain = text;
        for (size_t begin = 0; (begin = plain.find('<', begin)) != plain.npos;) {
            const size_t end = plain.find('>', begin);
            if (end == plain.npos) break;
            plain.erase(begin, end + 1 - begin);
        }
        text = plain;
    }
};
DESCRIBE(RemoveRichText, InstantTask, FIELDS(text))

// Graphs still have these two, which do nothing.
class UserTutorialClaim : public ActionTask {
    OBJECT(UserTutorialClaim)

    Parameter<std::string> key;

protected:
    void OnExecute() override { EndAction(); }
};
DESCRIBE(UserTutorialClaim, ActionTask, FIELDS(key))

class UserTutorialSkip : public UserTutorialClaim {
    OBJECT(UserTutorialSkip)
};
DESCRIBE(UserTutorialSkip, UserTutorialClaim)

}

}
