/*
 * Shows a pay line by its number with a named animation, and hides them all on Stop.
 */
#include "slot/engine/symbols/lines/PayLines.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

void PayLines::Play(int lineIndex, const std::string& animationName) {
    SceneObject& line = *lines.at(lineIndex)->sceneObject;
    // Switched on first, so that the trigger reaches an active object.
    line.SetActive(true);
    Ref(line.Get<Animator>())->SetTrigger(animationName);
}

void PayLines::Stop() {
    for (const auto& line : lines) line->sceneObject->SetActive(false);
}

DESCRIBE(PayLines, Component, FIELDS(lines), OPERATIONS(Play, Stop))

}
