/*
 * Three separate components: one glides objects to a target, one swaps still and moving faces of
 * buttons, and one writes a multiplier into a text. They share no state, and their operations are
 * there to be called from outside.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"
#include "views/Element.h"

// Small things that the features of single machines are shown with.
namespace Korvane {

namespace {

class RedOrBlackLogic : public Component {
    OBJECT(RedOrBlackLogic)

    // Makes it a child of the target, and lets it glide there while it grows to its full size.
    void MoveAndScale(Ref<SceneObject> object, Ref<SceneObject> target, float speed) {
        object->SetParent(target);
        // Stops a glide that this object is still on, since two routines would pull at the same
        // transform, and drops the finished ones of other objects along the way.
        std::erase_if(glides, [&](const auto& each) {
            if (each.first == object) each.second.Stop();
            return !each.second.IsRunning();
        });
        glides.emplace_back(object, Glide(object, speed));
    }

private:
    // The object is taken by value because the routine lives on after MoveAndScale has returned.
    Routine Glide(Ref<SceneObject> object, float speed) {
        const float way = Length(object->transform.position);
        for (float gone = 0; object; gone += World::Current().clock.delta * speed) {
            // An object that is already there has a way of 0 and gets 1 at once, without a
            // division by zero.
            const float part = gone < way ? gone / way : 1;
            // Starts from where the object is now, not from where it began, so it nears the target
            // faster than evenly. With a way of 10, frames at 2 and 4 leave 8 and then 4.8, not 6.
            object->transform.position = Lerp(object->transform.position, Vector3(), part);
            object->transform.scale = Lerp(object->transform.scale, Vector3(1, 1, 1), part);
            if (part == 1) break;
            co_await NextFrame();
        }
    }

    std::vector<std::pair<Ref<SceneObject>, Routine>> glides;
};
DESCRIBE(RedOrBlackLogic, Component, OPERATIONS(MoveAndScale))

// Lets the count and the multiplier on its buttons move. The first of the list is no such button.
class JGQFreeSpinTriggerPopup : public Component {
    OBJECT(JGQFreeSpinTriggerPopup)

    using Buttons = List<Ref<Animator>>;

    void Initialize(Buttons buttons) {
        for (size_t i = 1; i < buttons.size(); ++i)
            for (const char* const face : {"Free Spin Count", "Multiplier"}) Show(*buttons[i], face, false);
    }
    void PlayFreeSpinCountAnimation(int index, Buttons buttons) {
        // The index counts from the first real button, so 0 means buttons[1].
        Show(*buttons.at(index + 1), "Free Spin Count", true);
    }
    void PlayFreeSpinMultiplierAnimation(int index, Buttons buttons) {
        Show(*buttons.at(index + 1), "Multiplier", true);
    }

private:
    static void Show(const Animator& button, const std::string& face, bool moves) {
        // Each face has a twin named with " Move", and one of the two is active: "Multiplier"
        // gives way to "Multiplier Move". Initialize brings the still ones back.
        Ref(button.sceneObject->Find(face))->SetActive(!moves);
        Ref(button.sceneObject->Find(face + " Move"))->SetActive(moves);
    }
};
DESCRIBE(JGQFreeSpinTriggerPopup, Component,
         OPERATIONS(Initialize, PlayFreeSpinCountAnimation, PlayFreeSpinMultiplierAnimation))

// Shows one of a list of multipliers.
class MultiplierStaticField : public Component {
    OBJECT(MultiplierStaticField)

    StringTableType tableType = StringTableType::Global;
    std::string key, tablePath;
    int index = 0;
    Ref<ContextElement> staticField;

    void OnFirstFrame() override { Refresh(); }
    void Refresh() {
        // The list is read anew with each call and isn't watched, so a changed multiplier shows
        // after the next Refresh.
        const int64_t multiplier = BlackboardUtils::FindValue<List<int64_t>>(tablePath).at(index);
        Element(staticField).SetText(StringTableUtils::GetString(tableType, key, {multiplier}));
    }
};
DESCRIBE(MultiplierStaticField, Component, FIELDS(tableType, key, tablePath, index, staticField), OPERATIONS(Refresh))

}

}
