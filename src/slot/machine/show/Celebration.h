#pragma once

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/graphic/Label.h"

namespace ZaruDovido::Slot {

// What tells one grade of a celebration from the others.
struct CelebrationGrade {
    RECORD(CelebrationGrade)

    std::string sound, endSound;  // while it lasts, and once the sum stands
    float seconds = 2;            // of the count
    Color color, footColor;       // of the letters, see TextStyle
    float size = 120;
    float letterSeconds = 0;              // where they come one after the other
    std::string motion = "Show";          // of the animator
    std::vector<Ref<SceneObject>> parts;  // that only show for the grades that name them
};

// A great moment: a headline, and a sum that counts up below it. A press ends the count on the exact sum, and the next
// one the moment. In the beginning it hears none, as they were meant for what was there before.
class Celebration : public Component {
    OBJECT(Celebration)

    Ref<Label> headline, credit;
    Ref<Animator> animator;                // with the motions of the grades, and "Hide"
    std::vector<CelebrationGrade> grades;  // from the smallest
    float deafSeconds = 0.5f;
    float restSeconds = 1.5f;  // with the sum

    // The sum goes on from what the player has just seen counted. Where that was all of it, it has had its fanfare, and
    // gets applause. Throws std::out_of_range for a grade that it lacks.
    Routine Show(int grade, std::string text, int64_t sum, int64_t counted = 0);
    // A tap, where something can be tapped. The spin button counts too.
    void Press() { isTapped = true; }

private:
    Routine Spell(std::string text, float letterSeconds);

    bool isTapped = false;
};

}
