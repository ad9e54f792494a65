/*
 * Connects task graphs to the Facebook login, sharing and invites, and to rewarded video ads. The
 * login tasks give SocialManager a callback from AfterFacebookLogin, which stores the user's id
 * and then raises an event on the graph's scene object. Sharing answers by an event too, while
 * logout and invites send none from here.
 */
#include "app/ads/VideoAdsController.h"
#include "app/errors/GlobalErrorHandler.h"
#include "device/SocialManager.h"
#include "events/EventSender.h"
#include "tasks/MetaTask.h"

// These end at once. Their graph hears of the outcome by an event.
namespace Korvane::MetaTasks {

namespace {

Callback<void()> TellGraphLater(const TaskCall& self, const EventData& event) {
    // Copies the object and the event, as the callback may run long after self is gone.
    return [agent = self.sceneObject, event] { EventSender::SendEvent(agent, event); };
}

SocialManager::LoginCallback AfterFacebookLogin(const TaskCall& self, Out<Text> id, Callback<void()> onFailed) {
    return [=, onSuccess = TellGraphLater(self, {"OnLoginSuccess"})](const auto& user) {
        if (!user) return onFailed();
        // Stored before the event goes out, so that a graph reacting to OnLoginSuccess already
        // finds the id. After a failure the id keeps its old value.
        id = user->id;
        onSuccess();
    };
}

constexpr const char* FACEBOOK_FAILURE = "POPUP_JOIN_FAIL_TO_FACEBOOK";

}

ACTION(InitializeSocialManager, "Initialize SocialManager") { SocialManager::Initialize(); };
ACTION(InitializeVideoAdsController, "Initialize VideoAdsController") { VideoAdsController::Initialize(); };

ACTION(LoginFacebook, "Login FB", Out<Text> id) {
    // OnLoginFailed is handed on to the popup as its callback, so it is not sent at the moment the
    // login fails.
    SocialManager::LoginFB(AfterFacebookLogin(self, id, [tell = TellGraphLater(self, {"OnLoginFailed"})] {
        GlobalErrorHandler::OpenErrorOKPopup(GetGlobalText(FACEBOOK_FAILURE), GetGlobalText("BUTTON_OK"), tell);
    }));
};
// The graph has to leave this one by the event.
ACTION(GetFacebookPublishPermission, "Login FB with publish permission", Out<Text> id)->Routine {
    SocialManager::GetPublishPermission(
        AfterFacebookLogin(self, id, TellGraphLater(self, {"OnLoginError", 0, FACEBOOK_FAILURE})));
    while (true) co_await Seconds(60);
};
ACTION(LogoutFacebook, "Logout Facebook") { SocialManager::LogoutFB(); };

ACTION(ShareFacebook, "Share Facebook", Text linkUrl, Text title, Text desc, Text imageUrl, Text encodedAction) {
    SocialManager::ShareFB(linkUrl, title, desc, imageUrl, encodedAction,
                           [agent = self.sceneObject](const Text& answer) {
                               // Just the exact answer "Error" counts as a failure; an empty
                               // answer gives OnShareSuccess.
                               EventSender::SendEvent(agent, {answer == "Error" ? "OnShareError" : "OnShareSuccess"});
                           });
};
ACTION(InviteFacebook, "Invite Facebook", Text requestMessage, Text requestTitle) {
    SocialManager::InviteFB(requestMessage, requestTitle, nullptr);
};

ACTION(ShowRewardedVideoAds, "Show Rewarded Video", Text placement) {
    return VideoAdsController::ShowVideoAds(placement, self.sceneObject);
};

}
