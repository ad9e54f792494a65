#include "engine/object/World.h"
#include "net/KorvaneHTTP.h"
#include "tasks/MetaTask.h"

// What the main flow needs between two screens.
namespace Korvane::MetaTasks {

namespace {

// Ends once they are gone, with all that they do when they go.
ACTION(DestroyChildren, "Destroy all below {0}", List<std::string> parentNames)->Routine {
    for (const std::string& name : parentNames)
        for (const auto& child : Ref(World::Current().Find(name))->GetChildren()) Destroy(*child);
    co_await NextFrame();
};

ACTION(ResetTransport, "Forget the session and its calls") { KorvaneHTTP::Reset(); };

}

}
