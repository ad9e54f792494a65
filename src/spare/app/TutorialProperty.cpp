/*
 * Offers the variables of one blackboard as getters without arguments, which the description at
 * the end makes operations beside SetTutorial. SetTutorial has to come first, because the getters
 * read from the blackboard held at that moment. No value is kept here, so a changed step shows at
 * the next call.
 */
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "state/Lists.h"

namespace Korvane {

namespace {

// Reads a step of a tutorial for a graph, which asks for its parts by name. What the step lacks is empty.
class TutorialProperty : public Component {
    OBJECT(TutorialProperty)

    void SetTutorial(Ref<Blackboard> value) { tutorial = value; }

// The first argument is the type to read and return, the last the variable's name: the line for
// wait becomes bool wait() const.
#define STEP_PART(Type_, name_, variable_) \
    Type_ name_() const { return BlackboardQueryUtils::ReadValue<Type_>(tutorial, variable_); }
    STEP_PART(std::string, key, "key")
    STEP_PART(std::string, category, "category")
    STEP_PART(Ref<Blackboard>, tutorialBB, "tutorialBB")
    STEP_PART(Ref<Rectangle>, rectTransform, "rectTransform")
    STEP_PART(std::string, eventName, "event")
    STEP_PART(bool, wait, "wait")
    STEP_PART(std::string, waitEvent, "waitEvent")
    STEP_PART(std::string, text, "text")
    STEP_PART(Alignment, anchor, "anchor")
    STEP_PART(Vector2, offset, "offset")
    STEP_PART(Alignment, pointerAnchor, "pointerAnchor")
    STEP_PART(Vector2, pointerOffset, "pointerOffset")
    STEP_PART(Vector3, pointerRotation, "pointerRotation")
    STEP_PART(bool, rayMask, "rayMask")
    STEP_PART(float, showDelay, "showDelay")
    STEP_PART(float, popupDelay, "popupDelay")
    STEP_PART(float, pointerDelay, "pointerDelay")
#undef STEP_PART

private:
    Ref<Blackboard> tutorial;
};
// A new part needs its getter listed here too.
DESCRIBE(TutorialProperty, Component,
         OPERATIONS(SetTutorial, key, category, tutorialBB, rectTransform, eventName, wait, waitEvent, text, anchor,
                    offset, pointerAnchor, pointerOffset, pointerRotation, rayMask, showDelay, popupDelay,
                    pointerDelay))

}

}
