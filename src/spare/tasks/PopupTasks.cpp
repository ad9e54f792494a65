/*
 * Actions that open small popups, wait for the lounge's welcome, or lead the player to web pages,
 * mail and sharing. The popup actions go through OpenFor, which builds the scene, fills its
 * blackboard and returns the object for the graph to keep.
 */
#include "analytics/BiEventUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/host/Analytics.h"
#include "core/settings/ApplicationSettings.h"
#include "device/NativeHelper.h"
#include "device/SocialManager.h"
#include "engine/text/Encoding.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "state/Features.h"
#include "state/metagames/VipLounge.h"
#include "tasks/MetaTask.h"
#include "tasks/ViewTask.h"

// Small popups, and links that lead out of the app.
namespace Korvane::MetaTasks {

namespace {

ObjectRef OpenFor(const TaskCall& task, const Text& scene,
                  std::initializer_list<std::pair<const char*, Text>> texts = {}) {
    const ObjectRef popup = MetaObjectUtils::MakeScene(scene, MetaPopupUtils::PopupManagerAreaTransform());
    // The texts and the caller are set before OpenPopup, so the popup has them from the moment it
    // opens.
    for (const auto& [key, text] : texts) BlackboardUtils::SetOrCreateValue(Blackboard::Of(*popup), key, text);
    MetaObjectUtils::SetCalleeCaller(*popup, task.sceneObject);
    MetaPopupUtils::OpenPopup(popup);
    return popup;
}

}

ACTION(OpenOopsiesPopup, "Open Oopsies Popup", Text titleKey, Text textKey, Out<ObjectRef> savePopupObj) {
    // With either key empty no popup is opened, and savePopupObj keeps its old value.
    if (titleKey.empty() || textKey.empty()) return;
    savePopupObj = OpenFor(self, "Popup Compensation Scene",
                           {{"_title", GetGlobalText(titleKey)}, {"_content", GetGlobalText(textKey)}});
};

ACTION(OpenWelcomeBackPopup, "Open Welcome Back", bool accountRemovalRequested, Out<ObjectRef> savePopupObj) {
    if (accountRemovalRequested) savePopupObj = OpenFor(self, "Popup Delete Account Welcome Back Scene");
};

ACTION(CheckWelcomeVipLounge, "CheckWelcomeVipLounge", bool isNotVIPLounge)->Routine {
    if (!IsVipLoungeEnabled()) co_return;
    if (ApplicationSettings::LogTest()) Log::Info("CheckWelcomeVipLounge");
    if (isNotVIPLounge) co_return;
    // The trigger must exist before the event goes out; if the popup closed at once in reply, a
    // later trigger would miss it and the routine would go on waiting.
    EventTrigger closed(self.sceneObject.Get(), "OnCloseWelcomePopup");
    EventSender::SendGlobalMetaEvent({"CheckVipLoungeOpen", 0, self.sceneObject});
    co_await WaitUntilTrigger(&closed);
};

ACTION(OpenVipSurvey, "Open Vip Survey", Text surveyUrl, Text userId) {
    NativeHelper::OpenUrl(surveyUrl + "?user_id=" + EscapeUrl(userId));
};

// Fails for what is no address.
ACTION(OpenEmailDomain, "Open email domain", Text email) {
    const size_t sign = email.find('@');
    if (sign == Text::npos) return false;
    NativeHelper::OpenUrl("http://" + GetEmailDomainUrl(email.substr(sign + 1, email.find('@', sign + 1) - sign - 1)));
    return true;
};

// For developers.
ACTION(TestShareAction, "Test Share Facebook") {
    const Text link = StateValue<Text>{"/values/misc/FACEBOOK_APP_LINK_URL"}(), title = "Test Title",
               description = "Test Description", image = "https://example.com/200x200.png";
    for (const Text& line : {link, title, description, image}) Log::Error("{}", line);
    // The answer may come after the scene object is gone, and then it is dropped. Any answer other
    // than "Error" counts as a success.
    SocialManager::ShareFB(link, title, description, image, "", [agent = self.sceneObject](const Text& answer) {
        if (!agent) return;
        Log::Info("{}", answer == "Error" ? "FB Share Failed" : "FB Share Success");
        EventSender::SendEvent(agent, {answer == "Error" ? "OnShareError" : "OnShareSuccess"});
    });
};

ACTION(GetMetaGameBIPassiveEvent, "BI PassiveEvent Data({0})", EventInfoType eventInfoType, bool allowInactive,
       Out<Text> saveAsMetaType, Out<int64_t> saveAsEventID) {
    const auto [type, id] = BiEventUtils::GetMetaGamePassiveEventData(eventInfoType, allowInactive);
    saveAsMetaType = type;
    saveAsEventID = id;
};

namespace TaskActions {

ACTION(BI_client_click_setting, "", Text types, Out<Text> biContextID, bool isSlot) {
    // An ID that is already there is kept, so repeated clicks share one context. An empty one is
    // filled from the slot's entry ID, or newly generated outside a slot.
    if (biContextID.Get().empty())
        biContextID = isSlot ? BiEventUtils::GetSlotEnterContextID().To<Text>() : BiEventUtils::GenerateContextID();
    Analytics::CustomEvent("client_click_setting", {{"type", types}, {"context_id", biContextID.Get()}});
};

}

}
