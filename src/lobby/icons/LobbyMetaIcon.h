#pragma once

#include <span>

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "graph/EventData.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// What the lobby hears of the timed events and the meta-games.
struct MetaNews {
    enum class Kind { Started, Ended, Refreshed };

    MetaNews(Kind kind, const EventData& event);

    Kind kind;
    ClientModels::EventInfoType type;  // of the event that it is about; UNKNOWN for none that is known
};

// A feature in the column beside the slot list. It has a button there while it is on.
class LobbyMetaIcon {
public:
    // When it looks again whether its feature is on.
    enum class Looks {
        Once,
        AtAnyNews,    // of its events, and when a meta-game has changed; then its button is a new one
        AtRefresh,    // only when a meta-game has changed; the same
        AtEnd,        // of one of its events
        AtStartOrEnd  // of one of them, and not before the lounge's state has come
    };
    struct Feature {
        const char* asset;
        bool (*isOn)();
        bool (*isLocked)() = nullptr;  // then its button stands below the others
        Looks looks = Looks::Once;
        std::vector<ClientModels::EventInfoType> events;
        void (*onOver)() = nullptr;  // when its button goes
    };
    // From the top of the column.
    static std::span<const Feature> GetFeatures();

    LobbyMetaIcon(const Feature& feature, SceneObject* column) : feature(feature), column(column) {}

    bool WaitsForLounge() const { return feature.looks == Looks::AtStartOrEnd; }
    void OnStart();
    void OnEventRecv(const MetaNews& news);
    bool IsActive() const { return iconObject && iconObject->IsActive(); }
    bool IsLocked() const { return feature.isLocked && feature.isLocked(); }
    void MoveToEnd() const;

private:
    void DestroyIconObject() { Destroy(std::exchange(iconObject, nullptr)); }

    const Feature& feature;
    Ref<SceneObject> column, iconObject;
};

}
