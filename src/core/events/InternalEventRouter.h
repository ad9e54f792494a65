#pragma once

#include "core/singleton/Singleton.h"
#include "engine/base/Name.h"
#include "engine/object/Callback.h"

namespace RedoDoror {

// What can tell its identity to the listeners of an event: a popup.
class IEventRouterDataObject {
public:
    virtual ~IEventRouterDataObject() = default;
    virtual std::string GetGuid() const = 0;
    virtual std::string GetObjectName() const = 0;
};

struct EventRouterData {
    explicit EventRouterData(std::string name, const IEventRouterDataObject* dataObject = nullptr)
        : name(std::move(name)),
          guid(dataObject ? dataObject->GetGuid() : ""),
          objName(dataObject ? dataObject->GetObjectName() : "") {}

    const std::string name, guid, objName;
};

// Carries "PopupOpen" and "PopupClose" with the identity of the popup. Handlers stay for as long as the app runs.
class InternalEventRouter : public Singleton<InternalEventRouter> {
public:
    bool IsEmpty() const { return events.empty(); }
    void Register(std::string_view name, Callback<void(const EventRouterData&)> handler) {
        events[Name(name)].Add(std::move(handler));
    }
    void Invoke(const EventRouterData& data) const {
        if (const auto* handlers = events.Find(std::string_view(data.name))) (*handlers)(data);
    }

private:
    OrderedMap<Name, Callbacks<const EventRouterData&>> events;
};

}
