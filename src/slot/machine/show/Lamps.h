#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/time/Routine.h"

namespace ZaruDovido::Slot {

// A row of places that light up: its children, of which each has an animator with "IsLit".
class Lamps : public Component {
    OBJECT(Lamps)

    std::string sound;        // of each that lights up
    bool isNumbered = false;  // that of the first is "Crack 1", and so on
    std::string fizzle;       // of those that only spark

    int count() const { return static_cast<int>(sceneObject->GetChildren().size()); }
    int CountLit() const;
    // The first ones are lit, one after the other, until another call says how many.
    Routine Light(int lit);
    // At once, and without a sound.
    void Show(int lit);
    // So many of the dark ones, at most, only spark.
    void Fizzle(int most);
    SceneObject& PlaceOf(int index) const { return *sceneObject->GetChildren()[index]; }

private:
    Animator& LampAt(int index) const { return *Ref(PlaceOf(index).Get<Animator>()); }
    // Whether it wasn't so before.
    bool Set(int index, bool isLit) const;

    int wanted = 0;
};

}
