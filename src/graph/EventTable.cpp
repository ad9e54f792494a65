#include <set>

#include "graph/GraphOwner.h"
#include "graph/tasks/CallOperation.h"

namespace Engine {

// A graph that only ties events to what they do: an operation by its name, which gets the event's value, or tasks.
//
//     {"type": "Engine.EventTable", "start": "Fill", "on": {
//         "OnClickOK": "Confirm",
//         "OnMetaUIEvent/OnUpdateCredit": ["ShowCredit", {"type": "SendEvent", ...}]}}
//
// An event without a channel is a custom one; the others need their channel's dispatcher on the scene object. What an
// event does begins at once, and begins anew when it comes again before that has ended.
class EventTable : public Graph {
    OBJECT(EventTable)

    Owned<ActionList> start;
    Dictionary<std::string, Owned<ActionList>> on;

    void Load(std::string_view data, Content& content) override {
        const Json json = Json::Parse(data);
        Json whole = json, ties = Json::Object();
        if (json.Find("start")) whole.Set("start", ToActions(json["start"]));
        for (const auto& [event, actions] : json["on"].Members())
            if (!event.starts_with("//"))
                ties.Set(event.find('/') == event.npos ? std::string(GraphOwner::ON_CUSTOM_EVENT) + '/' + event : event,
                         ToActions(actions));
        whole.Set("on", std::move(ties));
        ReadFields(*this, whole, content);
    }

protected:
    void OnStart() override {
        const Ref<EventTable> self(this);
        for (const auto& [event, actions] : on) {
            const std::string channel = event.substr(0, event.find('/'));
            if (!channels.insert(channel).second) continue;
            MessageRouter::On(*GetAgent()->sceneObject).Register(channel, [self, channel](const EventData& heard) {
                if (self && self->IsRunning()) self->Hear(channel, heard);
            });
        }
        if (start) Run(*start);
    }

    void OnUpdate() override {
        for (const Ref<ActionList>& actions : std::exchange(unfinished, {}))
            if (IsRunning()) Run(*actions);
    }

    void OnStop() override {
        for (const Ref<ActionList>& actions : std::exchange(unfinished, {})) actions->Stop();
    }

private:
    static Json ToActions(const Json& json) {
        Json::List actions = json.Is<Json::List>() ? json.Items() : Json::List{json};
        for (Json& action : actions)
            if (action.Is<std::string>()) action = Json::Object{{"type", "CallOperation"}, {"operation", action}};
        return actions;
    }

    void Hear(const std::string& channel, const EventData& event) {
        const Owned<ActionList>* const found = on.Find(channel + '/' + event.name);
        if (!found) return;
        ActionList& actions = **found;
        if (std::erase(unfinished, Ref(&actions)) > 0) actions.Stop();
        for (const Owned<ActionTask>& action : actions.actions)
            if (auto* const call = action->Cast<CallOperation>()) call->given = event.value;
        Run(actions);
    }

    void Run(ActionList& actions) {
        const Ref<ActionList> kept(&actions);
        if (actions.Execute(GetAgent(), GetBlackboard()) == Status::Running && kept) unfinished.push_back(kept);
    }

    std::set<std::string> channels;  // that it listens to, for as long as it lives
    std::vector<Ref<ActionList>> unfinished;
};

DESCRIBE(EventTable, Graph, FIELDS(start, on))

}
