#pragma once

#include "views/View.h"

namespace Korvane {

// Coins that burst from its place and fly up to the player's counter.
class CoinShower : public View {
    OBJECT(CoinShower)

    // Over all popups, from the middle of that object.
    static void Start(const SceneObject& from);

    Ref<SceneObject> coin;  // inactive
    int count = 16;
    Vector2 target{0.2f, 0.94f};  // in its rectangle, from the lower left

private:
    Routine Fly(Vector2 from);
};

}
