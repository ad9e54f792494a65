/*
 * Sends events from graphs along fixed channels. The two subscribing tasks register a callback for
 * the back key under a number made from an object, and UnSubscribeBackButtonEvent removes one by
 * the same kind of number. Sound requests go out as messages on OnMetaUIEvent, except that
 * SimplePlayGameSoundRandom plays its sound directly.
 */
#include "core/events/ChannelBridges.h"
#include "core/events/MessageDispatcher.h"
#include "core/host/MetaSystem.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Random.h"
#include "events/EventSender.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/GraphTask.h"
#include "slot/engine/sound/GSManager.h"
#include "tasks/MetaTask.h"

// Events with a fixed way: of the spin button, to a caller, for the back key and for sounds.
namespace Korvane::MetaTasks {

ACTION(SendSpinButtonEvent, "★ Global Send SpinButtonEvent") {
    constexpr std::string_view CHANNEL = SpinButtonEventDispatcher::ON_SPINBUTTON_EVENT;
    // The name of the channel is also the message's only argument.
    MessageDispatcher::Dispatch(CHANNEL, {Text(CHANNEL)});
};

namespace {

// The number comes from the object's address, so subscribing and unsubscribing have to use the
// same object to meet.
int GetOwnerId(const Object& owner) { return static_cast<int>(std::hash<const Object*>()(&owner)); }

}

// Both read their parameters when the key is pressed.
ACTION(SubscribeBackButtonMeta, "Subscribe {2:(Global)}{0}{1} Event to BackButton Event", Out<Text> eventType,
       Out<Text> eventName, bool sendGlobal) {
    MetaSystem::SubscribeBackButton(GetOwnerId(*self.sceneObject), [=, agent = self.sceneObject] {
        if (sendGlobal) EventSender::SendGlobalEvent(eventType.Get(), {eventName.Get()});
        else EventSender::SendEvent(agent, eventType.Get(), {eventName.Get()});
    });
};

ACTION(SubscribeBackButtonEvent, "Subscribe {1:(Global)}{0} Event to BackButton Event", Out<Text> eventName,
       bool sendGlobal) {
    // Held as a Ref because the key may be pressed after the owner is gone. An event for the owner
    // is then dropped, while a global one still goes out.
    const Ref<GraphOwner> owner(&self.Need<GraphOwner>());
    MetaSystem::SubscribeBackButton(GetOwnerId(*owner), [=] {
        if (sendGlobal) GraphOwner::SendGlobalEvent({eventName.Get()});
        else if (owner) owner->SendEvent({eventName.Get()});
    });
};

ACTION(UnSubscribeBackButtonEvent, "UnSubscribe BackButton Event") {
    // Takes the number from the GraphOwner, as SubscribeBackButtonEvent does.
    MetaSystem::UnSubscribeBackButton(GetOwnerId(self.Need<GraphOwner>()));
};

namespace TaskCondition {

ACTION(SimpleCalleeCallbackEvent, "★ Send Event {0} if caller exist", Text eventName = "OnCalleeCallback") {
    // The board has to hold the receiver as "caller", the name under which SetFriendSuggestList
    // puts its own object on the boards of its cells.
    EventSender::SendEvent(ReadValue<Ref<SceneObject>>(self.board, "caller"), {eventName});
};

}

namespace TaskAction {

namespace {

void AskForSound(const char* request, const Text& bundle, bool combineApplicationType, const Text& asset) {
    // Making and removing a sound both build the pair here, so a graph that passes the same three
    // values to both names the same sound.
    const std::pair<Text, Text> sound{ApplicationSettings::MakeApplicationBundleName(bundle, combineApplicationType),
                                      asset};
    MessageDispatcher::Dispatch("OnMetaUIEvent", {request, 0, sound});
}

}

ACTION(MakeMetaSoundEvent, "Send Global Meta Event (Make Sound {0}/{1}", Text bundleName, Text assetName,
       bool combineApplicationType) {
    AskForSound("OnMakeSound", bundleName, combineApplicationType, assetName);
};

ACTION(RemoveMetaSoundEvent, "Send Global Meta Event (Remove Sound {0}/{1}", Text bundleName, Text assetName,
       bool combineApplicationType) {
    AskForSound("OnRemoveSound", bundleName, combineApplicationType, assetName);
};

ACTION(RemoveAllMetaSoundsEvent, "Send Global Meta Event (Remove All Meta Sounds") {
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnRemoveAllSounds"});
};

ACTION(SimplePlayGameSoundRandom, "Play {0} in random", List<Text> idList) {
    // An empty list has no index to draw. The upper bound has to be exclusive: 3 ids allow the
    // indices 0 to 2.
    if (!idList.empty()) GSManager::Play(idList[Random::Range(0, static_cast<int>(idList.size()))]);
};

}

}
