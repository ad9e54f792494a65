/*
 * Collects calls that KorvaneHTTP hands over for a retry and sends them again once the popup is
 * answered or times out. OnRetryEvent stores the call and its hindrance and raises
 * OnOpenRetryPopup; that wakes AskAgainAndAgain, a coroutine started on the first frame, which
 * shows one popup and waits for its outcome. They share containerList: retrying empties it, and so
 * do RebootComplete and SystemReset, while closing the popup keeps it for the next failure.
 */
#include "app/errors/RetryHandler.h"

#include <cmath>

#include "app/popup/MetaPopupUtils.h"
#include "core/events/MessageDispatcher.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableUtils.h"
#include "engine/describe/Describe.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "ui/popup/CommonPopup.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

void RetryHandler::OnFirstFrame() {
    KorvaneHTTP::Instance()->retryEventHandler.Add(Bind(this, &RetryHandler::OnRetryEvent));
    MessageDispatcher::Register("OnCustomEvent", Bind(this, &RetryHandler::OnCustomEvent));
    MessageDispatcher::Register("OnSystemEvent", Bind(this, &RetryHandler::OnSystemEvent));
    AskAgainAndAgain();
}

void RetryHandler::OnDestroy() {
    if (const auto& http = KorvaneHTTP::Instance())
        http->retryEventHandler.Remove(Bind(this, &RetryHandler::OnRetryEvent));
    MessageDispatcher::UnRegister("OnCustomEvent", Bind(this, &RetryHandler::OnCustomEvent));
    MessageDispatcher::UnRegister("OnSystemEvent", Bind(this, &RetryHandler::OnSystemEvent));
}

void RetryHandler::OnRetryEvent(const KorvaneHTTP::Call& call, const Hindrance& why) {
    hindrance = why;
    containerList.push_back(call);
    EventSender::SendEvent(sceneObject, {"OnOpenRetryPopup"});
}

void RetryHandler::OnCustomEvent(const EventData& event) {
    if (event.name == "RebootComplete") containerList.clear();
}

void RetryHandler::OnSystemEvent(const EventData& event) {
    if (event.name == "SystemReset") containerList.clear();
}

std::string RetryHandler::ToText() const {
    using StringTableUtils::GetGlobalText;
    if (hindrance.isUntrusted) return GetGlobalText("ERROR_UNTRUSTED");
    if (!hindrance.status) return GetGlobalText("ERROR_RETRY");
    // A status of 302 reads as redirected, 404 as refused; 0, which means no status, has already
    // left above.
    return GetGlobalText(hindrance.status < 400 ? "ERROR_REDIRECTED" : "ERROR_REFUSED", {hindrance.status});
}

Routine RetryHandler::AskAgainAndAgain() {
    EventTrigger failed(this, "OnOpenRetryPopup"), retry(this, "OnRetry"), close(this, "OnClose");
    for (bool asksAgain = false;;) {
        failed.Reset();
        if (!std::exchange(asksAgain, false)) co_await WaitUntilTrigger(&failed);
        const auto popup =
            co_await SceneUtils::LoadSceneAsync(ApplicationSettings::MakeApplicationBundleName("system"),
                                                "Popup Common Ok Scene", PopupManager::Instance()->contents, true);
        if (!popup) continue;
        CommonPopup{.owner = sceneObject, .title = ToText(), .eventButtonYes = "OnRetry", .buttonYesText = "OK"}.Open(
            *popup);
        popup->SetActive(true);
        retry.Reset();
        close.Reset();
        WaitWhileConditionTrigger sweptAway([&] { return bool(popup); });  // with the screen below it
        // Only a silent server, with no status and nothing untrusted, gets the limit of 15;
        // otherwise the popup waits for the player.
        TimerTrigger unanswered(hindrance.status || hindrance.isUntrusted ? INFINITY : 15);
        co_await WaitUntilTrigger(&retry, &close, &sweptAway, &unanswered);
        const bool triesAgain = retry.IsTrigger() || unanswered.IsTrigger();
        // The popup went without an answer while calls still wait: the next round opens it at once
        // instead of waiting for another failure. After a reset the list is empty, so it doesn't
        // come back.
        asksAgain = !triesAgain && !close.IsTrigger() && !containerList.empty();
        if (!triesAgain) continue;
        if (!retry.IsTrigger() && popup) MetaPopupUtils::ClosePopup(&*popup);
        // The list is emptied before the first call goes out, so a call that fails again joins the
        // new list, not the one being walked.
        for (const auto& call : std::exchange(containerList, {})) KorvaneHTTP::RetryRequest(call);
    }
}

DESCRIBE(RetryHandler, Component)

}
