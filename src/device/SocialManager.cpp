/*
 * Passes requests for Facebook to the device and hands the answers to whoever asked. A slow
 * request first stores its callback and then sends the name of the method that is to receive the
 * answer; questions that are answered at once return their value directly. Login and publish
 * permission share one callback and one way of reading the answer.
 */
#include "device/SocialManager.h"

#include "device/NativeHelper.h"

namespace Korvane {

// Needs the component in the scene: the name of its object is what the device is given.
void SocialManager::Initialize() { FacebookManager("Initialize", {Instance()->sceneObject->name}); }

void SocialManager::LoginFB(LoginCallback callback) {
    Instance()->loginFBCallback = std::move(callback);
    FacebookManager("LoginFB", {"OnLoginFBCallback"});
}

void SocialManager::GetPublishPermission(LoginCallback callback) {
    // Takes the place of a login that is still waiting, whose caller then hears nothing.
    Instance()->loginFBCallback = std::move(callback);
    FacebookManager("GetPublishPermissionFB", {"OnLoginFBCallback"});
}

void SocialManager::OnLoginFBCallback(const std::string& answer) {
    std::string id;
    try {
        // {"id":"42"} gives 42. "Error" isn't JSON and is sorted out before parsing.
        if (answer != "Error") id = Json::Parse(answer)["id"].Text();
    } catch (const Json::ParseError&) {
        Log::Warning("the answer to a login with Facebook can't be read");
    }
    // An error, an unreadable text and an empty id all end as no response, so the caller has one
    // case of failure to handle.
    AnswerOnce(loginFBCallback, id.empty() ? std::nullopt : std::optional(FacebookLoginResponse{id}));
}

void SocialManager::LogoutFB() {
    FacebookManager("LogoutFB");
    // The external user id goes together with the login.
    NativeHelper::RemoveExternalUserId();
}

std::string SocialManager::GetFacebookAccessToken() {
    // A long-lived token goes before the device's own. Without the component, or before such a
    // token has come, the device is asked.
    if (Instance() && !Instance()->facebookLongLivedAccessToken.empty())
        return Instance()->facebookLongLivedAccessToken;
    return FacebookManager("GetAccessTokenFB").To<std::string>();
}

bool SocialManager::HasPermission(const std::string& permission) {
    return FacebookManager("HasPermissionFB", {permission}).To<bool>();
}

void SocialManager::ShareFB(const std::string& linkUrl, const std::string& title, const std::string& description,
                            const std::string& imageUrl, const std::string& encodedAction, TextCallback callback) {
    Instance()->shareFBCallback = std::move(callback);
    FacebookManager("ShareFB", {linkUrl, title, description, imageUrl, encodedAction, "OnShareFBCallback"});
}

void SocialManager::InviteFB(const std::string& message, const std::string& title, TextCallback callback) {
    Instance()->inviteFBCallback = std::move(callback);
    FacebookManager("GameRequestFB", {message, title, "OnInviteFBCallback"});
}

bool SocialManager::GetAvailableFacebookMessenger(const std::string& linkUrl) {
    return FacebookManager("GetAvailableFacebookMessengerFB", {linkUrl}).To<bool>();
}

void SocialManager::ShareMessengerFB(const std::string& linkUrl, TextCallback callback) {
    Instance()->shareMessengerFBCallback = std::move(callback);
    FacebookManager("ShareMessengerFB", {linkUrl, "OnShareMessengerFBCallback"});
}

// The methods named as text in the calls above are listed here, so a new name has to be changed in
// both places.
DESCRIBE(SocialManager, Component,
         OPERATIONS(SetFacebookLongLivedAccessToken, OnLoginFBCallback, OnShareFBCallback, OnInviteFBCallback,
                    OnShareMessengerFBCallback))

}
