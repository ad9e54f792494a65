/*
 * Rethrows the exception under way to learn its type and logs its message with its origin.
 */
#include "engine/object/Guard.h"

#include "engine/base/Log.h"
#include "engine/object/Component.h"
#include "engine/object/FailureHook.h"

namespace Engine {

void LogFailure(std::string_view from) {
    try {
        throw;
    } catch (const std::exception& exception) {
        Log::Error("{}: {}", from, exception.what());
    } catch (...) {
        Log::Error("{}: an unknown failure", from);
    }
}

void LogFailure(const Object& object) {
    LogFailure(object.Path());
    // A component also reports its scene object; the hook is optional and may be null.
    if (const auto* const component = dynamic_cast<const Component*>(&object); component && onFailureIn)
        onFailureIn(*component->sceneObject);
}

}
