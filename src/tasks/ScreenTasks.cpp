#include "app/screen/Orientation.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "net/KorvaneHTTP.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Play.h"

// What the main flow needs between two screens.
namespace Korvane::MetaTasks {

namespace {

// Ends once they are gone, with all that they do when they go.
ACTION(DestroyChildren, "Destroy all below {0}", List<std::string> parentNames)->Routine {
    std::vector<Ref<SceneObject>> doomed;
    for (const std::string& name : parentNames)
        for (const auto& child : Ref(World::Current().Find(name))->GetChildren()) doomed.emplace_back(child.get());
    for (const Ref<SceneObject>& each : doomed) {
        if (each) each->SetActive(false);  // or it would go on until the end of the frame, and find nothing of itself
        Destroy(each);
    }
    co_await NextFrame();
};

// Ends when the screen lies or stands so.
ACTION(TurnScreen, "Turn the screen to {0}", Orientation orientation)->Routine {
    EventTrigger turned(self.sceneObject.Get(), MetaGameUtils::ON_FINISHED_CHANGE_ORIENTATION);
    if (orientation != Orientation::UNKNOWN && MetaGameUtils::SetOrientation(orientation, {.caller = self.sceneObject}))
        co_await WaitUntilTrigger(&turned);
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
