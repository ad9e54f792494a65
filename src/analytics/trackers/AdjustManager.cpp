/*
 * Does two jobs: it forwards named events to the attribution service by their tokens, and it
 * brings the attribution to the game server. OnAttributionCallback stores the JSON in Preferences,
 * and ReportUntilAccepted sends it again and again while the key is there. Acceptance removes the
 * key and starts the follow-ups: the tracker name, an analytics event and the request for a
 * featured slot. The stored key is thus the only sign of work left, and it outlives a run.
 */
#include "analytics/trackers/AdjustManager.h"

#include "analytics/BiEventUtils.h"
#include "analytics/streams/BiEventSender.h"
#include "core/settings/ApplicationSettings.h"
#include "device/NativeHelper.h"
#include "engine/files/Preferences.h"
#include "net/KorvaneClientAPI.h"
#include "state/Screens.h"
#include "state/games/Games.h"
#include "state/rules/MetaActionUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Account.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BiEventUtils;

void AdjustManager::SendEvent(const std::string& eventName) {
    if (const std::string* const token = FindToken(eventName)) NativeHelper::SendAdjustEvent(*token);
}

void AdjustManager::SendEventWithParameter(const std::string& eventName, const List<std::string>& keys,
                                           const List<std::string>& values) {
    if (const std::string* const token = FindToken(eventName))
        NativeHelper::SendAdjustEventWithParameter(*token, keys, values);
}

void AdjustManager::SendRevenueEvent(const std::string& eventName, double revenue, const std::string& purchaseId) {
    if (const std::string* const token = FindToken(eventName))
        NativeHelper::SendAdjustRevenueEvent(*token, revenue, purchaseId);
}

// Null stands for a missing instance as well as for an unknown name. Use the pointer at once, as
// Initialize replaces the dictionary.
const std::string* AdjustManager::FindToken(const std::string& eventName) {
    return Instance() ? Instance()->eventTokenDict.Find(eventName) : nullptr;
}

void AdjustManager::Initialize(const Dictionary<std::string, std::string>& eventTokens) {
    eventTokenDict = eventTokens;
    // Takes up an attribution that an earlier run stored but couldn't deliver; empty text returns
    // at once.
    OnAttributionCallback(Preferences::Current().GetText(PREV_ADJUST_DATA_KEY));
    // The method is named by text, so renaming it means changing this string and the OPERATIONS
    // entry in DESCRIBE too.
    NativeHelper::InitAdjust(sceneObject->name, "OnAttributionCallback");
}

void AdjustManager::OnAttributionCallback(const std::string& json) {
    if (json.empty()) return;
    Preferences::Current().SetText(PREV_ADJUST_DATA_KEY, json);
    reporting = ReportUntilAccepted();
}

Routine AdjustManager::ReportUntilAccepted() {
    // The key is looked up again after each pause, so its removal ends the loop, and a newer
    // attribution is picked up in the next round.
    while (Preferences::Current().Has(PREV_ADJUST_DATA_KEY)) {
        SendAdjust(Preferences::Current().GetText(PREV_ADJUST_DATA_KEY));
        co_await Seconds(repeatDelay);
    }
}

void AdjustManager::SendAdjust(const std::string& json) {
    Json attribution;
    try {
        attribution = Json::Parse(json);
    } catch (const Json::ParseError& error) {
        Log::Warning("[AdjustManager] The attribution can't be read: {}", error.what());
        // Unreadable text would fail in every round, so it is removed, which also ends the loop.
        return Preferences::Current().Remove(PREV_ADJUST_DATA_KEY);
    }
    // The answer may come after this component is gone: the key is still cleaned up then, but the
    // follow-ups need self.
    const auto accept = [self = Ref(this), json, attribution](const ClientModels::SimpleResponse&) {
        // A newer one may have come meanwhile.
        if (Preferences::Current().GetText(PREV_ADJUST_DATA_KEY) == json)
            Preferences::Current().Remove(PREV_ADJUST_DATA_KEY);
        if (self) self->OnAccepted(attribution);
    };
    // An error is only logged. The key stays, and the loop tries again after repeatDelay, by
    // default 60 seconds.
    KorvaneClientAPI::Adjust(attribution, accept,
                             [](const KorvaneHTTPError&) { Log::Info("[AdjustManager]Error Occur"); });
}

void AdjustManager::OnAccepted(const Json& attribution) {
    if (const std::string& name = attribution["trackerName"].Text(); !name.empty())
        BlackboardQueryUtils::StateValue<std::string>{"/trackerName"}.Set(name);
    // Neither routine is awaited, so the slot request doesn't depend on the analytics stream being
    // open.
    SendBiClientAdjustCallback();
    SendFTUEEvent(attribution);
}

// Unlike other events, it is sent before the login too, and waits for the stream.
Routine AdjustManager::SendBiClientAdjustCallback() {
    // Built before the wait, so time, location and play time tell of the acceptance and not of the
    // later sending.
    const std::string record = ToJson({{"event_id", "client_adjust_callback"},
                                       {"id", GenerateContextID()},
                                       {"ts", TimeUtils::GetTimeStamp()},
                                       {"day", GetDayNumber()},
                                       {"user_id", STATE.Text("/me/userId")},
                                       {"device_id", NativeHelper::GetDeviceID()},
                                       {"os", ApplicationSettings::GetClientOs()},
                                       {"adid", NativeHelper::GetAdjustID()},
                                       {"tracker_name", GetTrackerName()},
                                       {"spt", TimeUtils::GetSessionPlayTime()},
                                       {"location", LowerName(BlackboardQueryUtils::CurrentSceneState())}});
    while (!BiEventSender::Instance() || !BiEventSender::Instance()->IsInitialized()) co_await Seconds(0.5f);
    BiEventSender::SendBiEvent(record + '\n');
}

// The start-up graph asks for the slot too, if it comes to that first.
Routine AdjustManager::SendFTUEEvent(Json attribution) {
    // Stored before the pause, because RequestUAFeaturedSlotV1 reads it back from there. The
    // parameter is a copy, as the caller's object may be gone once the routine resumes.
    MetaActionUtils::KeepAdvertisement(attribution);
    if (!STATE.Flag("/isCheckedPreloadAction")) co_await Seconds(1.5f);
    RequestUAFeaturedSlotV1();
}

void AdjustManager::RequestUAFeaturedSlotV1() {
    const auto request = MetaActionUtils::GetAdvertisement();
    // Gives up only when all four texts are empty; a campaign alone is enough to ask.
    if ((request.campaign + request.adgroup + request.creative + request.fbInstallReferrer).empty()) return;
    KorvaneClientAPI::RequestUAFeaturedSlotV1(request, [](const ClientModels::UaFeaturedSlotResponse& answer) {
        if (answer.slot) BlackboardQueryUtils::SetReceiveUAFeaturedSlot(answer.slot);
    });
    // Runs as soon as the request has been started, without waiting for its answer.
    MetaActionUtils::RemoveAdjustFTUEKeys();
}

DESCRIBE(AdjustManager, Component, FIELDS(repeatDelay), OPERATIONS(OnAttributionCallback))

}
