/*
 * Follows the server's timed events and raises scene events for content. PassiveSwitch looks up
 * the active event of each type that its subclass names, keeps the ids and plans another look for
 * when they end. Messages on the channel can lead to a new look too. PassiveBehaviour follows one
 * type, PassiveEventsBehaviour several.
 */
#include "core/events/ChannelBehaviour.h"
#include "state/PassiveEventManager.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane {

using ClientModels::EventInfoType;

// Lets content show something while timed events of the server are on: it is told of that anew with each change.
class PassiveSwitch : public ChannelBehaviour {
    OBJECT(PassiveSwitch)

    SceneEvent<> onEnablePassive, onDisablePassive;

    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        // The first refresh belongs to OnFirstFrame; this one serves later enablings.
        if (isInit) RefreshPassive();
    }
    void OnFirstFrame() override {
        isInit = true;
        RefreshPassive();
    }

    virtual void RefreshPassive() {
        // Drops the calls planned by the last refresh, as new ones are planned below.
        CancelCalls("RefreshPassive");
        progressEventIdList.clear();
        for (const EventInfoType type : GetTypes()) {
            const EventRef info = PassiveEventManager::GetActiveEventInfo(type);
            if (!info) continue;
            progressEventIdList.push_back(info->id);
            const int64_t secondsLeft = (info->endTimestamp - TimeUtils::GetTimeStamp()) / 1000;
            // With 90,500 ms left, 90 whole seconds plus 0.33 end 170 ms early. If the event is
            // still active then, 0 whole seconds remain, and the next call, 0.33 s later, falls
            // past its end. An end timestamp of 0 plans no call.
            if (info->endTimestamp > 0) CallLater("RefreshPassive", static_cast<float>(secondsLeft) + 0.33f);
        }
        if (progressEventIdList.empty()) onDisablePassive();
        else onEnablePassive();
    }

protected:
    PassiveSwitch() {
        Listen(PassiveEventManager::ON_PASSIVE_EVENT,
               {{PassiveEventManager::START_PASSIVE_EVENT, Bind(this, &PassiveSwitch::OnStart)},
                {PassiveEventManager::REFRESH_PASSIVE_EVENT, Bind(this, &PassiveSwitch::OnEnd)}});
    }

    virtual std::span<const EventInfoType> GetTypes() const = 0;
    virtual void OnStart(const EventData& event) {
        if (!event.value.IsNone() && std::ranges::count(GetTypes(), event.value.To<EventInfoType>()) > 0)
            RefreshPassive();
    }

    std::vector<int> progressEventIdList;

private:
    void OnEnd(const EventData& event) {
        // The value is an event's id here, whereas a start carries its type.
        if (std::ranges::count(progressEventIdList, event.value.To<int>()) > 0) RefreshPassive();
    }

    bool isInit = false;
};
DESCRIBE(PassiveSwitch, ChannelBehaviour, FIELDS(onEnablePassive, onDisablePassive), OPERATIONS(RefreshPassive))

// For one kind of event. It stays with the one that it shows until that ends.
class PassiveBehaviour : public PassiveSwitch {
    OBJECT(PassiveBehaviour)

    EventInfoType passiveEventType = EventInfoType::UNKNOWN;
    SceneEvent<> onInitPassive;

    void OnFirstFrame() override {
        // Comes before the first refresh, so content can set itself up before it is told on or
        // off.
        onInitPassive();
        PassiveSwitch::OnFirstFrame();
    }

protected:
    std::span<const EventInfoType> GetTypes() const override { return {&passiveEventType, 1}; }
    void OnStart(const EventData& event) override {
        // Starts are passed over while an event is kept; OnEnd brings the refresh that can find
        // the next one.
        if (progressEventIdList.empty()) PassiveSwitch::OnStart(event);
    }
};
DESCRIBE(PassiveBehaviour, PassiveSwitch, FIELDS(passiveEventType, onInitPassive))

// For any of several kinds.
class PassiveEventsBehaviour : public PassiveSwitch {
    OBJECT(PassiveEventsBehaviour)

    std::vector<EventInfoType> passiveEventTypeList;
    SceneEvent<> onRefreshPassive;

    void RefreshPassive() override {
        PassiveSwitch::RefreshPassive();
        onRefreshPassive();
    }

protected:
    std::span<const EventInfoType> GetTypes() const override { return passiveEventTypeList; }
};
DESCRIBE(PassiveEventsBehaviour, PassiveSwitch, FIELDS(passiveEventTypeList, onRefreshPassive))

}
