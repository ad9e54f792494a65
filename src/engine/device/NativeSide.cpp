/*
 * Holds the native side in use and brings its answers back into the world. Answer only queues the
 * text; Deliver runs with the next frame and looks up the receivers then, not when the answer
 * came.
 */
#include "engine/device/NativeSide.h"

#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

NativeSide* currentSide = nullptr;

void Deliver(const std::string& object, const std::string& operation, const std::string& text) {
    bool heard = false;
    for (const Ref<Component> component : World::Current().FindAll<Component>()) {
        if (!component || component->sceneObject->name != object) continue;
        if (!component->GetClass().FindOperation(operation)) continue;
        // Set before the call, so an operation that fails still counts as heard.
        heard = true;
        Guarded(*component, [&] { Call(*component, operation, std::array{Value(text)}); });
    }
    if (!heard) Log::Warning("nobody hears the answer {} to {}", operation, object);
}

}

NativeSide* NativeSide::Current() { return currentSide; }

void NativeSide::Use(NativeSide* side) { currentSide = side; }

void NativeSide::Answer(std::string object, std::string operation, std::string text) {
    // Captures copies, because the parameters are gone by the next frame.
    World::RunNextFrame([=] { Deliver(object, operation, text); });
}

}
