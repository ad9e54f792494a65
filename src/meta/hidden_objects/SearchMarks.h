#pragma once

#include <string_view>

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"

namespace Korvane {

class HiddenPicture;

// What shows over the picture of a search for a moment: copies of its inactive children, and things on their way out.
class SearchMarks : public Component {
    OBJECT(SearchMarks)

    // At a place on the screen. It goes by itself, unless it is a lasting one.
    Ref<SceneObject> Make(std::string_view name, Vector2 screen, bool lasts = false);
    // Moves one away from an edge that would cut its text.
    void KeepInside(SceneObject& mark) const;
    // Lifts a thing out of the picture, turns it in a glow, and lets it fly to where it ends.
    Routine TakeOut(Ref<SceneObject> thing, Ref<SceneObject> goal);
    // Through a lens, with all around it dark.
    Routine LookCloser(Ref<HiddenPicture> picture, Vector2 screen);
};

}
