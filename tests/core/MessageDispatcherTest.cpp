#include <gtest/gtest.h>

#include "core/events/ChannelBridges.h"
#include "core/events/InternalEventRouter.h"
#include "core/events/MessageDelegates.h"
#include "engine/object/World.h"
#include "graph/MessageRouter.h"

using namespace RedoDoror;

namespace Test {

class Listener : public Object {
    OBJECT(Listener)

    void Hear(const EventData& data) { heard += data.name + " "; }
    void HearOnce(const EventData& data) {
        Hear(data);
        MessageDispatcher::UnRegister("OnSlotEvent", Bind(this, &Listener::HearOnce));
        MessageDispatcher::Register("OnSlotEvent", Bind(this, &Listener::Hear));
    }
    std::string heard;
};
DESCRIBE(Listener, Object)

}

using namespace Test;

TEST(MessageDispatcher, CallsWhoWasRegisteredWhenTheDispatchBegan) {
    Listener once, twice;
    const auto hear = Bind(&twice, &Listener::Hear);
    MessageDispatcher::Register("OnSlotEvent", Bind(&once, &Listener::HearOnce));
    MessageDispatcher::Register("OnSlotEvent", hear);
    MessageDispatcher::Register("OnSlotEvent", hear);
    MessageDispatcher::Dispatch("OnSlotEvent", {"a"});
    MessageDispatcher::Dispatch("OnWinEvent", {"nobody"});
    EXPECT_EQ(once.heard, "a ");
    EXPECT_EQ(twice.heard, "a a ");
    MessageDispatcher::UnRegister("OnSlotEvent", Bind(&twice, &Listener::Hear));
    MessageDispatcher::Dispatch("OnSlotEvent", {"b"});
    EXPECT_EQ(once.heard, "a b ");
    EXPECT_EQ(twice.heard, "a a b ");
    MessageDispatcher::UnRegister("OnSlotEvent", hear);
    MessageDispatcher::UnRegister("OnSlotEvent", hear);
    MessageDispatcher::UnRegister("OnSlotEvent", Bind(&once, &Listener::Hear));
    MessageDispatcher::Dispatch("OnSlotEvent", {"c"});
    EXPECT_EQ(once.heard + twice.heard, "a b a a b ");
}

TEST(MessageDispatcher, SplitsAChannelByTheNamesOfItsEvents) {
    Listener listener;
    MessageDelegates delegates({{"SpinSlotMachine", Bind(&listener, &Listener::Hear)}});
    MessageDispatcher::Register("OnSlotEvent", Bind(&delegates, &MessageDelegates::Delegate));
    MessageDispatcher::Dispatch("OnSlotEvent", {"SpinSlotMachine"});
    MessageDispatcher::Dispatch("OnSlotEvent", {"StopSlotMachine"});
    EXPECT_EQ(listener.heard, "SpinSlotMachine ");
    MessageDispatcher::UnRegister("OnSlotEvent", Bind(&delegates, &MessageDelegates::Delegate));
}

TEST(MessageDispatcher, ABridgeHandsItsChannelToTheRouterWhileItIsEnabled) {
    World world;
    Listener listener;
    SceneObject& object = SceneObject::Create("Slot");
    auto& bridge = object.Add<WinEventDispatcher>();
    MessageDispatcher::Dispatch("OnWinEvent", {"no router yet"});
    MessageRouter::On(object).Register("OnWinEvent", Bind(&listener, &Listener::Hear));
    MessageDispatcher::Dispatch("OnWinEvent", {"SingleWin"});
    MessageDispatcher::Dispatch("OnSlotEvent", {"SingleWin"});
    bridge.SetEnabled(false);
    MessageDispatcher::Dispatch("OnWinEvent", {"SkipWin"});
    EXPECT_EQ(listener.heard, "SingleWin ");
}

TEST(InternalEventRouter, CarriesWhoSendsAnEvent) {
    struct Popup : IEventRouterDataObject {
        std::string GetGuid() const override { return "7"; }
        std::string GetObjectName() const override { return "Shop"; }
    } popup;
    InternalEventRouter router;
    EXPECT_TRUE(router.IsEmpty());
    std::string heard;
    router.Register("PopupOpen", [&](const EventRouterData& data) { heard += data.guid + data.objName + ","; });
    router.Invoke(EventRouterData("PopupOpen", &popup));
    router.Invoke(EventRouterData("PopupOpen"));
    router.Invoke(EventRouterData("PopupClose", &popup));
    EXPECT_EQ(heard, "7Shop,,");
}
