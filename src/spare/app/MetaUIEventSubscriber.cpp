/*
 * While the component is enabled, it stands registered with the dispatcher under one channel. An
 * event that arrives there is looked up by its own name among the entries from content, and the
 * action of the match is called.
 */
#include <algorithm>

#include "core/events/MessageDispatcher.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"

namespace Korvane {

struct MetaUISubscribeInfo {
    RECORD(MetaUISubscribeInfo)

    std::string eventKey;
    SceneEvent<> action;
};

// Lets a view react to events of the interface around the games. Of several entries for one event, the first counts.
class MetaUIEventSubscriber : public Component {
    OBJECT(MetaUIEventSubscriber)

    static constexpr std::string_view ON_META_UI_EVENT = "OnMetaUIEvent";

    std::vector<MetaUISubscribeInfo> actionList;

    void OnEnable() override {
        MessageDispatcher::Register(ON_META_UI_EVENT, Bind(this, &MetaUIEventSubscriber::Dispatch));
    }
    void OnDisable() override {
        // Names the same object and method as OnEnable, so change both together.
        MessageDispatcher::UnRegister(ON_META_UI_EVENT, Bind(this, &MetaUIEventSubscriber::Dispatch));
    }

    void Dispatch(const EventData& event) {
        const auto found = std::ranges::find(actionList, event.name, &MetaUISubscribeInfo::eventKey);
        // Events without an entry are ignored.
        if (found != actionList.end()) found->action();
    }
};

DESCRIBE_RECORD(MetaUISubscribeInfo, FIELDS(eventKey, action))
DESCRIBE(MetaUIEventSubscriber, Component, FIELDS(actionList))

}
