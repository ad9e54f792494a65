#include "core/events/MessageDispatcher.h"
#include "graph/GraphOwner.h"

namespace RedoDoror {

namespace {

constexpr std::string_view ON_META_UI_EVENT = "OnMetaUIEvent";

// Starts the graph of its scene object when the meta layer asks for it by name.
class MetaUIEventGraphStarter : public Component {
    OBJECT(MetaUIEventGraphStarter)

    std::string eventName;

    void OnEnable() override {
        MessageDispatcher::Register(ON_META_UI_EVENT, Bind(this, &MetaUIEventGraphStarter::OnMetaUIEvent));
    }
    void OnDisable() override {
        MessageDispatcher::UnRegister(ON_META_UI_EVENT, Bind(this, &MetaUIEventGraphStarter::OnMetaUIEvent));
    }

private:
    void OnMetaUIEvent(const EventData& event) {
        if (event.name == eventName) Ref(Get<GraphOwner>())->StartBehaviour();
    }
};
DESCRIBE(MetaUIEventGraphStarter, Component, FIELDS(eventName))

struct StringGraphOwnerPairVariable {
    RECORD(StringGraphOwnerPairVariable)

    std::string key;
    Ref<GraphOwner> value;
};
DESCRIBE_RECORD(StringGraphOwnerPairVariable, FIELDS(key, value))

// Starts graphs by event name. A request to begin something for which there is no graph is answered at once, so that
// nobody waits for its end.
class MetaUIEventManager : public Component {
    OBJECT(MetaUIEventManager)

    static constexpr std::string_view EVENT_INPUT_PREFIX = "OnBegin", EVENT_OUTPUT_PREFIX = "OnEnd";

    List<StringGraphOwnerPairVariable> eventList;

    void OnEnable() override {
        MessageDispatcher::Register(ON_META_UI_EVENT, Bind(this, &MetaUIEventManager::OnMetaUIEvent));
    }
    void OnDisable() override {
        MessageDispatcher::UnRegister(ON_META_UI_EVENT, Bind(this, &MetaUIEventManager::OnMetaUIEvent));
    }

private:
    void OnMetaUIEvent(const EventData& event) {
        bool started = false;
        for (const auto& [key, owner] : eventList) {
            if (key != event.name) continue;
            owner->StartBehaviour();
            started = true;
        }
        if (started || event.name.find(EVENT_INPUT_PREFIX) == std::string::npos) return;
        std::string answer = event.name;
        for (size_t at = 0; (at = answer.find(EVENT_INPUT_PREFIX, at)) != std::string::npos;)
            answer.replace(at, EVENT_INPUT_PREFIX.size(), EVENT_OUTPUT_PREFIX);
        MessageDispatcher::Dispatch(ON_META_UI_EVENT, {answer});
    }
};
DESCRIBE(MetaUIEventManager, Component, FIELDS(eventList))

}

}
