#pragma once

#include "views/View.h"

namespace Korvane {

// A fighter's chest in the arena, with his name, his points and his shields.
class ArenaChest : public View {
    OBJECT(ArenaChest)

    void Show(Blackboard* fighter, Blackboard* profile);
    // From the points and shields that it shows to others, with what has come or gone over it.
    Routine CountTo(int64_t newPoints, int64_t newShields);
    void Play(const char* trigger) const;
    int64_t GetPoints() const { return points; }

    bool showsShields = true;  // who attacks doesn't know of those of his opponent

private:
    void ShowAmounts() const;
    void Fill(int64_t amount) const;
    int GetLevel() const;

    int64_t points = 0, shields = 0;
};

}
