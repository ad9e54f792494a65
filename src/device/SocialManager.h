/*
 * Declares the scene component through which the game logs in, shares and invites with Facebook.
 * The static methods are the way in; the private ones take the device's answers as text and pass
 * them to the stored callbacks. There is one callback for each kind of request, so two of the same
 * kind can't wait side by side.
 */
#pragma once

#include <optional>

#include "core/singleton/WeakComponentSingleton.h"
#include "device/NativeCall.h"

namespace Korvane {

// Exists only for a login that gave an id; a failed one is an empty optional.
struct FacebookLoginResponse {
    std::string id;
};

// Facebook, as the device has it. An answer is for the last one who has asked; a text is "Error" when nothing came of
// it.
class SocialManager : public WeakComponentSingleton<SocialManager> {
    OBJECT(SocialManager)

    using LoginCallback = Callback<void(const std::optional<FacebookLoginResponse>&)>;

    static void Initialize();

    static void LoginFB(LoginCallback callback);
    static void GetPublishPermission(LoginCallback callback);
    static void LogoutFB();
    // Works without the component as well, unlike the requests that store a callback.
    static std::string GetFacebookAccessToken();
    static bool HasPermission(const std::string& permission);

    static void ShareFB(const std::string& linkUrl, const std::string& title, const std::string& description,
                        const std::string& imageUrl, const std::string& encodedAction, TextCallback callback);
    static void InviteFB(const std::string& message, const std::string& title, TextCallback callback);
    static bool GetAvailableFacebookMessenger(const std::string& linkUrl);
    static void ShareMessengerFB(const std::string& linkUrl, TextCallback callback);

private:
    // An empty token brings GetFacebookAccessToken back to the device's own.
    void SetFacebookLongLivedAccessToken(const std::string& token) { facebookLongLivedAccessToken = token; }
    void OnLoginFBCallback(const std::string& answer);
    void OnShareFBCallback(const std::string& answer) { AnswerOnce(shareFBCallback, answer); }
    void OnInviteFBCallback(const std::string& answer) { AnswerOnce(inviteFBCallback, answer); }
    void OnShareMessengerFBCallback(const std::string& answer) { AnswerOnce(shareMessengerFBCallback, answer); }

    std::string facebookLongLivedAccessToken;
    // Serves LoginFB and GetPublishPermission alike.
    LoginCallback loginFBCallback;
    TextCallback shareFBCallback, inviteFBCallback, shareMessengerFBCallback;
};

}
