#pragma once

#include "views/View.h"

namespace Korvane {

// Coins that burst from its place and fly up to the player's counter.
class CoinShower : public View {
    OBJECT(CoinShower)

    // Over all popups, from the middle of that object, or to the middle of another one.
    static void Start(const SceneObject& from, const SceneObject* to = nullptr);
    // A few out of each, or into each from the counter.
    enum class Direction { Collect, Send };
    static void Start(const std::vector<Ref<SceneObject>>& places, Direction direction);
    static constexpr float FLIGHT = 0.8f, LENGTH = FLIGHT + 0.48f;  // of each coin, and of them all

    Ref<SceneObject> coin;  // inactive
    int count = 16;
    Vector2 target{0.2f, 0.94f};  // in its rectangle, from the lower left

private:
    struct Way {
        Vector2 from, to;
    };
    Vector2 Locate(const SceneObject& place) const;
    Vector2 GetTarget() const;
    Routine Fly(std::vector<Way> ways);
};

}
