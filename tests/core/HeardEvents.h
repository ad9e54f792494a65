#pragma once

#include "core/events/MessageDispatcher.h"

namespace Test {

// Keeps the names of the events that come on a channel while it lives.
class HeardEvents {
public:
    explicit HeardEvents(std::string_view channel) : channel(channel) {
        RedoDoror::MessageDispatcher::Register(channel, listener);
    }
    ~HeardEvents() { RedoDoror::MessageDispatcher::UnRegister(channel, listener); }
    HeardEvents(const HeardEvents&) = delete;
    HeardEvents& operator=(const HeardEvents&) = delete;

    // Those since the last call, each followed by a ";".
    std::string Take() { return std::exchange(names, ""); }
    bool IsEmpty() const { return names.empty(); }

private:
    const std::string channel;
    std::string names;
    RedoDoror::MessageDispatcher::EventDelegate listener = [this](const Engine::EventData& event) {
        names += event.name + ";";
    };
};

}
