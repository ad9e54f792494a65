#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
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

ACTION(SetAnimatorSpeed, "Mec.speed = {0}", float speed) { self.Need<Animator>().speed = speed; };

// Reaches all controls below it, also where nothing changes for the group.
ACTION(RefreshCanvasGroupInteractable, "", bool interactable) {
    self.Need<CanvasGroup>().SetInteractable(!interactable);
    self.Need<CanvasGroup>().SetInteractable(interactable);
};

// Only a developer's build of the app has other addresses to choose from.
ACTION(DevSetApplicationURL, "Set Dev Base URL"){};

ACTION(ResetTransport, "Forget the session and its calls") { KorvaneHTTP::Reset(); };

}

}
